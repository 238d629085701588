import {tr} from '../../i18n';
import {asJson, asList, EMPTY_ANSWER, isRecord, textOrNull} from '../readers';
import {ApiError, unreachableError} from './ApiError';
import {TimedOut} from './fetchWhole';
import './texts';

/**
 * Returns whether a response comes from the API itself, which always sends JSON. A proxy or a Wi-Fi sign-in page may
 * answer in its place. If that counted as a refusal, unsent work would be given up, or the member signed out.
 */
export async function isFromApi(answer: Response) {
  const body = await readJson(answer.clone());
  return isRecord(body) || Array.isArray(body);
}

export const readJson = (answer: Response): Promise<unknown> => answer.json().catch(() => null);

/** Returns `data` of a `{success: true, data}` body, and any other body unchanged. */
export const unwrap = (body: unknown): unknown =>
  isRecord(body) && body.success === true && body.data !== undefined ? body.data : body;

const joinMessages = (message: unknown) => (Array.isArray(message) ? message.join(', ') : String(message));

/** Reads the error in a failed response, whichever of its formats the server uses. */
export async function errorFromResponse(answer: Response, fallback: string): Promise<ApiError> {
  const read = await readJson(answer);
  const body = isRecord(read) ? read : {message: fallback};
  const record = isRecord(body.error) ? body.error : body;
  const code = typeof record.code === 'string' ? record.code : null;
  const {status} = answer;
  const details = asList(record.details).filter(detail => typeof detail === 'string');
  const serverMessage = joinMessages(
    details.length ? details : (record.message ?? body.message ?? body.detail ?? `HTTP ${status}`),
  );
  return new ApiError(messageFor(answer, code, serverMessage), status, code);
}

function messageFor({status, headers}: Response, code: string | null, serverMessage: string) {
  if (code === 'module_required') return tr('api.notOn');
  if (status === 403 && /^insufficient permissions/i.test(serverMessage)) return tr('api.noAccess');
  // Some gateways send a date instead of the number of seconds.
  if (status === 429) return tr('api.tooMany', {seconds: Number(headers.get('Retry-After')) || 30});
  return serverMessage;
}

interface AnswerOptions {
  /** The message if the server gives none. */
  otherwise?: string;
  /** True for a request that changes nothing on the server. */
  isRead?: boolean;
  /** Returns a response with `success: false` instead of throwing an error: the caller reads it. */
  returnRefusal?: boolean;
}

/** Returns the data of a response, or throws the error that it reports. */
export async function readAnswer(
  answer: Response,
  {otherwise = 'Request failed', isRead, returnRefusal}: AnswerOptions = {},
) {
  if (!answer.ok) throw await errorFromResponse(answer, otherwise);
  const text = await answer.text();
  // An empty 200 or 201 means "done", like a 204. But an empty body declared as JSON was cut off on the way.
  const expectsBody = answer.status !== 204 && answer.headers.get('Content-Type')?.includes('json');
  if (!text && !expectsBody) return EMPTY_ANSWER;
  const body = asJson(text);
  // A success that isn't JSON comes from somebody else, such as a Wi-Fi network's sign-in page.
  if (body === text) throw unreachableError();
  if (returnRefusal || !isRecord(body) || body.success !== false || body.data != null) return unwrap(body);
  // A refusal with status 200. For a change it counts as final (422), for a read as a temporary failure (503).
  const failureBody = {...body, detail: body.detail ?? textOrNull(body.error) ?? otherwise};
  throw await errorFromResponse(Response.json(failureBody, {status: isRead ? 503 : 422}), otherwise);
}

/**
 * Throws if a response had no body. For operations where the app would treat an empty record as "there is none" or as a
 * refusal, and act on it.
 */
export function rejectEmpty<Answer>(answer: Answer): Answer {
  if (answer === EMPTY_ANSWER) throw unreachableError();
  return answer;
}

/** Returns the error to show for a request that got no response. */
export function transportError(error: unknown, isUpload = false) {
  if (error instanceof ApiError) return error;
  if (!(error instanceof TimedOut)) return unreachableError();
  return new ApiError(tr(isUpload ? 'api.slowUpload' : 'api.slow'), 0, 'timeout');
}
