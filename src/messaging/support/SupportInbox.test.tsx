import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {expect, test} from 'vitest';
import {addMessage, newConversation} from '../../../server/messaging/conversations';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {field, openScreen, press, says} from '../../app/testing';

/** Opens the inbox, which begins with the tickets, and goes to the messages. */
async function openMessages() {
  openScreen('SupportTickets');
  await press('tab', /^Messages/);
}
const rows = () => screen.getAllByRole('button', {name: /From Mbuyu|from you/}).map(row => row.ariaLabel);

test('new messages come first and are counted, and "Unread" shows only those', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.card)!;
  const khadija = world.members.find(({profile}) => profile.id === conversation.startedBy)!;
  addMessage(world, world.conversations.find(({id}) => id === sampleConversationId.desk)!, khadija, {
    body: 'Done.',
  });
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

test('the newest 100 of many conversations can be shown, also after loading them has failed once', async () => {
  const {world, signInAs, trouble} = practice();
  const amina = await signInAs('amina');
  for (let number = 4; number <= 230; number += 1) {
    const conversation = {kind: 'DESK' as const, title: `Question ${number}`, peopleIds: [amina.profile.id]};
    addMessage(world, newConversation(world, amina, conversation), amina, {body: 'Please help.'});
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

test('a search doesn’t replace the list saved on the phone', async () => {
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

test('a member without an organisation reads that she isn’t in one yet, and nothing is requested', async () => {
  const {world, signInAs} = practice();
  await signInAs('hamisi');
  await openMessages();
  await says('Not in an organisation yet');
  expect(screen.queryByRole('button', {name: /^Search|New message/})).toBeNull();
  expect(world.requests.filter(({path}) => path.startsWith('/api/support'))).toEqual([]);
});
