import {cleanup, render} from '@testing-library/react';
import {Pressable, Text} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {page} from 'vitest/browser';

afterEach(cleanup);

test('a wave runs under the finger, leaves nothing behind and takes no press away', async () => {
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
