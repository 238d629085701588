import {afterEach, expect, test, vi} from 'vitest';
import {
  copyFile,
  deleteFile,
  deleteFolder,
  deleteStoredCache,
  fileExists,
  isStoredOnPhone,
  listFolder,
  readFile,
  writeCacheFile,
  writeFile,
} from './Files';

afterEach(() => {
  return deleteFolder('test');
});

test('a file is found under its address, whatever its name', async () => {
  const address = await writeFile('test/forms/Form 34A #2 – 100%.jpg', new Blob(['first']));
  expect(address).toMatch(/^file:\/\/\/test\/forms\/[\w%.-]+$/);
  await writeFile('test/forms/Form 34A #2 – 100%.jpg', new Blob(['again']));
  expect(await (await readFile(address)).text()).toBe('again');
});

test('a copy stays when the original is deleted', async () => {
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

test('a cached photo is only in memory, and deleteStoredCache deletes those that earlier versions stored', async () => {
  const stored = await writeFile('cache/1-left.jpg', new Blob(['photo']));
  const photo = await writeCacheFile(new Blob(['photo'], {type: 'image/jpeg'}), 'jpg');
  await deleteStoredCache();
  expect([await fileExists(stored), await fileExists(photo)]).toEqual([false, true]);
  expect(await readFile(photo)).toMatchObject({size: 5, type: 'image/jpeg'});
  expect(isStoredOnPhone(photo)).toBe(false);
});

test('a file that a full phone has no room for is in memory until it is deleted', async () => {
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  const photo = await writeCacheFile(new Blob(['photo']), 'jpg');
  const copy = await copyFile(photo, 'test/job/0-photo.jpg');
  expect(isStoredOnPhone(copy)).toBe(false);
  expect(await (await readFile(copy)).text()).toBe('photo');
  expect(await listFolder('test/job')).toEqual(['0-photo.jpg']);
  full.mockRestore();
  expect(isStoredOnPhone(await copyFile(copy, 'test/job/0-photo.jpg'))).toBe(true);
  await copyFile(photo, 'test/job/1-other.jpg');
  await deleteFolder('test/job');
  expect(await fileExists(copy)).toBe(false);
});

test('a file whose content the browser has lost no longer exists', async () => {
  const address = await writeFile('test/photo.jpg', 'photo');
  vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementationOnce(() => {
    throw new DOMException('Data lost due to missing file.', 'NotReadableError');
  });
  await expect(readFile(address)).rejects.toThrow('There is no such file.');
  expect(await fileExists(address)).toBe(false);
});

test('a file that Chrome can’t read no longer exists if that is still so after a minute', async () => {
  vi.useFakeTimers({toFake: ['performance']});
  const address = await writeFile('test/cut.jpg', 'photo');
  const reading = vi.spyOn(IDBObjectStore.prototype, 'get').mockImplementation(() => {
    throw new DOMException('Failed to read large IndexedDB value', 'UnknownError');
  });
  await expect(readFile(address)).rejects.toThrow('Failed to read');
  expect(await fileExists(address)).toBe(true);
  vi.advanceTimersByTime(60_000);
  await expect(readFile(address)).rejects.toThrow('There is no such file.');
  expect(await fileExists(address)).toBe(false);
  reading.mockRestore();
});

test('only the app’s own files can be read', async () => {
  await expect(readFile('https://example.org/a.jpg')).rejects.toThrow('not the address of a file');
});

test('a write that fails leaves the file as it was', async () => {
  const address = await writeFile('test/list.txt', 'whole');
  const broken = await changedAfterPicking();
  await expect(writeFile('test/list.txt', broken)).rejects.toThrow();
  await expect(writeFile('test/other.txt', broken)).rejects.toThrow();
  expect(await (await readFile(address)).text()).toBe('whole');
  expect(await listFolder('test')).toEqual(['list.txt']);
});

test('files that earlier versions kept in the private file system are found until they are deleted', async () => {
  await writeOlder(['test', 'job'], '0-form 34A.jpg', 'taken before the update');
  const address = 'file:///test/job/0-form%2034A.jpg';
  expect(await fileExists(address)).toBe(true);
  expect(await (await readFile(address)).text()).toBe('taken before the update');
  await writeFile('test/job/1-new.jpg', 'taken after it');
  expect(await listFolder('test')).toEqual(['job']);
  expect((await listFolder('test/job')).sort()).toEqual(['0-form 34A.jpg', '1-new.jpg']);
  await deleteFolder('test/job');
  expect(await fileExists(address)).toBe(false);
  expect(await listFolder('test')).toEqual([]);
});

test.each(['SecurityError', 'UnknownError'])(
  'files are kept even if the browser opens no private file system (%s)',
  async name => {
    vi.spyOn(navigator.storage, 'getDirectory').mockRejectedValue(new DOMException('Private', name));
    const address = await writeFile('test/photo.jpg', new Blob(['photo'], {type: 'image/jpeg'}));
    expect(await readFile(address)).toMatchObject({size: 5, type: 'image/jpeg', name: 'photo.jpg'});
    await deleteFile(address);
    await expect(readFile(address)).rejects.toThrow();
    expect(await listFolder('test')).toEqual([]);
  },
);

async function writeOlder(folders: string[], name: string, content: string) {
  let folder = await navigator.storage.getDirectory();
  for (const next of folders) folder = await folder.getDirectoryHandle(next, {create: true});
  const file = await folder.getFileHandle(name, {create: true});
  const writing = await file.createWritable();
  await writing.write(content);
  await writing.close();
  return file;
}

/** Returns a file that can't be read, because it was changed after it had been picked. */
async function changedAfterPicking() {
  const picked = await (await writeOlder([], 'picked.txt', 'as it was picked')).getFile();
  await writeOlder([], 'picked.txt', 'changed');
  return picked;
}
