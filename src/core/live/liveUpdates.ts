import {AppState} from 'react-native';
import {jittered} from '../../platform/backoff';
import {onBackOnline} from '../../platform/Network';
import {ApiError} from '../api/ApiError';
import {apiClient, BASE_URL} from '../api/apiClient';
import {asJson, asRecord, asText, isRecord} from '../readers';
import {useAuthStore} from '../session/session';
import {SseParser} from './SseParser';

export {SseParser} from './SseParser';

/** One thing that has just happened on the server. */
export interface LiveEvent {
  type: string;
  channel: string;
  at: string;
  payload?: unknown;
}

interface Subscriber {
  channels: Set<string>;
  onEvent: (event: LiveEvent) => void;
  onConnected?: () => unknown;
}

interface Connection {
  channels: string[];
  abort: AbortController;
  /** The stream has answered. */
  live: boolean;
  silence?: ReturnType<typeof setTimeout>;
}

/**
 * When the server starts again, all phones have lost it in the same moment. Each comes back at any time within a minute;
 * those that fail once more have twice as long, and so on.
 */
const RETURN_WITHIN_MS = 60_000;
const RETURN_WITHIN_MAX_MS = 300_000;
const REFUSED_BACKOFF_MS = 300_000;
const SILENCE_MS = 70_000;
const RENEW_AFTER_CHARACTERS = 1_000_000;
const PLAN_DELAY_MS = 50;

export const rtChannel = {
  user: (id: string) => `user:${id}`,
  chat: (id: string) => `chat:${id}`,
  mon: (id: string) => `mon:${id}`,
};

const subscribers = new Set<Subscriber>();
/** The connection that counts. What an older one still brings is dropped. */
let connection: Connection | null = null;
let failures = 0;
let planTimer: ReturnType<typeof setTimeout> | undefined;
let retryTimer: ReturnType<typeof setTimeout> | undefined;
let isWatching = false;

export const isLive = () => connection?.live ?? false;

/**
 * Hands every event of these channels to a screen, over the one stream that all screens share. Nothing tells of
 * what happened before it had connected or while it was broken: `onConnected` is the moment to read that once.
 */
export function subscribe(
  channels: string[],
  onEvent: Subscriber['onEvent'],
  onConnected?: Subscriber['onConnected'],
): () => void {
  const named = new Set(channels.filter(channel => typeof channel === 'string' && channel));
  if (!named.size) return () => {};
  const subscriber = {channels: named, onEvent, onConnected};
  subscribers.add(subscriber);
  watch();
  plan();
  return () => {
    if (!subscribers.delete(subscriber)) return;
    if (subscribers.size) plan();
    else stop();
  };
}

/** Changes come in bursts: screens close and open, tokens are renewed. One connection follows them all. */
function plan() {
  clearTimeout(planTimer);
  planTimer = setTimeout(connect, PLAN_DELAY_MS);
}

function close() {
  clearTimeout(connection?.silence);
  connection?.abort.abort();
  connection = null;
}

function stop() {
  clearTimeout(planTimer);
  clearTimeout(retryTimer);
  close();
}

const mayConnect = () => {
  const {isAuthenticated, accessToken} = useAuthStore.getState();
  return subscribers.size > 0 && AppState.currentState !== 'background' && isAuthenticated && !!accessToken;
};

async function connect(): Promise<void> {
  clearTimeout(retryTimer);
  if (!mayConnect()) return close();
  const wanted = [...new Set([...subscribers].flatMap(({channels}) => [...channels]))].sort();
  if (connection && wanted.every(channel => connection!.channels.includes(channel))) return;
  close();

  const mine: Connection = {channels: wanted, abort: new AbortController(), live: false};
  connection = mine;
  const ending = await follow(mine).catch((error: unknown) => (isRefusal(error) ? 'refused' : 'broken'));
  if (connection !== mine) return;
  close();
  if (ending === 'long') {
    failures = 0;
    return connect();
  }
  scheduleRetry(ending === 'refused');
}

/** Stays with one stream until it ends, or has grown so long that a new one should take its place. */
async function follow(mine: Connection): Promise<'broken' | 'long'> {
  const answer = asRecord(await apiClient.call('POST', '/realtime/ticket', {channels: mine.channels}));
  const ticket = asText(answer.ticket);
  if (!ticket || !Array.isArray(answer.channels) || !answer.channels.length) throw refusal(403);
  if (connection !== mine) return 'broken';

  heard(mine);
  const stream = await fetch(`${BASE_URL}/realtime/stream?ticket=${encodeURIComponent(ticket)}`, {
    headers: {
      Accept: 'text/event-stream',
      Authorization: `Bearer ${useAuthStore.getState().accessToken}`,
    },
    // In place of a header, for which a server on another address would have to give leave.
    cache: 'no-store',
    signal: mine.abort.signal,
  });
  if (stream.status !== 200) throw refusal(stream.status);
  mine.live = true;
  failures = 0;
  if (connection === mine) tellConnected(mine);

  const parser = new SseParser((name, data) => {
    if (connection === mine) deliver(toEvent(name, data));
  });
  const reader = stream.body!.pipeThrough(new TextDecoderStream()).getReader();
  for (let length = 0; length <= RENEW_AFTER_CHARACTERS; ) {
    heard(mine);
    const {done, value} = await reader.read();
    if (done || connection !== mine) return 'broken';
    parser.push(value);
    length += value.length;
  }
  return 'long';
}

const refusal = (status: number) => new ApiError('Live updates are not available.', status);

const isRefusal = (error: unknown) =>
  error instanceof ApiError &&
  error.status >= 400 &&
  error.status < 500 &&
  ![408, 429].includes(error.status);

/** A stream that says nothing for too long has been lost on the way, whatever the phone thinks. */
function heard(mine: Connection) {
  clearTimeout(mine.silence);
  mine.silence = setTimeout(() => mine.abort.abort(), SILENCE_MS);
}

function scheduleRetry(refused: boolean) {
  clearTimeout(retryTimer);
  if (!mayConnect()) return;
  failures += 1;
  const delay = refused
    ? jittered(REFUSED_BACKOFF_MS)
    : Math.random() * Math.min(RETURN_WITHIN_MAX_MS, RETURN_WITHIN_MS * 2 ** (failures - 1));
  retryTimer = setTimeout(connect, delay);
}

function toEvent(eventName: string, text: string): LiveEvent | null {
  const data = asJson(text);
  if (!isRecord(data) || typeof data.channel !== 'string') return null;
  return {
    type: typeof data.type === 'string' ? data.type : eventName,
    channel: data.channel,
    at: typeof data.at === 'string' ? data.at : new Date().toISOString(),
    payload: data.payload,
  };
}

function deliver(event: LiveEvent | null) {
  if (event) tellAll(({channels, onEvent}) => channels.has(event.channel) && onEvent(event));
}

const tellConnected = ({channels: connected}: Connection) =>
  tellAll(
    ({channels, onConnected}) => [...channels].every(name => connected.includes(name)) && onConnected?.(),
  );

function tellAll(tell: (subscriber: Subscriber) => void) {
  for (const subscriber of [...subscribers]) {
    try {
      tell(subscriber);
    } catch {
      // The other screens still hear of it.
    }
  }
}

function watch() {
  if (isWatching) return;
  isWatching = true;
  AppState.addEventListener('change', state => {
    if (state === 'active') {
      failures = 0;
      void connect();
    } else if (state === 'background') {
      clearTimeout(retryTimer);
      close();
    }
  });
  // Only this phone was away, so it needn't wait. A stream from before may be dead without knowing it.
  onBackOnline(() => {
    failures = 0;
    close();
    void connect();
  });
  useAuthStore.subscribe((session, before) => {
    if (!session.isAuthenticated) {
      clearTimeout(retryTimer);
      close();
    } else if (
      session.accessToken &&
      (session.accessToken !== before.accessToken || !before.isAuthenticated)
    ) {
      close();
      plan();
    }
  });
}
