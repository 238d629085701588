import {act, cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {expect, onTestFinished, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import type {Member} from '../../../server/members';
import {addMessage, markReadUpTo, messagesIn, newConversation} from '../../../server/messaging/conversations';
import {publishNewMessage} from '../../../server/messaging/publish';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import type {World} from '../../../server/world';
import {field, openScreen, press, pressUntil, says} from '../../app/testing';
import {cachedAnswer} from '../../core/storage/cachedAnswers';
import {watchDoubleTaps} from '../../platform/doubleTapGuard';
import {untilDrawn} from '../../ui/testing';
import {chatApi} from '../chatApi';
import {POLL_MS} from '../polling';

const openConversation = () => press('button', /Esther Moraa Nyaboke/);
const TOO_LONG = 'x'.repeat(5001);

const staffOf = (world: World) => world.members.find(({profile}) => profile.fullName?.startsWith('Khadija'))!;

/** Returns a function that adds a conversation between the member and the desk, with an unread message from staff. */
function conversationAdder(member: Member, world: World) {
  return (title: string) => {
    const conversation = newConversation(world, member, {
      kind: 'DESK',
      title,
      peopleIds: [member.profile.id],
    });
    addMessage(world, conversation, staffOf(world), {body: 'Hello'});
    return conversation;
  };
}

test('a message that fails after the member has left the page returns to its field, but not for another member', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {navigation} = openScreen('Messages');
  await openConversation();
  fireEvent.change(await field('Message Esther Moraa Nyaboke'), {target: {value: TOO_LONG}});
  screen.getByRole('button', {name: 'Send'}).click();
  act(() => navigation.goBack());
  await openConversation();
  await says('Not sent. A message has 5000 characters at most.');
  expect(((await field('Message Esther Moraa Nyaboke')) as HTMLTextAreaElement).value).toBe(TOO_LONG);

  act(() => navigation.goBack());
  await act(() => server.signInAs('esther'));
  act(() => navigation.navigate('Conversation', {id: sampleConversationId.direct}));
  expect(((await field('Message Amina Wekesa Barasa')) as HTMLTextAreaElement).value).toBe('');
});

test('each filter shows its own conversations, and a failed load isn’t shown as an empty list', async () => {
  const server = practice();
  await server.signInAs('amina');
  openScreen('Messages');
  await press('radio', 'Groups');
  await waitFor(() => expect(screen.queryByRole('button', {name: /Esther Moraa/})).toBeNull());
  await screen.findByRole('button', {name: /Kangemi volunteers/});

  await press('radio', 'Unread');
  await says('All read');
  server.trouble('cut', {path: '/api/chat/conversations', times: 99});
  await press('radio', 'News');
  await says("Couldn't load your messages");
  server.endTrouble();
  await press('button', 'Retry');
  await screen.findByRole('button', {name: /Primaries on Saturday/});
});

test.each([
  ['messages', '/api/chat/conversations', /^Write to/],
  ['tickets', '/api/support/tickets/mine', 'Ask for help'],
] as const)(
  'while the organisation doesn’t use %s, their page says so, and offers no retry and no form. Later they show by themselves',
  async (tab, path, write) => {
    vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
    const server = practice();
    await server.signInAs('amina');
    server.trouble('403', {path, times: Infinity});
    openScreen('Messages', {tab});
    await says(/^Your organisation has not switched this on/);
    expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
    await waitFor(() => expect(screen.queryByRole('button', {name: write})).toBeNull());
    await server.allAnswered();
    server.endTrouble();
    vi.advanceTimersByTime(POLL_MS);
    await screen.findByRole('button', {name: write});
    expect(screen.queryByText(/^Your organisation has not switched this on/)).toBeNull();
  },
);

test('a conversation that a new message moves under the finger isn’t opened', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  const {route} = openScreen('Messages');
  const {x, y} = (await screen.findByRole('button', {name: /^My branch/})).getBoundingClientRect();
  await untilDrawn();
  const group = world.conversations.find(({id}) => id === sampleConversationId.group)!;
  addMessage(world, group, staffOf(world), {body: 'At nine'});
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.waitUntil(() => screen.queryByRole('button', {name: /At nine/}), {interval: 1});
  (document.elementFromPoint(x + 60, y + 30) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(route()?.name).toBe('Messages');
});

test('a tap counts although the note “Last updated” has just disappeared above the list', async () => {
  await practice().signInAs('amina');
  openScreen('Messages');
  await screen.findByRole('button', {name: /^My branch/});
  await expect.poll(() => cachedAnswer('conversations.')).toBeTruthy();
  cleanup();
  const {listConversations} = chatApi;
  const connection = Promise.withResolvers<void>();
  vi.spyOn(chatApi, 'listConversations').mockImplementation(async query => {
    await connection.promise;
    return listConversations(query);
  });
  const {route} = openScreen('Messages');
  await says(/^Last updated/);
  connection.resolve();
  await vi.waitUntil(() => !screen.queryByText(/^Last updated/), {interval: 1});
  const {x, y} = screen.getByRole('button', {name: /^My branch/}).getBoundingClientRect();
  (document.elementFromPoint(x + 60, y + 30) as HTMLElement).click();
  await waitFor(() => expect(route()?.name).toBe('Conversation'));
});

test('a new message moves its conversation up and is counted', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  openScreen('Messages');
  await screen.findByRole('button', {name: /^My branch/});
  const group = world.conversations.find(({id}) => id === sampleConversationId.group)!;
  const omondi = world.members.find(({profile}) => profile.fullName?.startsWith('Omondi'))!;
  publishNewMessage(world, group, addMessage(world, group, omondi, {body: 'Who has the banner?'}), omondi);
  document.dispatchEvent(new Event('visibilitychange'));
  await screen.findByRole('button', {
    name: /^1 new\. Kangemi volunteers\. Omondi Ochieng Odera: Who has the banner/,
  });
});

test('a conversation just read isn’t marked as new in the list, even before the server answers', async () => {
  const {signInAs, trouble, requestsTo} = practice();
  await signInAs('esther');
  const {navigation} = openScreen('Messages');
  await press('button', /^1 new\. Primaries on Saturday/);
  await expect
    .poll(() => requestsTo(`/api/chat/conversations/${sampleConversationId.news}/read`))
    .toHaveLength(1);
  trouble('silent', {path: '/api/chat', times: 99});
  act(() => navigation.goBack());
  await screen.findByRole('button', {name: /^Primaries on Saturday/});
});

test('conversations beyond the first page stay when new ones arrive, and read ones aren’t marked as new', async () => {
  const {world, signInAs} = practice();
  const amina = await signInAs('amina');
  const addConversation = conversationAdder(amina, world);
  const conversations = Array.from({length: 21}, (_, index) => addConversation(`Talk ${index + 1}`));
  const {navigation} = openScreen('Messages');
  await press('button', 'Show more');
  await press('button', /Talk 1\./);
  await expect.poll(() => conversations[0]!.readUpTo[amina.profile.id]).toBeDefined();
  const {fetch} = globalThis;
  // From now on, only the first page can be loaded. New conversations must still show up.
  globalThis.fetch = async (input, init) =>
    String(input).includes('cursor=') ? new Response(null, {status: 503}) : fetch(input, init);
  addConversation('The newest');
  // The member is removed from the tenth conversation.
  world.conversations = world.conversations.filter(conversation => conversation !== conversations[9]);
  act(() => navigation.goBack());
  await screen.findByRole('button', {name: /The newest/});
  await screen.findByRole('button', {name: /Talk 2\./});
  await screen.findByRole('button', {name: /^Talk 1\./});
  expect(screen.queryByRole('button', {name: /Talk 10\./})).toBeNull();

  globalThis.fetch = fetch;
  for (let number = 1; number <= 21; number += 1) addConversation(`Later ${number}`);
  document.dispatchEvent(new Event('visibilitychange'));
  await screen.findByRole('button', {name: /Later 21\./});
  await press('button', 'Show more');
  await screen.findByRole('button', {name: /Later 1\./});
});

test('a conversation beyond the first page is marked as new until it is read, on this phone or another one', async () => {
  const {world, signInAs, trouble, endTrouble} = practice();
  const amina = await signInAs('amina');
  const conversations = Array.from({length: 23}, (_, index) => `Talk ${index + 1}`).map(
    conversationAdder(amina, world),
  );
  const findRow = (name: RegExp) => screen.findByRole('button', {name});
  // The list loads before the unread counts do.
  trouble('503', {path: '/api/chat/unread', times: 99});
  const {navigation} = openScreen('Messages');
  // The list that the phone has stored in an earlier test may show first.
  await findRow(/^1 new\. Talk 23\./);
  await pressUntil('button', 'Show more', () => void screen.getByRole('button', {name: /^1 new\. Talk 1\./}));
  const readOnThisPhone = async (number: number) => {
    await press('button', new RegExp(`Talk ${number}\\.`));
    await expect.poll(() => conversations[number - 1]!.readUpTo[amina.profile.id]).toBeDefined();
    act(() => navigation.goBack());
  };

  await readOnThisPhone(1);
  await findRow(/^Talk 1\./);

  // On another phone, the member reads the second conversation.
  const readElsewhere = conversations[1]!;
  markReadUpTo(readElsewhere, amina, messagesIn(world, readElsewhere)[0]!.number);
  endTrouble();
  document.dispatchEvent(new Event('visibilitychange'));
  await findRow(/^Talk 2\./);

  await readOnThisPhone(3);
  await findRow(/^Talk 3\./);
  // The list can't be loaded again, so the counts alone tell of the new message.
  trouble('503', {path: '/api/chat/conversations', times: 99});
  addMessage(world, conversations[2]!, staffOf(world), {body: 'One more thing'});
  document.dispatchEvent(new Event('visibilitychange'));
  await findRow(/^1 new\. Talk 3\./);
});

test('“Show more” skips no unread conversation after others have been read and answered', async () => {
  const {world, signInAs} = practice();
  const amina = await signInAs('amina');
  const conversations = Array.from({length: 42}, (_, index) => `Talk ${index + 1}`).map(
    conversationAdder(amina, world),
  );
  const {navigation} = openScreen('Messages');
  await press('radio', /^Unread/);
  await press('button', 'Show more');
  for (const number of [3, 4]) {
    await press('button', new RegExp(`Talk ${number}\\.`));
    await expect.poll(() => conversations[number - 1]!.readUpTo[amina.profile.id]).toBeDefined();
    act(() => navigation.goBack());
  }
  addMessage(world, conversations[2]!, amina, {body: 'Thank you'});
  await press('button', 'Show more');
  await screen.findByRole('button', {name: /Talk 2\./});
  await screen.findByRole('button', {name: /Talk 1\./});
});

test('a member who goes back from an unread conversation can tap the next one in its place at once', async () => {
  const {world, signInAs} = practice();
  const amina = await signInAs('amina');
  const conversations = ['Talk 1', 'Talk 2', 'Talk 3'].map(conversationAdder(amina, world));
  const {navigation} = openScreen('Messages');
  await press('radio', /^Unread/);
  await press('button', /Talk 3\./);
  await expect.poll(() => conversations[2]!.readUpTo[amina.profile.id]).toBeDefined();
  act(() => navigation.goBack());
  const next = await screen.findByRole('button', {name: /Talk 2\./});
  expect(getComputedStyle(next).pointerEvents).toBe('auto');
});

test('a double tap on "Search" leaves the search open', async () => {
  onTestFinished(watchDoubleTaps());
  await practice().signInAs('amina');
  openScreen('Messages');
  await userEvent.dblClick(await screen.findByRole('button', {name: 'Search'}));
  await field('Search your messages');
});
