import {act, cleanup, fireEvent, render} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {useScreenOn} from './useScreenOn';

const Pass = ({isShown}: {isShown: boolean}) => {
  useScreenOn(isShown);
  return null;
};

test('the screen stays on while the pass is shown, also after the member has left the app and returned', async () => {
  const release = vi.fn(async () => {});
  const request = vi.spyOn(navigator.wakeLock, 'request').mockResolvedValue({release} as never);
  const page = vi.spyOn(document, 'visibilityState', 'get');
  const goTo = (state: DocumentVisibilityState) => {
    page.mockReturnValue(state);
    document.dispatchEvent(new Event('visibilitychange'));
  };
  const {rerender} = render(<Pass isShown />);
  expect(request).toHaveBeenCalledTimes(1);
  goTo('hidden');
  expect(request).toHaveBeenCalledTimes(1);
  goTo('visible');
  await expect.poll(() => request.mock.settledResults.length).toBe(2);
  rerender(<Pass isShown={false} />);
  await expect.poll(() => release.mock.calls.length).toBe(1);
  goTo('visible');
  expect(request).toHaveBeenCalledTimes(2);
  cleanup();
});

test('the screen of a phone that has been put down may go dark, until somebody touches it', async () => {
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  const release = vi.fn(async () => {});
  const request = vi.spyOn(navigator.wakeLock, 'request').mockResolvedValue({release} as never);
  render(<Pass isShown />);
  await act(() => vi.advanceTimersByTimeAsync(240_000));
  await act(async () => void fireEvent.pointerDown(document.body));
  await act(() => vi.advanceTimersByTimeAsync(240_000));
  expect(release).not.toHaveBeenCalled();
  await act(() => vi.advanceTimersByTimeAsync(60_000));
  expect(release).toHaveBeenCalledTimes(1);
  await act(async () => void fireEvent.pointerDown(document.body));
  expect(request).toHaveBeenCalledTimes(2);
  cleanup();
});
