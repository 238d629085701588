import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {openApp, openScreen, press, says} from '../../app/testing';

test('a search doesn’t hide the open elections at the next visit to the tab', async () => {
  await practice().signInAs('amina');
  openApp();
  await press('tab', /^Elections/);
  await press('button', 'Search elections');
  await userEvent.type(await screen.findByPlaceholderText('Search elections'), 'elders');
  await expect.poll(() => screen.queryByText('Open now')).toBeNull();
  await press('tab', 'Home');
  await press('button', /^Elections, \d/);
  await says('Open now');
});

test('"Vote now" doesn’t open the ballot of an election that a late response has just moved under the finger', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {id} = server.world.elections.find(({title}) => title === 'Party leaders 2026')!;
  server.trouble('slow', {path: `/api/voting/${id}/status`, seconds: 5});
  const {route} = openScreen('ElectionsList');
  const vote = await screen.findByRole('button', {name: 'Vote now, Candidate for Governor'});
  vote.scrollIntoView({block: 'center'});
  const {x, y} = vote.getBoundingClientRect();
  await vi.waitUntil(() => vote.getBoundingClientRect().y !== y, {interval: 1});
  (document.elementFromPoint(x + 20, y + 20) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(route()?.name).toBe('ElectionsList');
});
