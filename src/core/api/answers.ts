import {tr} from '../../i18n';
import {asJson, asList, isRecord, NOTHING, textOrNull} from '../readers';
import {ApiError, unreachable} from './ApiError';
import {TimedOut} from './fetchWhole';
import './texts';

/**
 * Whether the API itself has answered, by JSON. A proxy, or a network's own sign-in page, answers in its name too; that is
 * no answer, so it ends no work and signs nobody out.
 */
export async function isOwnAnswer(answer: Response) {
  const body = await readJson(answer.clone());
  return isRecord(body) || Array.isArray(body);
}

export const readJson = (answer: Response): Promise<unknown> => answer.json().catch(() => null);

/** `{success: true, data}` stands for its data, any other body for itself. */
export const unwrap = (body: unknown): unknown =>
  isRecord(body) && body.success === true && body.data !== undefined ? body.data : body;

const joined = (message: unknown) => (Array.isArray(message) ? message.join(', ') : String(message));

/** Reads what the server says about a failure, in the few forms in which it says it. */
export async function errorFromResponse(answer: Response, fallback: string): Promise<ApiError> {
  const read = await readJson(answer);
  const body = isRecord(read) ? read : {message: fallback};
  const record = isRecord(body.error) ? body.error : body;
  const code = typeof record.code === 'string' ? record.code : null;
  const {status} = answer;
  const details = asList(record.details).filter(detail => typeof detail === 'string');
  const said = joined(
    details.length ? details : (record.message ?? body.message ?? body.detail ?? `HTTP ${status}`),
  );
  return new ApiError(messageFor(answer, code, said), status, code);
}

function messageFor({status, headers}: Response, code: string | null, said: string) {
  if (code === 'module_required') return tr('api.notOn');
  if (status === 403 && /^insufficient permissions/i.test(said)) return tr('api.noAccess');
  if (status === 429) return tr('api.tooMany', {seconds: headers.get('Retry-After') ?? 30});
  return said;
}

interface Asked {
  /** What is said when the server says nothing itself. */
  otherwise?: string;
  /** It changes nothing on the server. */
  isRead?: boolean;
  /** The caller reads `success` itself. */
  whole?: boolean;
}

/** What an answer brings, or the error that it stands for. */
export async function readAnswer(
  answer: Response,
  {otherwise = 'Request failed', isRead, whole}: Asked = {},
) {
  if (!answer.ok) throw await errorFromResponse(answer, otherwise);
  const text = await answer.text();
  // Many servers say "done" with 200 or 201 too. But JSON of which nothing came is an answer that was lost on the way.
  const isCutOff = answer.status !== 204 && answer.headers.get('Content-Type')?.includes('json');
  if (!text && !isCutOff) return NOTHING;
  const body = asJson(text);
  // It says yes in no form that can be read; a network's own sign-in page does that.
  if (body === text) throw unreachable();
  if (whole || !isRecord(body) || body.success !== false || body.data != null) return unwrap(body);
  // A no that comes with status 200. There was nothing to refuse on a read, which has only failed.
  const told = {...body, detail: body.detail ?? textOrNull(body.error) ?? otherwise};
  throw await errorFromResponse(Response.json(told, {status: isRead ? 503 : 422}), otherwise);
}

/**
 * For what is asked or sent where an empty record would be taken for "there is none" or for a no, and do harm: an answer
 * without a body is none there.
 */
export function notEmpty<Answer>(answer: Answer): Answer {
  if (answer === NOTHING) throw unreachable();
  return answer;
}

/** What a send that brought no answer means for the member. */
export function transportError(error: unknown, isUpload = false) {
  if (error instanceof ApiError) return error;
  if (!(error instanceof TimedOut)) return unreachable();
  return new ApiError(tr(isUpload ? 'api.slowUpload' : 'api.slow'), 0, 'timeout');
}
