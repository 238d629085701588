import {screen, waitFor} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {openApp, press, says} from '../../app/testing';

test('without a connection home says what it could not check: no count, and no "Verify" to a verified member', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('cut', {times: 999});
  openApp();
  await says("Couldn't load your elections");
  await says("Couldn't check everything");
  expect(screen.queryByText(/Verify/)).toBeNull();
  expect(screen.getByRole('button', {name: 'Elections'})).toBeTruthy();
  expect(screen.getByRole('button', {name: 'Messages'})).toBeTruthy();

  server.endTrouble();
  (await screen.findAllByRole('button', {name: 'Retry'}))[0]!.click();
  await says('Voting is open');
  await waitFor(() => expect(screen.queryByText(/^Couldn't/)).toBeNull());
  screen.getByRole('button', {name: 'Elections, 4 open to vote'});
});

test('a member sees her elections while her messages are still being counted', async () => {
  const server = practice();
  await server.signInAs('brian');
  server.trouble('silent', {path: '/api/chat/unread', times: 99});
  server.trouble('silent', {path: '/api/support', times: 99});
  openApp();
  await says('Party leaders 2026');
  await press('button', 'Verify to vote');
  await screen.findByRole('tab', {name: /^Identity/, selected: true});
});

test('who isn’t on the roll of the only open election is told so before she passes all checks for nothing', async () => {
  const server = practice();
  for (const election of server.world.elections) {
    if (!election.county && election.status === 'VOTING_OPEN') election.status = 'CERTIFIED';
  }
  await server.signInAs('amina');
  openApp();
  await press('button', 'Open the election');
  await says(/^You don’t seem to be on the roll/);
  expect(screen.queryByText('You can vote')).toBeNull();
  screen.getByRole('button', {name: 'Re-check face and vote'});
});
