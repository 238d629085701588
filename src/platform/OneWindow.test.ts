import {expect, onTestFinished, test, vi} from 'vitest';

/** Each window runs a copy of its own. */
const openWindow = (name: string): Promise<typeof import('./OneWindow')> =>
  import(/* @vite-ignore */ `./OneWindow.ts?${name}`);

test('a browser that gives nobody a lock has the app open nowhere else', async () => {
  const request = vi
    .spyOn(navigator.locks, 'request')
    .mockImplementation(async (_: string, ...given: unknown[]) =>
      (given.at(-1) as LockGrantedCallback<void>)(null),
    );
  onTestFinished(() => request.mockRestore());
  const only = await openWindow('only');
  expect(await only.claimWindow()).toBe('held');
  expect(await only.claimWindow(true)).toBe('held');

  // Nor does it start anew, with nothing kept, when the member comes back to it from another page.
  const startsAnew = vi.fn((event: Event) => event.preventDefault());
  navigation!.onnavigate = startsAnew;
  only.onPlaceLost(() => {});
  window.dispatchEvent(new PageTransitionEvent('pageshow', {persisted: true}));
  await new Promise(resolve => setTimeout(resolve, 200));
  navigation!.onnavigate = null;
  expect(startsAnew).not.toHaveBeenCalled();
});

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

test('what another window is sending is waited for, until that window must be asleep', async () => {
  vi.useFakeTimers({toFake: ['setTimeout']});
  onTestFinished(() => void vi.useRealTimers());
  const other = document.body.appendChild(document.createElement('iframe')).contentWindow!;
  const isFree = (name: string) => navigator.locks.request(name, {ifAvailable: true}, lock => lock !== null);
  for (const {locks} of [other.navigator, navigator]) {
    const name = locks === navigator.locks ? 'here' : 'there';
    locks.request(name, () => new Promise(() => {})).catch(() => {});
  }
  expect(await (await openWindow('third')).claimWindow(true)).toBe('held');
  expect(await isFree('there')).toBe(false);
  vi.advanceTimersByTime(300_000);
  await expect.poll(() => isFree('there')).toBe(true);
  expect(await isFree('here')).toBe(false);
});
