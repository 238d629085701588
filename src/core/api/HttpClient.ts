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
import {isUnanswered, lostAnswerError, refusesPart, sessionEndedError, unreachableError} from './ApiError';
import {errorFromResponse, isFromApi, readAnswer, readJson, rejectEmpty, transportError} from './answers';
import {fetchWhole, isUploading, uploadWhole} from './fetchWhole';
import type {IdempotencyKey} from './IdempotencyKey';

export type RefreshOutcome = 'ok' | 'rejected' | 'offline';

export interface CallOptions {
  timeoutMs?: number;
  sign?: boolean;
  /** Sent as `Idempotency-Key`, the same each time the call is sent. */
  idempotencyKey?: string;
  /**
   * Returns a response with `success: false` instead of throwing an error: the caller reads it, and the reason in it.
   */
  returnRefusal?: boolean;
}

const REQUEST_TIMEOUT_MS = 15_000;
/** While files are uploading, other requests wait behind their data. On a weak connection, that takes half a minute. */
const TIMEOUT_BESIDE_UPLOADS_MS = 45_000;
const requestTimeout = () => (isUploading() ? TIMEOUT_BESIDE_UPLOADS_MS : REQUEST_TIMEOUT_MS);
/** How long an upload may go without progress before it is aborted. */
const UPLOAD_STALL_MS = 90_000;
const PICTURE_TIMEOUT_MS = 90_000;
const SIGN_OUT_TIMEOUT_MS = 10_000;
/** After a path has refused even renewed tokens, its 401s trigger no further refresh for this long. */
const REFUSES_TOKENS_MS = 300_000;

interface ExchangeOptions {
  path: string;
  /** False if a 401 means something else than an expired token, such as a wrong PIN. */
  refreshOn401?: boolean;
  isUpload?: boolean;
}

/** Under "/auth/" a 401 means a wrong PIN, password or code, except on these paths, which need a session. */
const SESSION_PATHS_UNDER_AUTH = ['/auth/change-password', '/auth/logout', '/auth/pin'];
const meansExpiredToken = (path: string) =>
  !path.startsWith('/auth/') || SESSION_PATHS_UNDER_AUTH.includes(path);

const bearer = (token: string | null): Record<string, string> =>
  token ? {Authorization: `Bearer ${token}`} : {};

/** Reads the tokens of a refresh response, wrapped in `data` or not. */
function tokensIn(body: unknown) {
  const tokens = isRecord(body) && isRecord(body.data) ? body.data : isRecord(body) ? body : {};
  return {accessToken: textOrNull(tokens.accessToken), refreshToken: textOrNull(tokens.refreshToken)};
}

/**
 * Sends a request, unless the session in which it was made has ended: then it would carry the token of the member who
 * is signed in now.
 */
export async function fetchInSession(session: number, url: string, request: RequestInit, timeoutMs?: number) {
  if (session !== sessionNumber()) throw sessionEndedError();
  return fetchWhole(url, request, timeoutMs);
}

/** Sends every call to the API server, with tokens, signature and timeout, and reads the response. */
export class HttpClient {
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
    timeoutMs = requestTimeout(),
    sign = false,
    returnRefusal = false,
  ): Promise<unknown> {
    const text = body === undefined ? undefined : JSON.stringify(body);
    const session = sessionNumber();
    const send = (signature: Record<string, string> = {}) =>
      fetchInSession(
        session,
        baseUrl + path,
        {method, body: text, headers: {...this.getHeaders(), ...extraHeaders, ...signature}},
        timeoutMs,
      );
    const answer = await this.exchange(
      async () =>
        sign ? fetchSigned(method, path.split('?')[0]!, await jsonBodyDigest(text), send) : send(),
      {path, refreshOn401: meansExpiredToken(path)},
    );
    return readAnswer(answer, {isRead: method === 'GET', returnRefusal});
  }

  call(method: string, path: string, body?: unknown, options: CallOptions = {}) {
    const {timeoutMs, sign, idempotencyKey, returnRefusal} = options;
    const headers = idempotencyKey ? {'Idempotency-Key': idempotencyKey} : undefined;
    return this.request(method, path, body, undefined, headers, timeoutMs, sign, returnRefusal);
  }

  /** For changes that do no harm if they happen twice. After a lost response, the error says that they may be done. */
  async change(method: string, path: string, body?: unknown, options?: CallOptions) {
    try {
      return await this.call(method, path, body, options);
    } catch (error) {
      throw isUnanswered(error) ? lostAnswerError() : error;
    }
  }

  /** For requests that must not happen twice. Ballots, gifts and the job queue pass their own key to `call` instead. */
  callOnce(
    key: IdempotencyKey,
    method: string,
    path: string,
    body?: unknown,
    options: Omit<CallOptions, 'idempotencyKey'> = {},
  ) {
    return key.send([method, path, body], idempotencyKey =>
      this.call(method, path, body, {...options, idempotencyKey}),
    );
  }

  /** Like `callOnce`, for requests whose response is needed: an empty response counts as lost. */
  askOnce(key: IdempotencyKey, method: string, path: string, body: object) {
    return key.send([method, path, body], idempotencyKey =>
      this.call(method, path, body, {idempotencyKey}).then(rejectEmpty),
    );
  }

  /**
   * Sends a multipart POST, signed if `digestSpec` is given. Nothing is sent if the member signs out while the form's
   * files are still being read.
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
      if (session !== sessionNumber()) throw sessionEndedError();
      const headers = {
        ...bearer(useAuthStore.getState().accessToken),
        'Idempotency-Key': idempotencyKey ?? uuid(),
        ...signature,
      };
      return uploadWhole(API_BASE_URL + path, {headers, body}, UPLOAD_STALL_MS);
    };
    const answer = await this.exchange(
      async () =>
        digestSpec ? fetchSigned('POST', path, await multipartBodyDigest(digestSpec), send) : send(),
      {path, isUpload: true},
    );
    return readAnswer(answer, {otherwise: 'Upload failed'});
  }

  /** Returns a private file of the member, such as the photo of her ID card, as a data URL. */
  async downloadPicture(path: string): Promise<string> {
    const session = sessionNumber();
    const send = () =>
      fetchInSession(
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

  /** Sends a request, and once more with renewed tokens if the old ones have expired. */
  async exchange(
    send: () => Promise<Response>,
    {path: pathAndQuery, refreshOn401 = true, isUpload}: ExchangeOptions,
  ): Promise<Response> {
    const path = pathAndQuery.split('?')[0]!;
    const sendOnce = () =>
      send().catch(error => {
        throw transportError(error, isUpload);
      });
    const session = sessionNumber();
    const mayRefresh = () => refreshOn401 && !this.refusesTokens(path);
    // While the tokens are being renewed, the server would refuse the old ones, and a photo would be uploaded twice.
    if (mayRefresh() && this.refreshing?.session === session) await this.refreshOrSignOut();
    const {accessToken} = useAuthStore.getState();
    let answer = await sendOnce();
    if (answer.status === 401 && mayRefresh()) {
      if (session !== sessionNumber()) throw sessionEndedError();
      // If another call has already renewed the tokens, a second refresh would invalidate them.
      if (accessToken === useAuthStore.getState().accessToken) await this.refreshOrSignOut();
      answer = await sendOnce();
      if (answer.status === 401) this.refusedTokens.set(path, performance.now());
    }
    // A 429 counts even from a proxy, so that the member reads how long to wait.
    if (answer.ok || answer.status === 429 || (await isFromApi(answer))) return answer;
    throw unreachableError();
  }

  /** Without this limit, one server with a wrong clock or key would make every phone refresh its tokens endlessly. */
  private refusesTokens(path: string) {
    const at = this.refusedTokens.get(path);
    return at !== undefined && performance.now() - at < REFUSES_TOKENS_MS;
  }

  /** Renews the tokens. All calls of one session that need it at the same time share one refresh. */
  refreshTokens(): Promise<RefreshOutcome> {
    const session = sessionNumber();
    if (this.refreshing?.session !== session) {
      const outcome = this.requestTokens().finally(() => {
        if (this.refreshing?.outcome === outcome) this.refreshing = null;
      });
      this.refreshing = {session, outcome};
    }
    return this.refreshing.outcome;
  }

  private async requestTokens(): Promise<RefreshOutcome> {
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
        requestTimeout(),
      );
      if (!(await isFromApi(answer))) return 'offline';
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
    const outcome = await this.refreshTokens();
    if (outcome === 'offline') throw unreachableError();
    if (outcome === 'rejected') {
      if (session === sessionNumber()) useAuthStore.getState().logout();
      throw sessionEndedError();
    }
  }

  /** Returns a new access token, or null if there is none. Signs the member out if the server refuses to renew it. */
  async renewAccessToken(): Promise<string | null> {
    const session = sessionNumber();
    const outcome = await this.refreshTokens();
    if (session !== sessionNumber()) return null;
    if (outcome === 'rejected') useAuthStore.getState().logout();
    return outcome === 'ok' ? useAuthStore.getState().accessToken : null;
  }

  /** Sends a request with the device signal, and again without it if an older server refuses that field. */
  async withDeviceSignal<Answer>(send: (signal?: DeviceSignal) => Promise<Answer>): Promise<Answer> {
    // The signal of a polling station's tablet would identify the tablet, not the member's phone.
    if (stationSignerActive()) return send();
    const session = sessionNumber();
    const signal = await deviceSignalForRequest().catch(() => undefined);
    if (session !== sessionNumber()) throw sessionEndedError();
    try {
      return await send(signal);
    } catch (error) {
      if (signal && refusesPart(error, 'deviceSignal') && session === sessionNumber()) return send();
      throw error;
    }
  }

  /** Signs the member out at once, and tells the server in the background. */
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
