import {tr} from '../../i18n';
import './texts';

/** The error with which a call to the API server fails. */
export class ApiError extends Error {
  name = 'ApiError';

  constructor(
    /** Written for the member to read. */
    message: string,
    /** The HTTP status, or 0 when no answer came. */
    public readonly status: number,
    /** The server's error code, or "network", "timeout" or "unauthorized" from this client. */
    public readonly code: string | null = null,
  ) {
    super(message);
  }
}

/** True when the organisation doesn't use this feature. That is no failure to report. */
export const isNotOffered = (error: unknown) =>
  error instanceof ApiError && ([403, 404].includes(error.status) || error.code === 'module_required');

/** True when the member isn't allowed to see this. */
export const isForbidden = (error: unknown) => error instanceof ApiError && error.status === 403;

/** True unless the server refused the request (4xx): after a 5xx or a lost response it may still have acted. */
export const mayHaveHappened = (error: unknown) =>
  !(error instanceof ApiError && error.status >= 400 && error.status < 500);

/** True when no response came, so nobody knows whether the server has acted. */
export const isUnanswered = (error: unknown): error is ApiError =>
  error instanceof ApiError && error.status === 0;

/** The error for a change whose response was lost: the change may be done already. */
export const lostAnswerError = () => new ApiError(tr('common.noAnswer'), 0, 'network');

/** The error for a retry that was refused after the first response was lost: the first try may have succeeded. */
export const refusedRetryError = ({message, code}: ApiError) =>
  new ApiError(tr('common.refusedSince', {refusal: message}), 0, code);

/**
 * True when an older server refuses a request because it doesn't know `part`. If an earlier response was lost, that
 * refusal has the status 0: see `refusedRetryError`.
 */
export const refusesPart = (error: unknown, part: string) =>
  error instanceof ApiError &&
  [0, 400].includes(error.status) &&
  error.message.toLowerCase().includes(part.toLowerCase());

export const unreachableError = () => new ApiError(tr('api.unreachable'), 0, 'network');

export const sessionEndedError = () => new ApiError(tr('api.signInAgain'), 401, 'unauthorized');

/** Returns the error's own message, or `otherwise` if there is none. */
export const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && error.message) || otherwise;
