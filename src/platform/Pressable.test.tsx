import {cleanup, render} from '@testing-library/react';
import {useState} from 'react';
import {Pressable, Text} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {cdp, page} from 'vitest/browser';

afterEach(cleanup);

test('the ripple under a finger doesn’t block the press and is removed afterwards', async () => {
  const pressed = vi.fn();
  render(
    <Pressable accessibilityRole="button" android_ripple={{color: 'red'}} onPress={pressed}>
      <Text>Vote</Text>
    </Pressable>,
  );
  const button = page.getByRole('button', {name: 'Vote'});
  const parts = button.element().childElementCount;
  const seen = new Promise(resolve =>
    new MutationObserver(resolve).observe(button.element(), {childList: true}),
  );
  await button.click();
  await seen;
  expect(pressed).toHaveBeenCalledOnce();
  await vi.waitFor(() => expect(button.element().childElementCount).toBe(parts));
});

/** Touches an element with real fingers. Only then does the browser click what is there when the finger is lifted. */
async function holdFingers(element: Element, forMs: number, count = 1) {
  const frame = window.frameElement!.getBoundingClientRect();
  const {left, top} = element.getBoundingClientRect();
  const fingers = [5, 45].map((right, id) => ({x: frame.left + left + right, y: frame.top + top + 5, id}));
  // All fingers touch at once: on a busy computer, a second one could come after the long press of the first.
  await cdp().send('Input.dispatchTouchEvent', {type: 'touchStart', touchPoints: fingers.slice(0, count)});
  await new Promise(resolve => setTimeout(resolve, forMs));
  await cdp().send('Input.dispatchTouchEvent', {type: 'touchEnd', touchPoints: []});
}

test('lifting the finger after a long press doesn’t press what has opened under it', async () => {
  const pressed = vi.fn();
  function Message() {
    const [isOpen, setIsOpen] = useState(false);
    return (
      <>
        <Pressable accessibilityLabel="Message" delayLongPress={100} onLongPress={() => setIsOpen(true)}>
          <Text>Hold me</Text>
        </Pressable>
        {isOpen && (
          <Pressable accessibilityRole="button" onPress={pressed} style={{position: 'absolute', inset: 0}}>
            <Text>Delete</Text>
          </Pressable>
        )}
      </>
    );
  }
  render(<Message />);
  await holdFingers(page.getByText('Hold me').element(), 400);
  const button = page.getByRole('button', {name: 'Delete'});
  await expect.element(button).toBeVisible();
  expect(pressed).not.toHaveBeenCalled();
  await new Promise(resolve => setTimeout(resolve, 350));
  await button.click();
  expect(pressed).toHaveBeenCalledOnce();
});

test('two fingers that rest on the page before they enlarge it are no long press', async () => {
  const held = vi.fn();
  render(
    <Pressable delayLongPress={100} onLongPress={held}>
      <Text>Hold me</Text>
    </Pressable>,
  );
  const message = page.getByText('Hold me').element();
  await holdFingers(message, 400, 2);
  expect(held).not.toHaveBeenCalled();
  await holdFingers(message, 400);
  expect(held).toHaveBeenCalledOnce();
});
