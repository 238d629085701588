import {expect, test, vi} from 'vitest';
import {createWorkerClient} from './workerCalls';

const answering = `onmessage = ({data, ports}) => setTimeout(() => ports[0].postMessage({answer: data.task}), 50)`;

function newClient() {
  const workers: Worker[] = [];
  const call = createWorkerClient<{read: () => Promise<string>}>(() => {
    const worker = new Worker(URL.createObjectURL(new Blob([answering])));
    vi.spyOn(worker, 'terminate');
    workers.push(worker);
    return worker;
  });
  return {workers, call};
}

test('when the app is hidden, a worker ends once it has answered, and the next call starts a new one', async () => {
  const {workers, call} = newClient();
  const answer = call('read');
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  expect(await answer).toBe('read');
  expect(workers[0]!.terminate).toHaveBeenCalled();

  hidden.mockReturnValue(false);
  expect([await call('read'), await call('read')]).toEqual(['read', 'read']);
  expect(workers).toHaveLength(2);
});

test('a worker with nothing to do ends after a while, and frees its memory', async () => {
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  const {workers, call} = newClient();
  await call('read');
  vi.advanceTimersByTime(40_000);
  const slow = call('read');
  vi.advanceTimersByTime(40_000);
  await slow;
  expect(workers[0]!.terminate).not.toHaveBeenCalled();
  vi.advanceTimersByTime(60_000);
  expect(workers[0]!.terminate).toHaveBeenCalled();
  await call('read');
  expect(workers).toHaveLength(2);
});
