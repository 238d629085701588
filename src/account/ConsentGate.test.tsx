import {cleanup, screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {practice} from '../../server/testing';
import {openApp, press, says} from '../app/testing';

afterEach(cleanup);

test('a member who has agreed to nothing is asked for consent, and again when there is a new version', async () => {
  await page.viewport(360, 640);
  const server = practice();
  const imani = await server.signInAs('imani');
  const {consents} = server.world;
  openApp();
  await says('Please check these');
  for (const purpose of [/^Elections & receipts/, /^Membership register/, /^Identity verification/]) {
    expect(screen.getByRole('button', {name: /Tick the three/}).ariaDisabled).toBe('true');
    await press('checkbox', purpose);
  }
  server.trouble('503', {path: '/api/users/me/consent'});
  await press('button', 'I agree');
  await expect.element(page.getByText(/Quillmere is busy/)).toBeInViewport();
  await press('button', 'I agree');
  await expect.poll(() => screen.queryByText('Please check these')).toBeNull();
  expect(consents.byMember[imani.profile.id]?.purposes).toHaveLength(3);

  cleanup();
  consents.requiredVersion = '2027-01';
  openApp();
  await says('Please check these');
});

test('a tap that is under way when the page for consent opens by itself ticks no purpose', async () => {
  await page.viewport(360, 640);
  await practice().signInAs('imani');
  openApp();
  const purpose = await vi.waitUntil(() => screen.queryByRole('checkbox', {name: /^Identity/}), {
    interval: 1,
  });
  const place = () => purpose.getBoundingClientRect();
  await vi.waitUntil(() => place().top + 20 < window.innerHeight, {interval: 1});
  (document.elementFromPoint(place().x + 40, place().y + 10) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(purpose.ariaChecked).toBe('false');
});
