import {expect, onTestFinished, test, vi} from 'vitest';
import {cdp, userEvent} from 'vitest/browser';
import {guardFromDoubleTap, guardUncovered, SHORT_GUARD_MS, watchDoubleTaps} from './doubleTapGuard';

test('a removed button isn’t kept in memory by the buttons that are pressed after it', async () => {
  const stopWatching = watchDoubleTaps();
  const pressNext = () => {
    const button = document.createElement('button');
    document.body.append(button);
    guardFromDoubleTap(button, 0);
    button.click();
    button.remove();
    return new WeakRef(button);
  };
  const [first] = [pressNext(), pressNext(), pressNext()];
  const isHeld = async () => {
    await cdp().send('HeapProfiler.collectGarbage');
    return first.deref() !== undefined;
  };
  await expect.poll(isHeld, {timeout: 5000}).toBe(false);
  stopWatching();
});

test('a second tap that was made at once is ignored, even if a busy phone handles it late', async () => {
  onTestFinished(watchDoubleTaps());
  document.body.innerHTML = '<button>Certify</button>';
  const button = document.querySelector('button')!;
  const {left: clientX, top: clientY} = button.getBoundingClientRect();
  const tap = () => new MouseEvent('click', {clientX, clientY, detail: 1, bubbles: true, cancelable: true});
  button.dispatchEvent(tap());
  guardFromDoubleTap(button, 100);
  const second = tap();
  await new Promise(resolve => setTimeout(resolve, 2 * SHORT_GUARD_MS));
  expect(button.dispatchEvent(second)).toBe(false);
  expect(button.dispatchEvent(tap())).toBe(true);
});

test('a member who knows the next page presses its button half a second later', async () => {
  onTestFinished(watchDoubleTaps());
  document.body.innerHTML = '<button>Start the face re-check</button>';
  const button = document.querySelector('button')!;
  const {left: clientX, top: clientY} = button.getBoundingClientRect();
  const tap = () =>
    button.dispatchEvent(
      new MouseEvent('click', {clientX, clientY, detail: 1, bubbles: true, cancelable: true}),
    );
  tap();
  guardFromDoubleTap(button);
  await Promise.resolve();
  // The second tap of a double tap, by a slow finger.
  button.dispatchEvent(new PointerEvent('pointerdown', {bubbles: true}));
  await new Promise(resolve => setTimeout(resolve, 510));
  expect(tap()).toBe(false);
  expect(tap()).toBe(true);
});

test.each([
  ['an iPad’s keyboard, which the browser dates to 0', 0, 0],
  ['a finger, even if the browser dates touches by another clock', -1e9, 1],
])('a new button takes presses by %s', async (_, timeStamp, detail) => {
  onTestFinished(watchDoubleTaps());
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockReturnValue(timeStamp);
  document.body.innerHTML = '<button>Check for updates</button><button>OK</button>';
  const [check, okay] = document.querySelectorAll('button');
  const onPress = vi.fn();
  okay!.onclick = onPress;
  const press = (button: HTMLElement) => {
    button.dispatchEvent(new PointerEvent('pointerdown', {bubbles: true}));
    button.dispatchEvent(new MouseEvent('click', {detail, bubbles: true, cancelable: true}));
  };
  press(check!);
  guardFromDoubleTap(okay!, 0);
  await new Promise(resolve => setTimeout(resolve, SHORT_GUARD_MS));
  press(okay!);
  expect(onPress).toHaveBeenCalled();
});

test('a button that slides in while the layer above it closes ignores a second tap on any part of it', async () => {
  onTestFinished(watchDoubleTaps());
  const tap = (clientX: number) => {
    const click = new MouseEvent('click', {clientX, clientY: 20, detail: 1, bubbles: true, cancelable: true});
    return document.elementFromPoint(clientX, 20)!.dispatchEvent(click);
  };
  tap(20);
  document.body.innerHTML =
    '<button style="position: absolute; inset: 300px auto auto 0; width: 300px; height: 50px; translate: 0 -300px">';
  guardFromDoubleTap(document.querySelector('button')!);
  // The layer above the button closes at the same moment.
  guardUncovered();
  await Promise.resolve();
  expect(tap(200)).toBe(false);
});

test('after a tap has closed a sheet, a button close to that tap ignores a second one there, but not a tap on its far end', () => {
  onTestFinished(watchDoubleTaps());
  document.body.innerHTML =
    '<button style="position: absolute; inset: 30px 0 auto 0">Certify</button><div style="position: fixed; inset: 0">';
  const [button, sheet] = document.body.children;
  guardFromDoubleTap(button as HTMLElement);
  const tap = (clientX: number, clientY: number) => {
    const click = new MouseEvent('click', {clientX, clientY, detail: 1, bubbles: true, cancelable: true});
    return document.elementFromPoint(clientX, clientY)!.dispatchEvent(click);
  };
  tap(9, 20);
  sheet!.remove();
  guardUncovered();
  expect(tap(9, 35)).toBe(false);
  expect(tap(200, 35)).toBe(true);
});

test('Enter held down presses once', async () => {
  onTestFinished(watchDoubleTaps());
  document.body.innerHTML = '<button>Check in</button>';
  const button = document.querySelector('button')!;
  button.onclick = vi.fn();
  button.focus();
  await userEvent.keyboard('{Enter>3/}');
  expect(button.onclick).toHaveBeenCalledOnce();
});
