import {expect, test, vi} from 'vitest';

/** Each window runs a copy of its own. */
const openWindow = (name: string): Promise<typeof import('./OneWindow')> =>
  import(/* @vite-ignore */ `./OneWindow.ts?${name}`);

test('a second window learns that the app is open, and can take over from the first', async () => {
  const [first, second] = [await openWindow('first'), await openWindow('second')];
  const lost = {first: vi.fn(), second: vi.fn()};
  first.onPlaceLost(lost.first);
  second.onPlaceLost(lost.second);
  expect(await first.claimWindow()).toBe('held');
  expect(await first.claimWindow()).toBe('held');
  expect(await second.claimWindow()).toBe('elsewhere');
  expect(lost.first).not.toHaveBeenCalled();

  expect(await second.claimWindow(true)).toBe('held');
  await vi.waitFor(() => expect(lost.first).toHaveBeenCalledOnce());
  // What it still had under way neither sends nor keeps anything.
  expect(first.mustHavePlace).toThrow();
  expect(second.mustHavePlace).not.toThrow();
  expect(await first.claimWindow()).toBe('elsewhere');
  expect(await second.claimWindow()).toBe('held');
  expect(lost.second).not.toHaveBeenCalled();
});
