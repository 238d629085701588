import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {expect, test} from 'vitest';
import {addMessage, newConversation} from '../../../server/messaging/conversations';
import {sampleTalk} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {field, openScreen, press, says} from '../../app/testing';

/** The inbox opens on the tickets. */
async function openMessages() {
  openScreen('SupportTickets');
  await press('tab', /^Messages/);
}
const rows = () => screen.getAllByRole('button', {name: /From Mbuyu|from you/}).map(row => row.ariaLabel);

test('what is new stands first and is counted, and only that is shown as unread', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  const talk = world.conversations.find(({id}) => id === sampleTalk.card)!;
  const khadija = world.members.find(({profile}) => profile.id === talk.startedBy)!;
  addMessage(world, world.conversations.find(({id}) => id === sampleTalk.desk)!, khadija, {body: 'Done.'});
  await openMessages();
  await screen.findByRole('tab', {name: 'Messages, 1 new'});
  await says('All · 3');
  expect(rows()).toEqual([
    expect.stringMatching(/^1 new\. My branch\. From Mbuyu Alliance\. \d\d:\d\d\.$/),
    expect.stringMatching(/^Your member card is ready\. From Mbuyu Alliance\. .+\.$/),
    expect.stringMatching(/^My new phone number\. From Mbuyu Alliance\. .+\. Closed\.$/),
  ]);

  await press('radio', 'Unread · 1');
  await waitFor(() => expect(rows()).toHaveLength(1));
  await press('button', /^1 new\. My branch/);
  await says('Done.');
});

test('of many conversations the newest hundred can be shown, also after a page of them failed', async () => {
  const {world, signInAs, trouble} = practice();
  const amina = await signInAs('amina');
  for (let number = 4; number <= 230; number += 1) {
    const talk = {kind: 'DESK' as const, title: `Question ${number}`, peopleIds: [amina.profile.id]};
    addMessage(world, newConversation(world, amina, talk), amina, {body: 'Please help.'});
  }
  await openMessages();
  await says('All · 230');
  expect(rows()).toHaveLength(50);
  trouble('503', {path: '/api/support/messages/mine'});
  await press('button', 'Show more (180)');
  await says('Could not load more.');
  expect(rows()).toHaveLength(50);
  await press('button', 'Show more (180)');
  await says('Your 100 most recent of 230. Search for an older one by its subject.');
  expect(rows()).toHaveLength(100);
});

test('what was searched for last doesn’t take the place of the list that the phone keeps', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('amina');
  await openMessages();
  await says('My branch');
  await press('button', 'Search messages');
  fireEvent.change(await field('Search your conversations'), {target: {value: 'bus'}});
  await says('No conversations match');
  cleanup();
  trouble('cut', {path: '/api', times: Number.POSITIVE_INFINITY});
  await openMessages();
  await says('My branch');
});

test('whoever belongs to no organisation reads that, and nothing is asked for', async () => {
  const {world, signInAs} = practice();
  await signInAs('hamisi');
  await openMessages();
  await says('Not in an organisation yet');
  expect(screen.queryByRole('button', {name: /^Search|New message/})).toBeNull();
  expect(world.requests.filter(({path}) => path.startsWith('/api/support'))).toEqual([]);
});
