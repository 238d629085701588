import {afterEach, expect, test} from 'vitest';
import {
  copyFile,
  deleteFile,
  deleteFolder,
  fileExists,
  listFolder,
  readFile,
  sweepCache,
  writeCacheFile,
  writeFile,
} from './Files';

afterEach(() => deleteFolder('test'));

test('a file is found under its address, whatever its name', async () => {
  const address = await writeFile('test/forms/Form 34A #2 – 100%.jpg', new Blob(['first']));
  expect(address).toMatch(/^file:\/\/\/test\/forms\/[\w%.-]+$/);
  await writeFile('test/forms/Form 34A #2 – 100%.jpg', new Blob(['again']));
  expect(await (await readFile(address)).text()).toBe('again');
});

test('a copy stays when the first file goes', async () => {
  const photo = await writeCacheFile(new Blob(['photo']), 'jpg');
  const copy = await copyFile(photo, 'test/job/0-photo.jpg');
  await deleteFile(photo);
  await deleteFile(photo);
  expect(await Promise.all([photo, copy].map(fileExists))).toEqual([false, true]);
  expect(await listFolder('test/job')).toEqual(['0-photo.jpg']);
  await deleteFolder('test/job');
  expect(await fileExists(copy)).toBe(false);
  expect(await listFolder('test/job')).toEqual([]);
});

test('a start deletes what an earlier run has left in the cache, and nothing of its own', async () => {
  const photo = await writeCacheFile(new Blob(['photo']), 'jpg');
  await sweepCache();
  expect(await fileExists(photo)).toBe(true);
  await sweepCache(Date.now() + 60_000);
  expect(await fileExists(photo)).toBe(false);
});

test('nothing but the app’s own files can be reached', async () => {
  await expect(readFile('https://example.org/a.jpg')).rejects.toThrow('not the address of a file');
  await expect(writeFile('test/../../a.jpg', 'x')).rejects.toThrow();
});

test('a write that fails leaves the file as it was', async () => {
  const address = await writeFile('test/list.txt', 'whole');
  const broken = new Blob([await readFile(address)]);
  await writeFile('test/list.txt', 'newer');
  await expect(writeFile('test/list.txt', broken)).rejects.toThrow();
  await expect(writeFile('test/other.txt', broken)).rejects.toThrow();
  expect(await (await readFile(address)).text()).toBe('newer');
  expect(await listFolder('test')).toEqual(['list.txt']);
});
