import {cleanup, render, screen, waitFor} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, onTestFinished, test, vi} from 'vitest';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import {ChatCamera} from './ChatCamera';

afterEach(() => {
  cleanup();
  vi.unstubAllGlobals();
});

test('the shutter waits until the camera is open', async () => {
  const pen = document.createElement('canvas').getContext('2d')!;
  const redraw = setInterval(() => pen.fillRect(0, 0, 9, 9), 50);
  onTestFinished(() => clearInterval(redraw));
  const opened = Promise.withResolvers<MediaStream>();
  onTestFinished(replaceCamera(() => opened.promise));
  render(
    <SafeAreaProvider>
      <ChatCamera visible onClose={() => {}} onDone={() => {}} />
    </SafeAreaProvider>,
  );
  const shutter = await screen.findByRole('button', {name: 'Take photo'});
  expect(shutter.getAttribute('aria-disabled')).toBe('true');
  opened.resolve(pen.canvas.captureStream());
  await waitFor(() => expect(shutter.getAttribute('aria-disabled')).toBeNull());
});
