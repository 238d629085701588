import {StackActions} from '@react-navigation/native';
import {cleanup, fireEvent, screen, waitFor, within} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {expect, onTestFinished, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {publish} from '../../../server/liveUpdates';
import {addMessage, markReadUpTo} from '../../../server/messaging/conversations';
import {publishMessage, publishNewMessage, publishReadMark} from '../../../server/messaging/publish';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {field, hears, openScreen, press, pressUntil, says} from '../../app/testing';
import {isLive} from '../../core/live/liveUpdates';
import {listMyJobs, startQueue} from '../../core/queue/jobQueue';
import {currentOwner} from '../../core/session/WorkOwner';
import {cachedAnswer} from '../../core/storage/cachedAnswers';
import {writeFile} from '../../platform/Files';
import {chatApi} from '../chatApi';
import {POLL_MS} from '../polling';
import {fetchUnreadCounts, useChatUnread} from '../unreadCounts';
import {sendFile} from './outbox';

const SEND = `/api/chat/conversations/${sampleConversationId.direct}/messages`;

async function openAs(name: 'amina' | 'esther', id = sampleConversationId.direct) {
  const server = practice();
  const {length: known} = server.world.chatMessages;
  await server.signInAs(name);
  const {navigation} = openScreen('Conversation', {id});
  const written = () => server.world.chatMessages.slice(known).map(({body}) => body);
  return {...server, written, navigation};
}

const write = async (text: string) => {
  const input = (await field('Message Esther Moraa Nyaboke')) as HTMLTextAreaElement;
  fireEvent.change(input, {target: {value: text}});
  return input;
};

test('a sent message shows in the conversation at once, and only once', async () => {
  const {written} = await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  const input = await write('  See you there  ');
  await press('button', 'Send');
  await says('See you there');
  expect(input.value).toBe('');
  await waitFor(() => expect(written()).toEqual(['See you there']));
  expect(screen.getAllByText('See you there')).toHaveLength(1);
  await hears('Sent');
});

test('a sent message is still shown when the conversation is opened offline', async () => {
  const {trouble} = await openAs('amina');
  // Block live updates: they would load the page again, which also saves the message.
  trouble('503', {path: '/api/realtime', times: 999});
  await says('Ndiyo, tuonane pale saa nane.');
  await write('Sawa');
  await press('button', 'Send');
  const savedCopy = async () =>
    JSON.stringify(await cachedAnswer(`conversation.${sampleConversationId.direct}`));
  await expect.poll(savedCopy, {timeout: 5000}).toContain('"Sawa"');
  cleanup();
  trouble('cut', {times: 999});
  openScreen('Conversation', {id: sampleConversationId.direct});
  await says('Sawa');
});

test('the field has the focus after a message is sent, and after "Reply" is pressed on one', async () => {
  await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  const input = await write('See you there');
  input.focus();
  await userEvent.click(screen.getByRole('button', {name: 'Send'}));
  await waitFor(() => expect(input.value).toBe(''));
  expect(document.activeElement).toBe(input);
  // Twice, since the member may answer the same message again.
  for (const answer of ['Sawa', 'Asante']) {
    input.blur();
    screen.getAllByRole('button', {name: 'Reply and more'})[0]!.click();
    await press('button', 'Reply');
    await waitFor(() => expect(document.activeElement).toBe(input));
    await write(answer);
    await pressUntil('button', 'Send', () => expect(input.value).toBe(''));
  }
});

test('a message can be copied, although a long press on it selects no text', async () => {
  const copy = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  await openAs('amina');
  const text = await says('Ndiyo, tuonane pale saa nane.');
  const message = text.closest<HTMLElement>('[role="listitem"]')!;
  within(message).getByRole('button', {name: 'Reply and more'}).click();
  await press('button', 'Copy');
  expect(copy).toHaveBeenCalledExactlyOnceWith('Ndiyo, tuonane pale saa nane.');
});

test('switching from one conversation to another shows nothing of the first', async () => {
  const {world, navigation} = await openAs('amina', sampleConversationId.group);
  const {body} = world.chatMessages.findLast(
    ({conversationId}) => conversationId === sampleConversationId.group,
  )!;
  await says(body);
  navigation.navigate('Conversation', {id: sampleConversationId.direct});
  await says('Ndiyo, tuonane pale saa nane.');
  expect(screen.queryByText(body)).toBeNull();
});

test('the reply to a deleted message says that it was deleted', async () => {
  const {world, signInAs} = practice();
  const amina = await signInAs('amina');
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.direct)!;
  const {id: replyToId} = addMessage(world, conversation, amina, {body: 'At nine'});
  addMessage(world, conversation, amina, {body: 'No, at ten', replyToId});
  openScreen('Conversation', {id: conversation.id});
  await says('No, at ten');
  await chatApi.deleteMessage(replyToId);
  await waitFor(() => expect(screen.getAllByText('Message deleted')).toHaveLength(2));
  expect(screen.queryByText('Photo')).toBeNull();
});

test('a refused message returns to the field, above what was typed after it was sent', async () => {
  await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  const tooLong = 'x'.repeat(5001);
  const input = await write(tooLong);
  await says('5001/5000');
  screen.getByRole('button', {name: 'Send'}).click();
  fireEvent.change(input, {target: {value: 'second'}});
  await says('Not sent. A message has 5000 characters at most.');
  expect(input.value).toBe(`${tooLong}\nsecond`);
});

test('after a lost response, nothing says "Not sent", and the field is cleared once the message shows up', async () => {
  const {trouble, written} = await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  trouble('lost', {path: SEND, times: 1});
  const input = await write('Did it arrive?');
  await press('button', 'Send');
  await waitFor(() => expect(written()).toEqual(['Did it arrive?']));
  await waitFor(() => expect(input.value).toBe(''));
  await says('Did it arrive?');
  expect(screen.queryByText(/Not sent/)).toBeNull();
});

test('a photo shows once, also when a live update brings it before the server’s response', async () => {
  const {trouble} = await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  await vi.waitUntil(isLive);
  await startQueue();
  trouble('stalled', {path: SEND});
  const file = {uri: await writeFile('chat/hall.jpg', 'a photo'), name: 'hall.jpg', type: 'image/jpeg'};
  const message = {
    conversationId: sampleConversationId.direct,
    file,
    body: 'The hall',
    replyToId: null,
    label: 'Photo',
  };
  await sendFile(message, currentOwner());
  await screen.findByRole('button', {name: 'Photo. Opens full screen'});
  expect(screen.getAllByText('The hall')).toHaveLength(1);
  expect(listMyJobs('chat.fileMessage')).toMatchObject([{status: 'sending'}]);
});

test('a long press on a photo opens the message’s actions', async () => {
  const {world, signInAs} = practice();
  const amina = await signInAs('amina');
  // The photo of the test before may still be on its way to the other conversation.
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.group)!;
  const photo = {id: 'p1', kind: 'IMAGE', url: '/icon-192.png', name: 'card.jpg', sizeBytes: 1} as const;
  addMessage(world, conversation, amina, {body: '', attachments: [photo]});
  openScreen('Conversation', {id: conversation.id});
  await userEvent.click(await screen.findByRole('button', {name: 'Photo. Opens full screen'}), {delay: 800});
  await screen.findByRole('dialog', {name: 'Message'});
});

test('all of 120 unread messages can be loaded, and are marked as read', async () => {
  const {world, requestsTo} = await openAs('esther', sampleConversationId.group);
  await waitFor(() =>
    expect(requestsTo(`/api/chat/conversations/${sampleConversationId.group}/read`)).toHaveLength(1),
  );
  const earlier = () => screen.queryByRole('button', {name: 'Load earlier messages'});
  await waitFor(() => expect(earlier()).not.toBeNull());
  await waitFor(() => {
    earlier()?.click();
    expect(earlier()).toBeNull();
  });
  const sizes = (await screen.findAllByRole('listitem')).map(row => row.getAttribute('aria-setsize'));
  expect(new Set(sizes)).toEqual(new Set(['120']));
  const group = world.conversations.find(({id}) => id === sampleConversationId.group)!;
  expect(Object.values(group.readUpTo)).toContain(121);
});

/** Saves Amina's conversation with Esther on her phone. Esther then writes "Come to the school", which the copy lacks. */
async function withOutdatedCopy() {
  const server = await openAs('amina');
  const {world} = server;
  await says('Ndiyo, tuonane pale saa nane.');
  await expect.poll(() => cachedAnswer(`conversation.${sampleConversationId.direct}`)).toBeTruthy();
  cleanup();
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.direct)!;
  const esther = world.members.find(({profile}) => profile.fullName?.startsWith('Esther'))!;
  addMessage(world, conversation, esther, {body: 'Come to the school'});
  return server;
}

test('messages that are missing in the phone’s saved copy stay unread', async () => {
  const {trouble} = await withOutdatedCopy();
  await fetchUnreadCounts();
  trouble('cut', {path: '/api', times: Infinity});
  openScreen('Conversation', {id: sampleConversationId.direct});
  await says('Ndiyo, tuonane pale saa nane.');
  await new Promise(resolve => setTimeout(resolve, 1000));
  expect(useChatUnread.getState().chat?.total).toBe(1);
});

test('only the newest message is marked as read when a conversation with a saved copy is opened', async () => {
  const {world, trouble, allAnswered} = await withOutdatedCopy();
  await allAnswered();
  // The saved copy shows first.
  trouble('slow', {path: '/api/chat', times: 2, seconds: 0.5});
  const markRead = vi.spyOn(chatApi, 'markRead');
  openScreen('Conversation', {id: sampleConversationId.direct});
  await says('Come to the school');
  await vi.waitUntil(() => markRead.mock.calls.length);
  expect(markRead.mock.calls).toEqual([[sampleConversationId.direct, world.chatMessages.at(-1)!.id]]);
});

test('a conversation that couldn’t be loaded is loaded again, also while live updates work', async () => {
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const {trouble, endTrouble, requestsTo, allAnswered} = await withOutdatedCopy();
  const requestCount = () => requestsTo(`/api/chat/conversations/${sampleConversationId.direct}`).length;
  const before = requestCount();
  trouble('503', {path: '/api/chat', times: Infinity});
  openScreen('Conversation', {id: sampleConversationId.direct});
  // One request as the page opens, and one as live updates connect.
  await expect.poll(requestCount).toBeGreaterThanOrEqual(before + 2);
  await allAnswered();
  endTrouble();
  vi.advanceTimersByTime(POLL_MS);
  await says('Come to the school');
});

test('a conversation that the server refuses at first shows by itself once the server gives it', async () => {
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const {signInAs, trouble, endTrouble, allAnswered} = practice();
  await signInAs('amina');
  trouble('403', {path: '/api/chat/conversations', times: Infinity});
  openScreen('Conversation', {id: sampleConversationId.direct});
  await says("Couldn't open this conversation");
  await expect.poll(isLive).toBe(true);
  await allAnswered();
  endTrouble();
  vi.advanceTimersByTime(POLL_MS);
  await says('Ndiyo, tuonane pale saa nane.');
});

test('a member who was removed from a conversation stops polling it', async () => {
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const {world} = await openAs('amina', sampleConversationId.desk);
  await screen.findByRole('textbox');
  await expect.poll(isLive).toBe(true);
  world.conversations.find(({id}) => id === sampleConversationId.desk)!.peopleIds = [];
  publish(world, `chat:${sampleConversationId.desk}`, 'chat.conversation.updated', {});
  await says('You are no longer in this conversation.');
  const fetchSpy = vi.spyOn(globalThis, 'fetch');
  vi.advanceTimersByTime(POLL_MS);
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(fetchSpy.mock.calls.filter(([url]) => String(url).includes(sampleConversationId.desk))).toEqual([]);
});

test('an announcement doesn’t load again each time somebody reads it', async () => {
  const {world, requestsTo} = await openAs('amina', sampleConversationId.news);
  await screen.findByRole('button', {name: 'Reply privately'});
  await vi.waitUntil(isLive);
  const requestCount = () => requestsTo(`/api/chat/conversations/${sampleConversationId.news}`).length;
  // One request as the page opens, and one as live updates connect.
  await expect.poll(requestCount).toBe(2);
  publish(world, `chat:${sampleConversationId.news}`, 'chat.read', {id: sampleConversationId.news});
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(requestCount()).toBe(2);
  // When the announcement changes, each phone loads it again at a random time.
  const chance = vi.spyOn(Math, 'random').mockReturnValue(0.1);
  onTestFinished(() => chance.mockRestore());
  publish(world, `chat:${sampleConversationId.news}`, 'chat.conversation.updated', {
    id: sampleConversationId.news,
  });
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(requestCount()).toBe(2);
  await expect.poll(requestCount).toBe(3);
});

test('a member’s first message in a conversation shows "Read", also if the message and the news that it was read arrive together', async () => {
  const {world} = await openAs('amina', sampleConversationId.card);
  await screen.findByRole('textbox');
  await vi.waitUntil(isLive);
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.card)!;
  const [amina, khadija] = ['Amina', 'Khadija'].map(
    name => world.members.find(({profile}) => profile.fullName?.startsWith(name))!,
  );
  const message = addMessage(world, conversation, amina!, {body: 'I’ll come on Tuesday'});
  publishNewMessage(world, conversation, message, amina!);
  markReadUpTo(conversation, khadija!, message.number);
  publishReadMark(world, conversation);
  await says('I’ll come on Tuesday');
  await says(/Read$/);
});

test('when the newest load fails, a late response to an older one doesn’t stop the retries', async () => {
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const {world, signInAs} = practice();
  await signInAs('amina');
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.direct)!;
  const esther = world.members.find(({profile}) => profile.fullName?.startsWith('Esther'))!;
  const {listMessages} = chatApi;
  let newestFails = () => {};
  const failed = new Promise<void>(resolve => {
    newestFails = resolve;
  });
  const list = vi
    .spyOn(chatApi, 'listMessages')
    .mockImplementationOnce(async (...page) => {
      const answer = await listMessages(...page);
      addMessage(world, conversation, esther, {body: 'Bring your card'});
      await failed;
      return answer;
    })
    .mockImplementationOnce(async () => {
      newestFails();
      throw new Error('Busy');
    });
  onTestFinished(() => list.mockRestore());
  openScreen('Conversation', {id: conversation.id});
  await expect.poll(() => list.mock.settledResults.map(({type}) => type)).toEqual(['fulfilled', 'rejected']);
  const shownLater = () => {
    vi.advanceTimersByTime(POLL_MS);
    return screen.queryByText('Bring your card');
  };
  await expect.poll(shownLater).not.toBeNull();
});

test('a deleted message isn’t announced when the news that it was written comes late', async () => {
  const {world, signInAs} = practice();
  await signInAs('amina');
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.direct)!;
  const message = world.chatMessages.findLast(({conversationId}) => conversationId === conversation.id)!;
  message.gone = 'deleted';
  openScreen('Conversation', {id: conversation.id});
  await says('Message deleted');
  await vi.waitUntil(isLive);
  const announced = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  publishMessage(world, conversation, 'chat.message.created', {...message, gone: null});
  const esther = world.members.find(({profile}) => profile.id === message.senderId)!;
  publishNewMessage(world, conversation, addMessage(world, conversation, esther, {body: 'Unakuja?'}), esther);
  await hears('Unakuja?');
  expect(announced).toHaveBeenCalledOnce();
});

test('the error about earlier messages disappears once they are loaded', async () => {
  const {trouble, endTrouble} = await openAs('esther', sampleConversationId.group);
  const earlier = await screen.findByRole('button', {name: 'Load earlier messages'});
  const failed = () => screen.queryByText(/^Couldn't load earlier messages/);
  trouble('503', {path: `/api/chat/conversations/${sampleConversationId.group}/messages`, times: 100});
  earlier.click();
  await waitFor(() => expect(failed()).not.toBeNull());
  endTrouble();
  await waitFor(() => {
    earlier.click();
    expect(failed()).toBeNull();
  });
});

test('a new message is announced, but marked as read only while the page is visible', async () => {
  const {world, requestsTo} = await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  const reads = () => requestsTo(`/api/chat/conversations/${sampleConversationId.direct}/read`).length;
  await waitFor(() => expect(reads()).toBe(1));
  await vi.waitUntil(isLive);

  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.direct)!;
  const esther = world.members.find(({profile}) => profile.fullName?.startsWith('Esther'))!;
  publishNewMessage(world, conversation, addMessage(world, conversation, esther, {body: 'Unakuja?'}), esther);
  await hears('New message from Esther Moraa Nyaboke: Unakuja?');
  await says('Unakuja?');
  expect(reads()).toBe(1);
  visibility.mockRestore();
  document.dispatchEvent(new Event('visibilitychange'));
  await waitFor(() => expect(reads()).toBe(2));
});

test.each([
  ['she is removed from the conversation', {peopleIds: []}, 'You are no longer in this conversation.'],
  ['the conversation is closed', {closedAt: new Date().toISOString()}, 'Closed.'],
])('when %s while she types, a member sees why and keeps her text', async (_, change, reason) => {
  const {world, trouble, requestsTo} = await openAs('amina', sampleConversationId.desk);
  const input = (await screen.findByRole('textbox')) as HTMLTextAreaElement;
  fireEvent.change(input, {target: {value: 'I can bring the tables'}});
  await vi.waitUntil(isLive);
  const conversation = world.conversations.find(({id}) => id === sampleConversationId.desk)!;
  Object.assign(conversation, change);
  publish(world, `chat:${conversation.id}`, 'chat.conversation.updated', {id: conversation.id});
  await waitFor(() => expect(screen.getByRole('alert').textContent).toBe(reason));
  await says('I can bring the tables');
  await screen.findByRole('button', {name: 'Copy your text'});

  // The page stays like this when the connection is lost.
  trouble('cut', {path: '/api/chat', times: 99});
  const requestCount = () => requestsTo(`/api/chat/conversations/${conversation.id}`).length;
  const before = requestCount();
  window.dispatchEvent(new Event('online'));
  await expect.poll(requestCount).toBeGreaterThan(before);
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(screen.queryByRole('textbox')).toBeNull();
});

/** Chooses a file in place of a photo. `read` answers when the app reads its content. */
async function choosePhoto(file: File, read: () => Promise<ArrayBuffer>) {
  await press('button', 'Add a photo or PDF');
  const choose = vi.spyOn(HTMLInputElement.prototype, 'click').mockImplementation(function (
    this: HTMLInputElement,
  ) {
    const files = new DataTransfer();
    files.items.add(file);
    this.files = files.files;
    vi.spyOn(Blob.prototype, 'arrayBuffer').mockImplementationOnce(read);
    this.dispatchEvent(new Event('change'));
  });
  await press('button', 'Choose photo');
  choose.mockRestore();
}
const unreadable = () => Promise.reject(new DOMException('', 'NotReadableError'));

test.each([
  ['a text', 'text/plain', 1, 'That is not a photo. Choose a JPEG, PNG, WebP or HEIC file.'],
  ['a huge photo', 'image/jpeg', 11_000_000, 'That photo is too big. 10 MB at most.'],
  ['a photo that the phone can’t copy', 'image/jpeg', 1, 'Not saved. The phone may be full.'],
])('choosing %s as a photo shows why it can’t be sent', async (_, type, size, answer) => {
  await openAs('amina');
  // A refused file must not be read, since it could fill the phone's memory.
  await choosePhoto(new File([new Uint8Array(size)], 'notes', {type}), unreadable);
  await says(answer);
});

test('what a member types while the phone still reads her photo isn’t sent with it', async () => {
  await openAs('amina');
  await write('The hall');
  const reading = Promise.withResolvers<ArrayBuffer>();
  await choosePhoto(new File(['photo'], 'photo.jpg', {type: 'image/jpeg'}), () => reading.promise);
  const input = await write('The hall\nI have the k');
  reading.resolve(new ArrayBuffer(1));
  const captions = () => listMyJobs('chat.fileMessage').map(({fields}) => fields.body);
  await expect.poll(captions).toEqual(['The hall']);
  expect(input.value).toBe('I have the k');
});

test('the warning that a message may have been sent outlasts the error about an unreadable photo', async () => {
  const {trouble} = await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  trouble('cut', {path: SEND, times: 99});
  await write('Sawa');
  await press('button', 'Send');
  await says(/it may have been sent/);
  await choosePhoto(new File(['photo'], 'photo.jpg', {type: 'image/jpeg'}), unreadable);
  await says('Not saved. The phone may be full.');
  await write('Sawa sawa');
  await says(/it may have been sent/);
});

test('a member who leaves before her photo turns out to be unreadable is told when she returns, beside the warning', async () => {
  const {navigation, trouble, endTrouble} = await openAs('amina');
  await says('Ndiyo, tuonane pale saa nane.');
  // The app also loads messages from this path. If only one request failed, it could be such a one, and the message
  // would be sent.
  trouble('cut', {path: SEND, times: 99});
  await write('Sawa');
  await press('button', 'Send');
  await says(/it may have been sent/);
  endTrouble();
  const reading = Promise.withResolvers<ArrayBuffer>();
  await choosePhoto(new File(['photo'], 'photo.jpg', {type: 'image/jpeg'}), () => reading.promise);
  navigation.dispatch(StackActions.replace('NewTicket'));
  await field('Subject');
  reading.reject(new DOMException('', 'NotReadableError'));
  navigation.navigate('Conversation', {id: sampleConversationId.direct});
  await says(/it may have been sent.*Not saved. The phone may be full./);
});

/** Opens an announcement that is longer than the screen, and returns its text. */
async function openLongAnnouncement() {
  const server = practice();
  const conversation = server.world.conversations.find(({id}) => id === sampleConversationId.news)!;
  const {id} = conversation;
  const announcement = server.world.chatMessages.find(({conversationId}) => conversationId === id)!;
  announcement.body = `Voting opens on Saturday${'\n'.repeat(100)}The secretary`;
  const khadija = server.world.members.find(({profile}) => profile.id === announcement.senderId)!;
  await server.signInAs('amina');
  openScreen('Conversation', {id});
  const text = await says(/^Voting opens on Saturday/);
  await new Promise(resolve => setTimeout(resolve, 300));
  return {...server, conversation, khadija, text};
}

test('a long announcement opens at its first line, but a later correction of it shows at once', async () => {
  const {world, trouble, conversation, khadija, text} = await openLongAnnouncement();
  const {id} = conversation;
  expect(text.getBoundingClientRect().top).toBeGreaterThan(0);

  await expect.poll(() => cachedAnswer(`conversation.${id}`)).toBeTruthy();
  cleanup();
  addMessage(world, conversation, khadija, {body: 'On Sunday!'});
  // The phone's saved copy, which shows first, has only the announcement.
  trouble('slow', {path: `/api/chat/conversations/${id}`, times: 2});
  openScreen('Conversation', {id});
  await says(/^Voting opens on Saturday/);
  await says('On Sunday!');
});

test('a member who is reading a long announcement keeps her line when another message comes', async () => {
  const {world, conversation, khadija, text} = await openLongAnnouncement();
  await vi.waitUntil(isLive);
  let scroller = text.parentElement!;
  while (!/auto|scroll/.test(getComputedStyle(scroller).overflowY)) scroller = scroller.parentElement!;
  scroller.scrollTop = 200;
  await new Promise(resolve => setTimeout(resolve, 100));
  publishNewMessage(world, conversation, addMessage(world, conversation, khadija, {body: 'Thanks'}), khadija);
  await hears('Thanks');
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(scroller.scrollTop).toBe(200);
});
