import {expect, test, vi} from 'vitest';
import {createWorkerClient} from './workerCalls';

const answering = `
  import {answerCalls} from '${new URL('./workerCalls.ts', import.meta.url)}';
  answerCalls({read: () => new Promise(resolve => setTimeout(resolve, 50, 'read'))});
`;

function newClient() {
  const workers: Worker[] = [];
  const call = createWorkerClient<{read: () => Promise<string>}>(() => {
    const script = new Blob([answering], {type: 'text/javascript'});
    const worker = new Worker(URL.createObjectURL(script), {type: 'module'});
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

test('a call is answered although an iPhone ends Safari’s network process meanwhile, which breaks all message channels', async () => {
  const ports: MessagePort[] = [];
  vi.stubGlobal(
    'MessageChannel',
    class extends MessageChannel {
      constructor() {
        super();
        ports.push(this.port1, this.port2);
      }
    },
  );
  const answer = newClient().call('read');
  for (const port of ports) port.close();
  expect(await answer).toBe('read');
});
