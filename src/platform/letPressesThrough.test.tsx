import {render, screen} from '@testing-library/react';
import {View} from 'react-native';
import {expect, test, vi} from 'vitest';
import {cdp} from 'vitest/browser';
import {untilDrawn} from '../ui/testing';
import {SHORT_GUARD_MS} from './doubleTapGuard';
import {letPressesThrough, useMoveGuard} from './letPressesThrough';

test('a button that has changed by itself ignores a slow press that began before anybody could see it, but not the next one', () => {
  vi.useFakeTimers();
  document.body.innerHTML = '<button>Check out</button>';
  const button = document.querySelector('button')!;
  const {left, top} = button.getBoundingClientRect();
  const takesTap = () => document.elementFromPoint(left + 5, top + 5) === button;
  const touch = (type: string) => button.dispatchEvent(new PointerEvent(type, {bubbles: true}));

  touch('pointerdown');
  letPressesThrough(button);
  vi.advanceTimersByTime(1000);
  touch('pointerup');
  expect(takesTap()).toBe(false);

  letPressesThrough(button);
  vi.advanceTimersByTime(SHORT_GUARD_MS - 1);
  touch('pointerdown');
  vi.advanceTimersByTime(1000);
  touch('pointerup');
  expect(takesTap()).toBe(false);

  vi.advanceTimersByTime(SHORT_GUARD_MS);
  touch('pointerdown');
  touch('pointerup');
  expect(takesTap()).toBe(true);
});

test('a page that a member leaves by keyboard doesn’t stay in memory', async () => {
  const openAndLeave = async () => {
    const page = document.createElement('div');
    document.body.append(page);
    letPressesThrough(page);
    await new Promise(resolve => setTimeout(resolve, 2 * SHORT_GUARD_MS));
    page.click();
    page.remove();
    return new WeakRef(page);
  };
  const page = await openAndLeave();
  const isHeld = async () => {
    await cdp().send('HeapProfiler.collectGarbage');
    return page.deref() !== undefined;
  };
  await expect.poll(isHeld, {timeout: 5000}).toBe(false);
});

const Rows = () => <View ref={useMoveGuard()} testID="rows" style={{height: 2000}} />;

const Page = ({hasNote}: {hasNote: boolean}) => (
  <div data-testid="page" style={{height: 300, overflow: 'auto'}}>
    {hasNote && <p style={{height: 40}} />}
    <View>
      <Rows />
    </View>
  </div>
);

test('rows accept taps if the browser scrolls to keep them in place when a note above them disappears', async () => {
  const {rerender} = render(<Page hasNote />);
  const END = 10_000;
  for (const scrollTop of [400, END]) {
    rerender(<Page hasNote />);
    screen.getByTestId('page').scrollTop = scrollTop;
    await untilDrawn();
    rerender(<Page hasNote={false} />);
    // Often something else on the page changes before the browser draws it.
    rerender(<Page hasNote={false} />);
    expect(screen.getByTestId('rows').style.pointerEvents).toBe('');
  }
});
