import {expect, onTestFinished, test, vi} from 'vitest';
import {guardFromDoubleTap, watchDoubleTaps} from './doubleTapGuard';
import {watchSlowPresses} from './slowPress';

/** Shows a button, and returns a function that rests a finger on it for a second and waits before the next touch. */
function buttonUnderFinger(label: string) {
  vi.useFakeTimers();
  // Fake timers don't change the clock by which browsers date clicks.
  vi.spyOn(Event.prototype, 'timeStamp', 'get').mockImplementation(() => performance.now());
  onTestFinished(watchDoubleTaps());
  onTestFinished(watchSlowPresses());
  document.body.innerHTML = `<button>${label}</button>`;
  const button = document.querySelector('button')!;
  const {left: clientX, top: clientY} = button.getBoundingClientRect();
  const pressed = vi.fn();
  button.addEventListener('click', pressed);
  const touch = (type: string) =>
    button.dispatchEvent(new PointerEvent(type, {pointerType: 'touch', clientX, clientY, bubbles: true}));
  const rest = (waitMs = 500) => {
    touch('pointerdown');
    vi.advanceTimersByTime(500);
    touch('contextmenu');
    vi.advanceTimersByTime(500);
    touch('pointerup');
    vi.advanceTimersByTime(waitMs);
  };
  return {button, pressed, rest};
}

test('a key of the PIN that is pressed slowly twice in a row counts twice', () => {
  const {pressed, rest} = buttonUnderFinger('2');
  rest(150);
  rest(150);
  expect(pressed).toHaveBeenCalledTimes(2);
});

test('a double tap whose second tap rests on the button doesn’t press what has replaced that button', async () => {
  const {button, pressed, rest} = buttonUnderFinger('Release');
  rest();
  expect(pressed).toHaveBeenCalledTimes(1);
  button.textContent = 'Certify';
  guardFromDoubleTap(button);
  await Promise.resolve();
  rest();
  expect(pressed).toHaveBeenCalledTimes(1);
  rest();
  expect(pressed).toHaveBeenCalledTimes(2);
});
