import {expect, test} from 'vitest';
import {ApiError, unreachableError} from '../core/api/ApiError';
import {IdempotencyKey} from '../core/api/IdempotencyKey';
import {sendErrorText} from './sendError';

test('a refusal shows its reason, also when the try before it got no response', async () => {
  const key = new IdempotencyKey();
  const send = (failure: Error) => key.send('a ticket', () => Promise.reject(failure)).catch(sendErrorText);
  const refusal = new ApiError('The subject is too long.', 422);
  expect(await send(refusal)).toBe('Not sent. The subject is too long.');
  expect(await send(unreachableError())).toMatch(/^No answer came, so it may have been sent/);
  expect(await send(refusal)).toMatch(/^No answer came to the first try.* The subject is too long\.$/);
});
