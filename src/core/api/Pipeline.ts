import {API_BASE_URL, userAgentHeader} from '../build/config';
import {type DeviceSignal, deviceSignalForRequest} from '../phone/deviceSignal';
import {isRecord, textOrNull} from '../readers';
import {sessionNumber, useAuthStore} from '../session/session';
import {
  fetchSigned,
  jsonBodyDigest,
  type MultipartDigestSpec,
  multipartBodyDigest,
  stationSignerActive,
} from '../signing/appKey';
import {uuid} from '../uuid';
import {isUnanswered, mayBeDone, refusesPart, sessionEnded, unreachable} from './ApiError';
import {errorFromResponse, isOwnAnswer, notEmpty, readAnswer, readJson, transportError} from './answers';
import type {FormKey} from './FormKey';
import {fetchWhole, uploadWhole} from './fetchWhole';

export type RefreshOutcome = 'ok' | 'rejected' | 'offline';

export interface CallOptions {
  timeoutMs?: number;
  sign?: boolean;
  /** Sent as `Idempotency-Key`, the same at each send of the call. */
  idempotencyKey?: string;
  /** The caller reads `success` itself, and why it is false. */
  whole?: boolean;
}

const REQUEST_TIMEOUT_MS = 15_000;
/** An upload is given up when nothing has moved for so long, however slow the line is. */
const UPLOAD_STILL_MS = 90_000;
const PICTURE_TIMEOUT_MS = 90_000;
const SIGN_OUT_TIMEOUT_MS = 10_000;
/** For so long a path that refuses fresh tokens too has none renewed. */
const REFUSES_TOKENS_MS = 300_000;

interface Exchanged {
  path: string;
  /** A 401 means that the token has expired. */
  expires?: boolean;
  isUpload?: boolean;
}

/** Under "/auth/" a 401 means a wrong PIN, password or code; only these paths need a session there. */
const SESSION_PATHS_UNDER_AUTH = ['/auth/change-password', '/auth/logout', '/auth/pin'];
const meansExpiredToken = (path: string) =>
  !path.startsWith('/auth/') || SESSION_PATHS_UNDER_AUTH.includes(path);

const bearer = (token: string | null): Record<string, string> =>
  token ? {Authorization: `Bearer ${token}`} : {};

/** The tokens of a sign-in or refresh answer, wrapped or not. */
function tokensIn(body: unknown) {
  const tokens = isRecord(body) && isRecord(body.data) ? body.data : isRecord(body) ? body : {};
  return {accessToken: textOrNull(tokens.accessToken), refreshToken: textOrNull(tokens.refreshToken)};
}

/**
 * Sends what a member's call has made, unless she has signed out since: the headers, made at the last
 * moment, would carry the token of whoever is signed in now.
 */
export async function fetchIn(session: number, url: string, request: RequestInit, timeoutMs?: number) {
  if (session !== sessionNumber()) throw sessionEnded();
  return fetchWhole(url, request, timeoutMs);
}

/** How every call to the API server goes out and comes back. */
export class Pipeline {
  private refreshing: {session: number; outcome: Promise<RefreshOutcome>} | null = null;
  /** When a path last refused a token that had just been renewed. */
  private readonly refusedTokens = new Map<string, number>();

  getHeaders(): Record<string, string> {
    return {
      'Content-Type': 'application/json',
      'User-Agent': userAgentHeader(),
      ...bearer(useAuthStore.getState().accessToken),
    };
  }

  async request(
    method: string,
    path: string,
    body?: unknown,
    baseUrl = API_BASE_URL,
    extraHeaders: Record<string, string> = {},
    timeoutMs = REQUEST_TIMEOUT_MS,
    sign = false,
    whole = false,
  ): Promise<unknown> {
    const text = body === undefined ? undefined : JSON.stringify(body);
    const session = sessionNumber();
    const send = (signature: Record<string, string> = {}) =>
      fetchIn(
        session,
        baseUrl + path,
        {method, body: text, headers: {...this.getHeaders(), ...extraHeaders, ...signature}},
        timeoutMs,
      );
    const answer = await this.exchange(
      async () =>
        sign ? fetchSigned(method, path.split('?')[0]!, await jsonBodyDigest(text), send) : send(),
      {path, expires: meansExpiredToken(path)},
    );
    return readAnswer(answer, {isRead: method === 'GET', whole});
  }

  call(method: string, path: string, body?: unknown, options: CallOptions = {}) {
    const {timeoutMs, sign, idempotencyKey, whole} = options;
    const headers = idempotencyKey ? {'Idempotency-Key': idempotencyKey} : undefined;
    return this.request(method, path, body, undefined, headers, timeoutMs, sign, whole);
  }

  /** For what does no harm when it happens twice: after a lost answer it says that this may be done already. */
  async change(method: string, path: string, body?: unknown, options?: CallOptions) {
    try {
      return await this.call(method, path, body, options);
    } catch (error) {
      throw isUnanswered(error) ? mayBeDone() : error;
    }
  }

  /** For what must not happen twice, and isn't sent by itself later. Ballots and gifts have their own way. */
  callOnce(
    form: FormKey,
    method: string,
    path: string,
    body?: unknown,
    options: Omit<CallOptions, 'idempotencyKey'> = {},
  ) {
    return form.send([method, path, body], idempotencyKey =>
      this.call(method, path, body, {...options, idempotencyKey}),
    );
  }

  /** The same for what is sent for the sake of its answer: an empty one counts as lost. */
  askOnce(form: FormKey, method: string, path: string, body: object) {
    return form.send([method, path, body], idempotencyKey =>
      this.call(method, path, body, {idempotencyKey}).then(notEmpty),
    );
  }

  /**
   * A multipart POST, signed when the digest spec tells what to sign. A form whose files are still being
   * read belongs to the member who is signed in now.
   */
  async uploadFile(
    path: string,
    form: FormData | Promise<FormData>,
    digestSpec?: MultipartDigestSpec,
    idempotencyKey?: string,
  ) {
    const session = sessionNumber();
    const body = await form;
    const send = async (signature: Record<string, string> = {}) => {
      if (session !== sessionNumber()) throw sessionEnded();
      const headers = {
        ...bearer(useAuthStore.getState().accessToken),
        'Idempotency-Key': idempotencyKey ?? uuid(),
        ...signature,
      };
      return uploadWhole(API_BASE_URL + path, {headers, body}, UPLOAD_STILL_MS);
    };
    const answer = await this.exchange(
      async () =>
        digestSpec ? fetchSigned('POST', path, await multipartBodyDigest(digestSpec), send) : send(),
      {path, isUpload: true},
    );
    return readAnswer(answer, {otherwise: 'Upload failed'});
  }

  /** A file that the server gives only to its member, such as a photo of her ID card, as a data address. */
  async downloadPicture(path: string): Promise<string> {
    const session = sessionNumber();
    const send = () =>
      fetchIn(
        session,
        API_BASE_URL + path,
        {headers: bearer(useAuthStore.getState().accessToken)},
        PICTURE_TIMEOUT_MS,
      );
    const answer = await this.exchange(send, {path});
    if (!answer.ok) throw await errorFromResponse(answer, 'Download failed');
    const picture = await answer.blob();
    return new Promise((resolve, reject) => {
      const reader = new FileReader();
      reader.onload = () => resolve(String(reader.result));
      reader.onerror = () => reject(reader.error);
      reader.readAsDataURL(picture);
    });
  }

  /** One send, and one more with renewed tokens when the server says that the old ones have expired. */
  async exchange(
    send: () => Promise<Response>,
    {path: asked, expires = true, isUpload}: Exchanged,
  ): Promise<Response> {
    const path = asked.split('?')[0]!;
    const sendOnce = () =>
      send().catch(error => {
        throw transportError(error, isUpload);
      });
    const session = sessionNumber();
    const {accessToken} = useAuthStore.getState();
    let answer = await sendOnce();
    if (answer.status === 401 && expires && !this.refusesTokens(path)) {
      if (session !== sessionNumber()) throw sessionEnded();
      // Another call may have renewed the tokens since: once more would end those that it now goes out with.
      if (accessToken === useAuthStore.getState().accessToken) await this.refreshOrSignOut();
      answer = await sendOnce();
      if (answer.status === 401) this.refusedTokens.set(path, performance.now());
    }
    // Whoever says "too many requests" has to be heard, a proxy too.
    if (answer.ok || answer.status === 429 || (await isOwnAnswer(answer))) return answer;
    throw unreachable();
  }

  /** One server with a wrong clock or key would else have each phone ask for new tokens without end. */
  private refusesTokens(path: string) {
    const at = this.refusedTokens.get(path);
    return at !== undefined && performance.now() - at < REFUSES_TOKENS_MS;
  }

  /** Renews the tokens. All calls of one session that need it at the same time share one refresh. */
  refreshToken(): Promise<RefreshOutcome> {
    const session = sessionNumber();
    if (this.refreshing?.session !== session) {
      const outcome = this.doRefresh().finally(() => {
        if (this.refreshing?.outcome === outcome) this.refreshing = null;
      });
      this.refreshing = {session, outcome};
    }
    return this.refreshing.outcome;
  }

  async doRefresh(): Promise<RefreshOutcome> {
    const session = sessionNumber();
    const {refreshToken, setTokens} = useAuthStore.getState();
    if (!refreshToken) return 'rejected';
    try {
      const answer = await fetchWhole(
        `${API_BASE_URL}/auth/refresh`,
        {
          method: 'POST',
          headers: {'Content-Type': 'application/json'},
          body: JSON.stringify({refreshToken}),
        },
        REQUEST_TIMEOUT_MS,
      );
      if (!(await isOwnAnswer(answer))) return 'offline';
      const refused = answer.status === 401 || answer.status === 403;
      if (!answer.ok) return refused ? 'rejected' : 'offline';
      const renewed = tokensIn(await readJson(answer));
      if (!renewed.accessToken) return 'rejected';
      if (session === sessionNumber()) setTokens(renewed.accessToken, renewed.refreshToken);
      return 'ok';
    } catch {
      return 'offline';
    }
  }

  async refreshOrSignOut(): Promise<void> {
    const session = sessionNumber();
    const outcome = await this.refreshToken();
    if (outcome === 'offline') throw unreachable();
    if (outcome === 'rejected') {
      if (session === sessionNumber()) useAuthStore.getState().logout();
      throw sessionEnded();
    }
  }

  async renewAccessToken(): Promise<string | null> {
    const session = sessionNumber();
    const outcome = await this.refreshToken();
    if (session !== sessionNumber()) return null;
    if (outcome === 'rejected') useAuthStore.getState().logout();
    return outcome === 'ok' ? useAuthStore.getState().accessToken : null;
  }

  /** Sends with the device signal, and once more without it to a server that doesn't take it. */
  async withDeviceSignal<Answer>(send: (signal?: DeviceSignal) => Promise<Answer>): Promise<Answer> {
    // The signal of a polling station's tablet would not be the member's.
    if (stationSignerActive()) return send();
    const session = sessionNumber();
    const signal = await deviceSignalForRequest().catch(() => undefined);
    if (session !== sessionNumber()) throw sessionEnded();
    try {
      return await send(signal);
    } catch (error) {
      if (signal && refusesPart(error, 'deviceSignal') && session === sessionNumber()) return send();
      throw error;
    }
  }

  /** The member is signed out at once; the server learns of it in the background. */
  signOut(): void {
    const {accessToken, refreshToken, logout} = useAuthStore.getState();
    logout();
    if (accessToken) void this.endServerSession(accessToken, refreshToken).catch(() => {});
  }

  private async endServerSession(accessToken: string, refreshToken: string | null) {
    const post = (path: string, body: object, token: string | null = null) =>
      fetchWhole(
        API_BASE_URL + path,
        {
          method: 'POST',
          headers: {'Content-Type': 'application/json', 'User-Agent': userAgentHeader(), ...bearer(token)},
          body: JSON.stringify(body),
        },
        SIGN_OUT_TIMEOUT_MS,
      );
    const answer = await post('/auth/logout', {}, accessToken);
    if (answer.status !== 401 || !refreshToken) return;
    const renewal = await post('/auth/refresh', {refreshToken});
    const renewed = renewal.ok ? tokensIn(await readJson(renewal)).accessToken : null;
    if (renewed) await post('/auth/logout', {}, renewed);
  }
}
