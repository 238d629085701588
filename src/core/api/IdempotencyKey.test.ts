import {expect, test} from 'vitest';
import {ApiError, unreachableError} from './ApiError';
import {IdempotencyKey} from './IdempotencyKey';

const lost = unreachableError();
const refused = new ApiError('Wrong PIN', 400);
const busy = new ApiError('Too many requests', 429);
const serverError = new ApiError('Internal server error', 500);

/** Sends one form several times. Returns how many different keys were used, and the last result or error message. */
async function send(...tries: [entered: string, failure: ApiError | null][]) {
  const key = new IdempotencyKey();
  const keys: string[] = [];
  let result: unknown;
  for (const [entered, failure] of tries) {
    const answer = (key: string) => {
      keys.push(key);
      return failure ? Promise.reject(failure) : Promise.resolve('done');
    };
    result = await key.send(entered, answer).catch((error: ApiError) => error.message);
  }
  return [new Set(keys).size, result];
}

const REFUSED_RETRY = 'No answer came to the first try, so it may be done already. Now: Wrong PIN';

test.each<[string, Parameters<typeof send>, unknown]>([
  [
    'is kept after a lost response',
    [
      ['yes', lost],
      ['yes', null],
    ],
    [1, 'done'],
  ],
  [
    'is replaced after a success',
    [
      ['yes', null],
      ['yes', null],
    ],
    [2, 'done'],
  ],
  [
    'is replaced after an edit',
    [
      ['yes', lost],
      ['no', null],
    ],
    [2, 'done'],
  ],
  [
    'is replaced after a refusal',
    [
      ['yes', refused],
      ['yes', refused],
    ],
    [2, 'Wrong PIN'],
  ],
  [
    'is kept if the server was too busy',
    [
      ['yes', busy],
      ['yes', null],
    ],
    [1, 'done'],
  ],
  [
    'is kept if a retry is refused after a lost response',
    [
      ['yes', lost],
      ['yes', refused],
      ['yes', refused],
    ],
    [1, REFUSED_RETRY],
  ],
  [
    'is kept if a retry is refused after a server error',
    [
      ['yes', serverError],
      ['yes', refused],
      ['yes', refused],
    ],
    [1, REFUSED_RETRY],
  ],
])('the idempotency key of a form %s', async (_, tries, expected) => {
  expect(await send(...tries)).toEqual(expected);
});

test('a form gets a new key once the page has shown the outcome', async () => {
  const key = new IdempotencyKey();
  const keys = new Set<string>();
  for (let times = 0; times < 2; times++) {
    await key.send('yes', sentKey => Promise.reject(keys.add(sentKey) && lost)).catch(() => {});
    key.end();
  }
  expect(keys.size).toBe(2);
});

test('a late response to the unedited form doesn’t end the key of the edited one', async () => {
  const key = new IdempotencyKey();
  const keys = new Set<string>();
  const late = Promise.withResolvers<void>();
  const first = key.send('yes', () => late.promise);
  const lose = (key: string) => Promise.reject(keys.add(key) && lost);
  await key.send('no', lose).catch(() => {});
  late.resolve();
  await first;
  await key.send('no', lose).catch(() => {});
  expect(keys.size).toBe(1);
});
