import {expect, onTestFinished, test, vi} from 'vitest';
import {guardFromDoubleTap, watchDoubleTaps} from './doubleTapGuard';
import {watchSlowPresses} from './slowPress';

test('a double tap whose second tap rests on the button doesn’t press what has replaced that button', async () => {
  vi.useFakeTimers();
  onTestFinished(watchDoubleTaps());
  onTestFinished(watchSlowPresses());
  document.body.innerHTML = '<button>Release</button>';
  const button = document.querySelector('button')!;
  const {left: clientX, top: clientY} = button.getBoundingClientRect();
  const pressed = vi.fn();
  button.addEventListener('click', pressed);
  const touch = (type: string) =>
    button.dispatchEvent(new PointerEvent(type, {pointerType: 'touch', clientX, clientY, bubbles: true}));
  const rest = () => {
    touch('pointerdown');
    vi.advanceTimersByTime(500);
    touch('contextmenu');
    vi.advanceTimersByTime(500);
    touch('pointerup');
    vi.advanceTimersByTime(500);
  };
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
