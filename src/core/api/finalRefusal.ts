import {ApiError, mayHaveHappened} from './ApiError';

/** An expired token, a time-out and "too many requests" pass; every other 4xx would be the same next time. */
const PASSING = [401, 408, 429];

/** The server has said no, and would say so again. No answer at all is never a refusal. */
export const isFinalRefusal = (error: unknown) =>
  error instanceof ApiError && !mayHaveHappened(error) && !PASSING.includes(error.status);
