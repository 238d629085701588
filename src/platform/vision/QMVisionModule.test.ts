import {afterEach, expect, test, vi} from 'vitest';
import {writeCacheFile} from '../Files';
import {QMVisionModule} from './QMVisionModule';

afterEach(() => {
  vi.unstubAllGlobals();
});

test('after the engine that reads print has failed to load, photos don’t request it again for an hour', async () => {
  const tasks: string[] = [];
  vi.stubGlobal(
    'Worker',
    class extends EventTarget {
      postMessage({task}: {task: string}, [port]: [MessagePort]) {
        tasks.push(task);
        port.postMessage(task === 'readPrint' ? {problem: 'The line broke.'} : {answer: []});
      }
    },
  );
  const {pathname: photo} = new URL(await writeCacheFile(new Blob(['form']), 'jpg'));
  const read = () => expect(QMVisionModule.recognizeText(photo, 1600)).rejects.toThrow();
  await read();
  await read();
  expect(tasks).toEqual(['readLines', 'readPrint', 'readLines']);
  vi.spyOn(performance, 'now').mockReturnValue(performance.now() + 3_600_000);
  await read();
  expect(tasks.slice(3)).toEqual(['readLines', 'readPrint']);
});
