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

test('among hundreds of closed elections, only those near the screen are rendered, and the member returns to the one that she opened', async () => {
  const server = practice();
  const closed = server.world.elections.find(({status}) => status === 'ARCHIVED')!;
  const many = Array.from({length: 200}, (_, at) => ({
    ...closed,
    id: `old-${at}`,
    title: `Old election ${at}`,
  }));
  server.world.elections.push(...many);
  await server.signInAs('amina');
  openScreen('ElectionsList');
  const heading = await screen.findByRole('heading', {name: 'Closed'});
  heading.scrollIntoView();
  const details = await screen.findByRole('button', {name: 'Details of Elders’ council'});
  expect(screen.getAllByRole('button', {name: /^Details of/}).length).toBeLessThan(40);
  const placeOf = (element: Element) => Math.round(element.getBoundingClientRect().top);
  await new Promise(resolve => setTimeout(resolve, 300));
  const place = placeOf(details);
  // As on iPhones, this doesn't focus the button.
  details.click();
  await press('button', 'Back');
  await expect
    .poll(() => document.activeElement?.getAttribute('aria-label'))
    .toBe('Details of Elders’ council');
  await expect.poll(() => placeOf(document.activeElement!)).toBe(place);
});
