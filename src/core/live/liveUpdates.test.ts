import {afterEach, expect, test, vi} from 'vitest';
import {publish} from '../../../server/liveUpdates';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {apiClient} from '../api/apiClient';
import {useAuthStore} from '../session/session';
import {isLive, type LiveEvent, liveChannel, SseParser, subscribe} from './liveUpdates';

const TICKET = '/api/realtime/ticket';
let stops: (() => void)[] = [];
const follow = (channels: string[], onEvent: (event: LiveEvent) => void = () => {}) => {
  const stop = subscribe(channels, onEvent);
  stops.push(stop);
  return stop;
};

afterEach(() => {
  for (const stop of stops) stop();
  stops = [];
});

const messagesIn = (chunks: string[]) => {
  const messages: string[][] = [];
  const parser = new SseParser((name, data) => messages.push([name, data]));
  for (const chunk of chunks) parser.push(chunk);
  return messages;
};

test.each([
  ['a name and data of two lines', ['event: x\ndata: {"a":1,\ndata: "b":2}\n\n'], [['x', '{"a":1,\n"b":2}']]],
  [
    'a comment and fields that the app doesn’t need',
    [': hello\nid: 7\nretry: 5\ndata: a\n\n'],
    [['message', 'a']],
  ],
  ['one space after the colon, which is removed', ['data:a\ndata:  b\ndata\n\n'], [['message', 'a\n b\n']]],
  [
    'every kind of line end',
    ['data: a\r\n\r\ndata: b\r\rdata: c\n\n'],
    [
      ['message', 'a'],
      ['message', 'b'],
      ['message', 'c'],
    ],
  ],
  ['a line cut between two chunks', ['da', 'ta: a', 'b\n', '\n'], [['message', 'ab']]],
  ['a line end cut between two chunks', ['data: a\r', '\ndata: b\r', '\n\r', '\n'], [['message', 'a\nb']]],
])('events are read from a stream with %s', (_, chunks, expected) => {
  expect(messagesIn(chunks)).toEqual(expected);
});

test('screens share one connection, and each gets the events of its own channels', async () => {
  const {world, signInAs, requestsTo} = practice();
  const {profile} = await signInAs('amina');
  const heard: Record<'me' | 'chat', string[]> = {me: [], chat: []};
  const me = liveChannel.user(profile.id);
  const chat = liveChannel.chat(sampleConversationId.news);
  follow([me, ''], ({type}) => heard.me.push(type));
  follow([chat], ({type}) => heard.chat.push(type));
  await vi.waitUntil(isLive);
  expect(requestsTo(TICKET).map(({body}) => body)).toEqual([{channels: [chat, me]}]);

  publish(world, me, 'chat.unread', {total: 1});
  publish(world, chat, 'chat.message.created', {});
  await vi.waitUntil(() => heard.me.length && heard.chat.length);
  expect(heard).toEqual({me: ['chat.unread'], chat: ['chat.message.created']});
});

/** Amina follows a conversation, and the server closes all streams, as it does when it restarts. */
async function afterServerRestart() {
  const {world, signInAs, requestsTo} = practice();
  await signInAs('amina');
  follow([liveChannel.chat(sampleConversationId.news)]);
  await vi.waitUntil(isLive);
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  world.liveStreams[0]!.close();
  await vi.waitUntil(() => !isLive(), {interval: 5});
  return {world, countTicketRequests: () => requestsTo(TICKET).length};
}

test('after a server restart, a phone reconnects at a random moment within a minute, and after a failure within two', async () => {
  vi.spyOn(Math, 'random').mockReturnValue(0.5);
  const {world} = await afterServerRestart();
  world.troubles = [{kind: '503', path: TICKET, left: 1, seconds: 1}];
  const callSpy = vi.spyOn(apiClient, 'call');
  const secondsUntilReconnect = async () => {
    callSpy.mockClear();
    let seconds = 0;
    for (; !callSpy.mock.lastCall; seconds++) await vi.advanceTimersByTimeAsync(1000);
    // The next reconnect is planned once this response has come, which takes real time.
    await callSpy.mock.results[0]!.value.catch(() => {});
    return seconds;
  };
  expect(await secondsUntilReconnect()).toBeCloseTo(30, -1);
  expect(await secondsUntilReconnect()).toBeCloseTo(60, -1);
  await vi.waitUntil(isLive);
});

test('a phone that was offline itself reconnects at once', async () => {
  const {countTicketRequests} = await afterServerRestart();
  window.dispatchEvent(new Event('online'));
  await vi.waitUntil(isLive);
  expect(countTicketRequests()).toBe(2);
});

test('after a refusal no ticket is requested for five minutes, unless a screen wants new channels', async () => {
  const {signInAs, requestsTo} = practice();
  const {profile} = await signInAs('amina');
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  follow([liveChannel.user('somebody else')]);
  await vi.waitUntil(() => requestsTo(TICKET)[0]?.status === 403);
  await vi.advanceTimersByTimeAsync(239_000);
  expect(requestsTo(TICKET)).toHaveLength(1);

  follow([liveChannel.user(profile.id)]);
  await vi.waitUntil(isLive);
  expect(requestsTo(TICKET)).toHaveLength(2);
});

test('a ticket that is refused even with valid tokens doesn’t cause endless token refreshes', async () => {
  const {signInAs, requestsTo, trouble} = practice();
  const {profile} = await signInAs('amina');
  trouble('401', {path: TICKET, times: 1000});
  follow([liveChannel.user(profile.id)]);
  await new Promise(resolve => setTimeout(resolve, 2000));
  expect(requestsTo(TICKET).length).toBeLessThan(6);
  expect(requestsTo('/api/auth/refresh').length).toBeLessThan(3);
});

test('after a change of member the stream is opened with the new member’s token', async () => {
  const {world, signInAs, requestsTo} = practice();
  await signInAs('amina');
  const heard: unknown[] = [];
  follow([liveChannel.chat(sampleConversationId.news)], ({payload}) => heard.push(payload));
  await vi.waitUntil(isLive);
  const [ofAmina] = world.liveStreams;

  useAuthStore.getState().logout();
  expect(isLive()).toBe(false);
  const brian = await signInAs('brian');
  await vi.waitUntil(isLive);
  expect(world.liveStreams).not.toContain(ofAmina);
  const [session] = world.sessions.filter(({memberId}) => memberId === brian.profile.id);
  expect(requestsTo(TICKET)[1]?.headers.authorization).toBe(`Bearer ${session?.accessToken}`);
  publish(world, liveChannel.chat(sampleConversationId.news), 'chat.message.created', 'for Brian');
  await vi.waitUntil(() => heard.length);
  expect(heard).toEqual(['for Brian']);
});

test('the stream is closed while the app is in the background', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const connected = vi.fn();
  stops.push(subscribe([liveChannel.chat(sampleConversationId.news)], () => {}, connected));
  await vi.waitUntil(isLive);
  expect(connected).toHaveBeenCalledTimes(1);
  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  document.dispatchEvent(new Event('visibilitychange'));
  expect(isLive()).toBe(false);
  visibility.mockReturnValue('visible');
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.waitUntil(isLive);
  expect(connected).toHaveBeenCalledTimes(2);
});
