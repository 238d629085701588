import {expect, onTestFinished, test, vi} from 'vitest';
import {assertActiveWindow, claimWindow, WINDOW_LOCK} from '../../platform/OneWindow';
import {abortWhenStalled, fetchWhole, TimedOut, uploadWhole} from './fetchWhole';

test('an upload is aborted when it makes no progress, not when it is slow', async () => {
  vi.useFakeTimers();
  let reportProgress = () => {};
  const outcome = abortWhenStalled(90_000, (signal, onProgress) => {
    reportProgress = onProgress;
    return new Promise((_, reject) => signal.addEventListener('abort', () => reject(signal.reason)));
  }).catch(error => error);
  const ended = vi.fn();
  void outcome.then(ended);

  for (let minute = 0; minute < 10; minute++) {
    await vi.advanceTimersByTimeAsync(60_000);
    reportProgress();
  }
  expect(ended).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(90_000);
  expect(await outcome).toBeInstanceOf(TimedOut);
});

test('data that the phone has buffered gets extra time to go out; an upload that never starts doesn’t', async () => {
  vi.useFakeTimers();
  vi.spyOn(XMLHttpRequest.prototype, 'status', 'get').mockReturnValue(204);
  const send = vi.spyOn(XMLHttpRequest.prototype, 'send').mockReturnValue();
  const upload = (bytes: number) => {
    const body = new FormData();
    body.append('photo', new Blob([new Uint8Array(bytes)]));
    return uploadWhole('/photo', {body}, 60_000).catch(error => error);
  };
  const stuck = upload(900_000);
  send.mockImplementation(function (this: XMLHttpRequest) {
    // Measured at 40 kbit/s, including the time for reading both sides of a card.
    this.upload.dispatchEvent(new ProgressEvent('progress'));
    setTimeout(() => this.dispatchEvent(new ProgressEvent('load')), 130_000);
  });
  const [slow, parallel] = [upload(900_000), upload(40_000)];
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await stuck).toBeInstanceOf(TimedOut);
  await vi.advanceTimersByTimeAsync(70_000);
  expect(await slow).toMatchObject({status: 204});
  expect(await parallel).toMatchObject({status: 204});
  const small = upload(40_000);
  await vi.advanceTimersByTimeAsync(80_000);
  expect(await small).toBeInstanceOf(TimedOut);

  send.mockImplementation(function (this: XMLHttpRequest) {
    for (const target of [this.upload, this]) target.dispatchEvent(new ProgressEvent('progress'));
  });
  const halfAnswered = upload(900_000);
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await halfAnswered).toBeInstanceOf(TimedOut);
});

test('an upload fails at once if Android ends Chrome’s network process', async () => {
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest) {
    this.dispatchEvent(new ProgressEvent('abort'));
  });
  await expect(uploadWhole('/photo', {body: new FormData()}, 1000)).rejects.toThrow('No answer came.');
});

test('a response that keeps arriving doesn’t time out on a weak connection', async () => {
  const parts = ['{"a":', ' "long', ' answer"}'];
  const {fetch} = globalThis;
  onTestFinished(() => {
    globalThis.fetch = fetch;
  });
  globalThis.fetch = async () =>
    new Response(
      new ReadableStream({
        async pull(body) {
          await new Promise(resolve => setTimeout(resolve, 300));
          const part = parts.shift();
          if (part) body.enqueue(new TextEncoder().encode(part));
          else body.close();
        },
      }),
    );
  expect(await (await fetchWhole('/long', {}, 700)).json()).toEqual({a: 'long answer'});
});

// This test must be the last: its window never becomes the active one again.
test('after another window has taken over, this one sends nothing more, not even a token refresh', async () => {
  await claimWindow();
  void navigator.locks.request(WINDOW_LOCK, {steal: true}, () => {});
  await vi.waitFor(() => expect(assertActiveWindow).toThrow());
  const fetch = vi.spyOn(globalThis, 'fetch');
  await expect(fetchWhole('/late', {})).rejects.toThrow();
  expect(fetch).not.toHaveBeenCalled();
});
