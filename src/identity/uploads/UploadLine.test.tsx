import {act, cleanup, render, screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {useAuthStore} from '../../core/session/session';
import {UploadLine} from './UploadLine';
import {uploadQueue} from './uploadQueue';

const never = () => new Promise(() => {});
const arrives = () => Promise.resolve();
const fails = () => Promise.reject(new Error('No connection'));

afterEach(() => {
  cleanup();
  useAuthStore.getState().logout();
});

const add = (label: string, key: string, run: () => Promise<unknown>) =>
  act(async () => uploadQueue.enqueue(key, label, run, 1));

test('the line shows only the uploads of its own session', async () => {
  const {container} = render(<UploadLine sessionId="s1" />);
  await add('Your selfie with your ID', 'selfie:s2', fails);
  expect(container.textContent).toBe('');
  await add('The front of your ID card', 'doc-front:s1', arrives);
  expect(container.textContent).toBe('Sent to Quillmere');
  await add('The back of your ID card', 'doc-back:s1', never);
  expect(container.textContent).toBe('Sending in the background · 1 of 2 sent');
});

test('a tap sends failed uploads again', async () => {
  render(<UploadLine sessionId="s1" onInk={false} />);
  const back = vi.fn(fails);
  await add('The front of your ID card', 'doc-front:s1', arrives);
  await add('The back of your ID card', 'doc-back:s1', back);
  screen.getByRole('button', {name: 'Not sent yet: the back of your ID card. Tap to try again.'});
  await add('ID card step record', 'doc-step:s1', fails);
  const line = screen.getByRole('button', {
    name: 'Not sent yet: the back of your ID card and ID card step record. Tap to try again.',
  });
  await act(async () => line.click());
  expect(back).toHaveBeenCalledTimes(2);
});
