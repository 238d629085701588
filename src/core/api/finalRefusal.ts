import {ApiError, mayHaveHappened} from './ApiError';

/** A retry can succeed after these: an expired token, a timeout, "too many requests". Any other 4xx would come again. */
const RETRYABLE = [401, 408, 429];

/** True when the server has refused a request and would refuse it again. A lost response is never a refusal. */
export const isFinalRefusal = (error: unknown) =>
  error instanceof ApiError && !mayHaveHappened(error) && !RETRYABLE.includes(error.status);
