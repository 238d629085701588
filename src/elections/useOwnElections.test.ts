import {screen} from '@testing-library/react';
import {test} from 'vitest';
import {practice} from '../../server/testing';
import {openApp, openScreen, press, says} from '../app/testing';
import {lastUpdatedText} from '../core/requests/LastUpdatedNote';
import {cacheAnswer} from '../core/storage/cachedAnswers';
import {quickRetries} from './testing';

test.each([
  ['home', openApp, "Couldn't load your elections", 'Voting is open'],
  ['the receipts page', () => openScreen('Receipts'), "Couldn't load your receipts", 'Elders’ council'],
])(
  '%s doesn’t say "none" while some elections have failed to load, and loads them later by itself',
  async (_, open, failure, found) => {
    const server = practice();
    const [first] = server.world.elections;
    const archived = Array.from({length: 50}, (_, at) => ({
      ...first!,
      id: `e${at}`,
      status: 'ARCHIVED' as const,
    }));
    server.world.elections.unshift(...archived);
    await server.signInAs('amina');
    const {fetch} = globalThis;
    globalThis.fetch = async (input, init) =>
      String(input).includes('page=2') ? new Response(null, {status: 503}) : fetch(input, init);
    quickRetries();
    open();
    await says(failure);
    globalThis.fetch = fetch;
    await says(found);
  },
);

test('if the second page of elections fails to load, cached elections replace it, and home says how old they are', async () => {
  const server = practice();
  const {elections} = server.world;
  await server.signInAs('amina');
  const since = new Date(2026, 0, 5).getTime();
  await cacheAnswer('elections', {elections: structuredClone(elections), since});
  elections.unshift(...Array.from({length: 50}, (_, at) => ({...elections[0]!, id: `e${at}`})));
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) =>
    String(input).includes('page=2') ? new Response(null, {status: 503}) : fetch(input, init);
  openApp();
  await says('Voting is open');
  await says(lastUpdatedText(since));
  // Another failure doesn't make the cached elections newer.
  server.trouble('503', {path: '/api/elections', times: 99});
  await press('button', 'Refresh');
  await screen.findByRole('button', {name: 'Refresh', busy: true});
  await screen.findByRole('button', {name: 'Refresh', busy: false});
  await says(lastUpdatedText(since));
});
