import {AppState} from 'react-native';
import {jittered} from '../../platform/backoff';
import {onBackOnline} from '../../platform/Network';
import {ApiError} from '../api/ApiError';
import {apiClient, BASE_URL} from '../api/apiClient';
import {asJson, asRecord, asText, isRecord} from '../readers';
import {useAuthStore} from '../session/session';
import {SseParser} from './SseParser';

export {SseParser} from './SseParser';

/** An event on the server, sent as it happens. */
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
  /** True once the stream is open. */
  live: boolean;
  silence?: ReturnType<typeof setTimeout>;
}

/**
 * When the server restarts, all phones lose their connection at once. Each reconnects at a random moment within this
 * time, so that they don't overload the server. After each further failure the time doubles.
 */
const RECONNECT_WITHIN_MS = 60_000;
const RECONNECT_WITHIN_MAX_MS = 300_000;
const REFUSED_BACKOFF_MS = 300_000;
const SILENCE_MS = 70_000;
/** A stream of this length is replaced by a new one, so that no single response grows without end. */
const RENEW_AFTER_CHARACTERS = 1_000_000;
const CONNECT_DELAY_MS = 50;

export const liveChannel = {
  user: (id: string) => `user:${id}`,
  chat: (id: string) => `chat:${id}`,
  monitoring: (id: string) => `mon:${id}`,
};

const subscribers = new Set<Subscriber>();
/** The current connection. Events from an older one are dropped. */
let connection: Connection | null = null;
let failures = 0;
let connectTimer: ReturnType<typeof setTimeout> | undefined;
let retryTimer: ReturnType<typeof setTimeout> | undefined;
let isListening = false;

export const isLive = () => connection?.live ?? false;

/**
 * Calls `onEvent` for every event in these channels, over one stream that all screens share. Events from before the
 * connection, or while it was lost, never come: load the current state in `onConnected`.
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
  reconnectOnChanges();
  connectSoon();
  return () => {
    if (!subscribers.delete(subscriber)) return;
    if (subscribers.size) connectSoon();
    else stop();
  };
}

/** Connects after a short pause, because changes come in bursts: screens close and open, tokens are renewed. */
function connectSoon() {
  clearTimeout(connectTimer);
  connectTimer = setTimeout(connect, CONNECT_DELAY_MS);
}

function close() {
  clearTimeout(connection?.silence);
  connection?.abort.abort();
  connection = null;
}

function stop() {
  clearTimeout(connectTimer);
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

  const thisConnection: Connection = {channels: wanted, abort: new AbortController(), live: false};
  connection = thisConnection;
  const ending = await readStream(thisConnection).catch((error: unknown) =>
    isRefusal(error) ? 'refused' : 'broken',
  );
  if (connection !== thisConnection) return;
  close();
  if (ending === 'long') {
    failures = 0;
    return connect();
  }
  scheduleRetry(ending === 'refused');
}

/** Reads one stream until it breaks, or is as long as `RENEW_AFTER_CHARACTERS`. */
async function readStream(thisConnection: Connection): Promise<'broken' | 'long'> {
  const answer = asRecord(
    await apiClient.call('POST', '/realtime/ticket', {channels: thisConnection.channels}),
  );
  const ticket = asText(answer.ticket);
  if (!ticket || !Array.isArray(answer.channels) || !answer.channels.length) throw refusal(403);
  if (connection !== thisConnection) return 'broken';

  restartSilenceTimer(thisConnection);
  const stream = await fetch(`${BASE_URL}/realtime/stream?ticket=${encodeURIComponent(ticket)}`, {
    headers: {
      Accept: 'text/event-stream',
      Authorization: `Bearer ${useAuthStore.getState().accessToken}`,
    },
    // This replaces a `Cache-Control` header, which a server on another origin would have to allow.
    cache: 'no-store',
    signal: thisConnection.abort.signal,
  });
  if (stream.status !== 200) throw refusal(stream.status);
  thisConnection.live = true;
  failures = 0;
  if (connection === thisConnection) notifyConnected(thisConnection);

  const parser = new SseParser((name, data) => {
    if (connection === thisConnection) deliver(toEvent(name, data));
  });
  const reader = stream.body!.pipeThrough(new TextDecoderStream()).getReader();
  for (let length = 0; length <= RENEW_AFTER_CHARACTERS; ) {
    restartSilenceTimer(thisConnection);
    const {done, value} = await reader.read();
    if (done || connection !== thisConnection) return 'broken';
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

/** Aborts a stream that is silent for too long: the connection is lost, even if the phone doesn't notice. */
function restartSilenceTimer(thisConnection: Connection) {
  clearTimeout(thisConnection.silence);
  thisConnection.silence = setTimeout(() => thisConnection.abort.abort(), SILENCE_MS);
}

function scheduleRetry(refused: boolean) {
  clearTimeout(retryTimer);
  if (!mayConnect()) return;
  failures += 1;
  const delay = refused
    ? jittered(REFUSED_BACKOFF_MS)
    : Math.random() * Math.min(RECONNECT_WITHIN_MAX_MS, RECONNECT_WITHIN_MS * 2 ** (failures - 1));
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
  if (event) notifyAll(({channels, onEvent}) => channels.has(event.channel) && onEvent(event));
}

const notifyConnected = ({channels: connected}: Connection) =>
  notifyAll(
    ({channels, onConnected}) => [...channels].every(name => connected.includes(name)) && onConnected?.(),
  );

function notifyAll(notify: (subscriber: Subscriber) => void) {
  for (const subscriber of [...subscribers]) {
    try {
      notify(subscriber);
    } catch {
      // An error in one screen must not keep the event from the others.
    }
  }
}

function reconnectOnChanges() {
  if (isListening) return;
  isListening = true;
  AppState.addEventListener('change', state => {
    if (state === 'active') {
      failures = 0;
      void connect();
    } else if (state === 'background') {
      clearTimeout(retryTimer);
      close();
    }
  });
  // Reconnect without the random pause, because only this phone was offline. Close the old stream first: it may be dead
  // without having reported an error.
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
      connectSoon();
    }
  });
}
