import {expect, onTestFinished, test, vi} from 'vitest';

/** Loads a separate copy of the module, as each browser window does. */
const openWindow = (name: string): Promise<typeof import('./OneWindow')> =>
  import(/* @vite-ignore */ `./OneWindow.ts?${name}`);

test('a browser that grants no locks at all doesn’t make the app seem open in another window', async () => {
  const request = vi
    .spyOn(navigator.locks, 'request')
    .mockImplementation(async (_: string, ...given: unknown[]) =>
      (given.at(-1) as LockGrantedCallback<void>)(null),
    );
  onTestFinished(() => request.mockRestore());
  const only = await openWindow('only');
  expect(await only.claimWindow()).toBe('held');
  expect(await only.claimWindow(true)).toBe('held');

  // When the member comes back from another page, the app mustn't reload: she would lose what she has typed.
  const onNavigate = vi.fn((event: Event) => event.preventDefault());
  navigation!.onnavigate = onNavigate;
  only.onWindowTakenOver(() => {});
  window.dispatchEvent(new PageTransitionEvent('pageshow', {persisted: true}));
  await new Promise(resolve => setTimeout(resolve, 200));
  navigation!.onnavigate = null;
  expect(onNavigate).not.toHaveBeenCalled();
});

test('a second window learns that the app is open, and can take over from the first', async () => {
  const [first, second] = [await openWindow('first'), await openWindow('second')];
  const onTakenOver = {first: vi.fn(), second: vi.fn()};
  first.onWindowTakenOver(onTakenOver.first);
  second.onWindowTakenOver(onTakenOver.second);
  expect(await first.claimWindow()).toBe('held');
  expect(await first.claimWindow()).toBe('held');
  expect(await second.claimWindow()).toBe('elsewhere');
  expect(onTakenOver.first).not.toHaveBeenCalled();

  expect(await second.claimWindow(true)).toBe('held');
  await vi.waitFor(() => expect(onTakenOver.first).toHaveBeenCalledOnce());
  // Work that the first window still had under way can neither send nor store anything.
  expect(first.assertActiveWindow).toThrow();
  expect(second.assertActiveWindow).not.toThrow();
  expect(await first.claimWindow()).toBe('elsewhere');
  expect(await second.claimWindow()).toBe('held');
  expect(onTakenOver.second).not.toHaveBeenCalled();
});

test('a new window frees the locks of another one only when that one must be asleep', async () => {
  vi.useFakeTimers({toFake: ['setTimeout']});
  const other = document.body.appendChild(document.createElement('iframe')).contentWindow!;
  const isFree = (name: string) => navigator.locks.request(name, {ifAvailable: true}, lock => lock !== null);
  for (const {locks} of [other.navigator, navigator]) {
    const name = locks === navigator.locks ? 'here' : 'there';
    await new Promise<void>(resolve => {
      const hold = () => {
        resolve();
        return new Promise(() => {});
      };
      locks.request(name, hold).catch(() => {});
    });
  }
  expect(await (await openWindow('third')).claimWindow(true)).toBe('held');
  expect(await isFree('there')).toBe(false);
  vi.advanceTimersByTime(300_000);
  await expect.poll(() => isFree('there')).toBe(true);
  expect(await isFree('here')).toBe(false);
});
