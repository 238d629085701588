import {afterEach, vi} from 'vitest';
import {createServer} from './app';
import {nowIn} from './core/clock';
import type {Trouble} from './core/trouble';
import {type SampleName, sampleId} from './sample/people';

const practicePaths = /^\/(api|ml|embed|practice)(\/|$)/;
const {fetch: realFetch, XMLHttpRequest: realXMLHttpRequest} = globalThis;
let signedIn = false;

/** Delays responses by up to this time, to find tests that pass only on a fast machine. */
const MAX_DELAY_MS = Number(import.meta.env.VITE_LATE_MS ?? 0);
const {setTimeout: realSetTimeout} = globalThis;
/** The practice server of the running test, or null between two tests. */
let currentServer: ReturnType<typeof createServer> | null = null;
/** How many requests still wait for their response. */
let waitingRequests = 0;

/** Works like a real `fetch`: the request can be aborted, even while its body is still arriving. */
async function fetchFrom(
  server: ReturnType<typeof createServer>,
  request: Request,
  maxDelayMs: number,
): Promise<Response> {
  const {signal} = request;
  signal.throwIfAborted();
  const aborted = new Promise<never>((_, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason));
  });
  const respond = async () => {
    if (maxDelayMs) {
      await new Promise(resolve => realSetTimeout(resolve, Math.random() ** 3 * maxDelayMs));
      // A response that comes after its test has ended could open an alert in the next one.
      if (server !== currentServer) throw new TypeError('The test has ended.');
    }
    return server.fetch(request);
  };
  waitingRequests += 1;
  const answer = await Promise.race([respond(), aborted]).finally(() => {
    waitingRequests -= 1;
  });
  const body = answer.body?.pipeThrough(new TransformStream(), {signal});
  return new Response(body, answer);
}

/** Takes the place of XMLHttpRequest and uploads by `fetch`, which reaches the practice server. */
class UploadByFetch extends EventTarget {
  readonly upload = new EventTarget();
  status = 0;
  statusText = '';
  response: ArrayBuffer | null = null;
  private url = '';
  private headers = new Headers();
  private answerHeaders = new Headers();
  private readonly controller = new AbortController();

  open(_method: string, url: string) {
    this.url = url;
  }

  setRequestHeader(name: string, value: string) {
    this.headers.set(name, value);
  }

  getAllResponseHeaders() {
    return [...this.answerHeaders].map(([name, value]) => `${name}: ${value}\r\n`).join('');
  }

  abort() {
    this.controller.abort();
  }

  async send(body: FormData) {
    const {headers, controller} = this;
    try {
      const answer = await fetch(this.url, {method: 'POST', headers, body, signal: controller.signal});
      this.response = await answer.arrayBuffer();
      this.answerHeaders = answer.headers;
      Object.assign(this, {status: answer.status, statusText: answer.statusText});
      this.dispatchEvent(new Event('load'));
    } catch {
      if (!controller.signal.aborted) this.dispatchEvent(new Event('error'));
    }
  }
}

/**
 * Puts a fresh practice server in place of the network, for its own paths, until the test ends.
 * Every test that needs the server calls this first.
 */
export function practice({maxDelayMs = MAX_DELAY_MS} = {}) {
  const server = createServer();
  currentServer = server;
  const {world} = server;
  globalThis.XMLHttpRequest = UploadByFetch as unknown as typeof XMLHttpRequest;
  globalThis.fetch = async (input, init) => {
    const request = new Request(input, init);
    return practicePaths.test(new URL(request.url).pathname)
      ? fetchFrom(server, request, maxDelayMs)
      : realFetch(request);
  };

  return {
    server,
    world,

    /** What the app has sent to a path such as "/api/auth/refresh", oldest first. */
    requestsTo: (path: string, method?: string) =>
      world.requests.filter(request => request.path === path && (!method || request.method === method)),

    /** Makes the next request go wrong, or the next `times` requests. */
    trouble: (kind: Trouble['kind'], {path = '', times = 1, seconds = 1} = {}) => {
      world.troubles.push({kind, path, left: times, seconds});
    },
    endTrouble: () => {
      world.troubles = [];
    },

    /** Waits until every request is answered: the next trouble is then meant for what the member does next. */
    allAnswered: () => vi.waitUntil(() => waitingRequests === 0),

    /** Makes every access token handed out so far expire. */
    expireAccessTokens: () => {
      for (const session of world.sessions) session.accessEndsAt = nowIn(world);
    },

    /** Signs a sample member in, on the server and in the app. */
    signInAs: async (name: SampleName) => {
      const member = world.members.find(({profile}) => profile.id === sampleId(name))!;
      const {email, phone} = member.profile;
      const [path, credentials] = member.pin
        ? ['login-pin', {phone, pin: member.pin}]
        : ['login', {email, password: member.password}];
      const answer = await server.fetch(
        new Request(new URL(`/api/auth/${path}`, location.origin), {
          method: 'POST',
          body: JSON.stringify(credentials),
        }),
      );
      const {data} = await answer.json();
      const {useAuthStore} = await import('../src/core/session/session');
      const {readProfile} = await import('../src/core/session/UserProfile');
      useAuthStore.getState().login(readProfile(data.user)!, data.accessToken, data.refreshToken);
      signedIn = true;
      return member;
    },
  };
}

afterEach(async () => {
  // From here on, the app's requests reach the real server, and their responses set the app's clock. Measured by a test's
  // fake time, it would be wrong in the next test.
  vi.useRealTimers();
  currentServer = null;
  Object.assign(globalThis, {fetch: realFetch, XMLHttpRequest: realXMLHttpRequest});
  if (!signedIn) return;
  signedIn = false;
  const {useAuthStore} = await import('../src/core/session/session');
  const {forgetAllAnswers} = await import('../src/core/storage/cachedAnswers');
  useAuthStore.getState().logout();
  // The whole app does this itself when somebody signs out, but many tests show only one screen.
  await forgetAllAnswers();
});
