import {expect, test, vi} from 'vitest';
import {createWorkerClient} from './workerCalls';

const answering = `onmessage = ({data, ports}) => setTimeout(() => ports[0].postMessage({answer: data.task}), 50)`;

test('when the app is hidden, a worker ends once it has answered, and the next call starts a new one', async () => {
  const workers: Worker[] = [];
  const call = createWorkerClient<{read: () => Promise<string>}>(() => {
    const worker = new Worker(URL.createObjectURL(new Blob([answering])));
    vi.spyOn(worker, 'terminate');
    workers.push(worker);
    return worker;
  });
  const answer = call('read');
  const hidden = vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  document.dispatchEvent(new Event('visibilitychange'));
  expect(await answer).toBe('read');
  expect(workers[0]!.terminate).toHaveBeenCalled();

  hidden.mockReturnValue(false);
  expect([await call('read'), await call('read')]).toEqual(['read', 'read']);
  expect(workers).toHaveLength(2);
});
