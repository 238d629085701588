import {tr} from '../../i18n';
import './texts';

/** The one failure of a server call. */
export class ApiError extends Error {
  name = 'ApiError';

  constructor(
    /** Meant for the member. */
    message: string,
    /** The HTTP status, or 0 when no answer came. */
    public readonly status: number,
    /** The server's word for what went wrong, or "network", "timeout" or "unauthorized" from the client. */
    public readonly code: string | null = null,
  ) {
    super(message);
  }
}

/** The organisation doesn't use this feature; nothing has failed. */
export const isNotOffered = (error: unknown) =>
  error instanceof ApiError && ([403, 404].includes(error.status) || error.code === 'module_required');

/** The member may not see this; it hasn't failed. */
export const isRefused = (error: unknown) => error instanceof ApiError && error.status === 403;

/** Only the server's own no is certain. When it says that it stumbled, or nothing, it may have acted all the same. */
export const mayHaveHappened = (error: unknown) =>
  !(error instanceof ApiError && error.status >= 400 && error.status < 500);

/** No answer came, so nobody knows whether the server has acted. */
export const isUnanswered = (error: unknown): error is ApiError =>
  error instanceof ApiError && error.status === 0;

/** After a lost answer to something that was to be done. */
export const mayBeDone = () => new ApiError(tr('common.noAnswer'), 0, 'network');

/** A refusal after a lost answer says nothing of the try before it, but what is to be mended. */
export const refusedSince = ({message, code}: ApiError) =>
  new ApiError(tr('common.refusedSince', {refusal: message}), 0, code);

/** Whether an older server doesn't know this part of a request; after a lost answer the refusal has no status. */
export const refusesPart = (error: unknown, part: string) =>
  error instanceof ApiError &&
  [0, 400].includes(error.status) &&
  error.message.toLowerCase().includes(part.toLowerCase());

export const unreachable = () => new ApiError(tr('api.unreachable'), 0, 'network');

export const sessionEnded = () => new ApiError(tr('api.signInAgain'), 401, 'unauthorized');

/** What to tell the member of a failure: its own words, where it has any. */
export const messageOf = (error: unknown, otherwise: string) =>
  (error instanceof Error && error.message) || otherwise;
