import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {switchToOfficer} from '../../core/session/officersTablet';
import {useAuthStore} from '../../core/session/session';
import {fileExists, listFolder, writeFile} from '../../platform/Files';
import {QMVisionModule} from '../../platform/vision/QMVisionModule';
import {beginMemberCheck, useKYCStore} from '../kycStore';
import {deleteLeftoverPhotos} from './deleteLeftoverPhotos';
import {dropAllPhotos, dropPhoto, dropPhotosOf, keepPhoto, preparedPhoto} from './identityPhotos';

afterEach(() => {
  useKYCStore.getState().reset();
});

const jpeg = () => new Blob(['a photo'], {type: 'image/jpeg'});
const takePhoto = () => writeFile(`cache/${crypto.randomUUID()}.jpg`, jpeg());
/** Writes a photo as an earlier run of the app would have left it for a check. */
const writeLeftover = (photoFolder: string, name: string) =>
  writeFile(`identity/${photoFolder}/${name}.jpg`, jpeg());

test('when the app starts, it deletes the photos of an abandoned registration and those that the server has', async () => {
  await practice().signInAs('amina');
  const abandoned = await writeLeftover('registration-1', 'front');
  const [sent, unsent] = [
    await writeLeftover('session-1', 'front'),
    await writeLeftover('session-1', 'selfie'),
  ];
  useKYCStore.getState().setSessionId('session-1');
  useKYCStore.setState({frontImageUri: sent, selfieUri: unsent, unsent: {selfie: {file: unsent}}});
  const justTaken = await keepPhoto('registration-2', await takePhoto());
  await deleteLeftoverPhotos();
  expect(await fileExists(abandoned)).toBe(false);
  expect(await fileExists(sent)).toBe(false);
  expect(await fileExists(unsent)).toBe(true);
  expect(await fileExists(justTaken)).toBe(true);
});

test('a photo and its smaller copy are deleted together', async () => {
  vi.spyOn(QMVisionModule, 'resizeJpeg').mockImplementation(async () => ({uri: await takePhoto(), bytes: 7}));
  const photo = await keepPhoto('session-2', await takePhoto());
  const {uri} = await preparedPhoto(photo);
  expect(await fileExists(uri)).toBe(true);
  expect(uri).not.toBe(photo);
  dropPhoto(photo);
  await expect.poll(() => listFolder('identity/session-2')).toEqual([]);
});

test('clearing a check, or beginning another, deletes its photos from the phone', async () => {
  await practice().signInAs('amina');
  const {setSessionId, reset} = useKYCStore.getState();
  setSessionId('yesterday');
  await keepPhoto('yesterday', await takePhoto());
  setSessionId('today');
  await expect.poll(() => listFolder('identity/yesterday')).toEqual([]);
  await keepPhoto('today', await takePhoto());
  reset();
  await expect.poll(() => listFolder('identity/today')).toEqual([]);
});

test("the photos of a check on a station's tablet are deleted when it ends", async () => {
  await practice().signInAs('amina');
  useKYCStore.getState().setSessionId('own');
  const own = await keepPhoto('own', await takePhoto());
  beginMemberCheck('first');
  await keepPhoto('first', await takePhoto());
  beginMemberCheck('second');
  await expect.poll(() => listFolder('identity/first')).toEqual([]);
  await keepPhoto('second', await takePhoto());
  switchToOfficer();
  await expect.poll(() => listFolder('identity/second')).toEqual([]);
  expect(await fileExists(own)).toBe(true);
});

test('a photo that is taken while the member signs out is not kept', async () => {
  await practice().signInAs('amina');
  const keeping = keepPhoto('session-1', await takePhoto());
  const isRefused = expect(keeping).rejects.toThrow('signed out');
  useAuthStore.getState().logout();
  await dropAllPhotos();
  await isRefused;
  expect(await listFolder('identity/session-1')).toEqual([]);
});

test('a sign-out deletes all photos, even while those of one check are being deleted', async () => {
  await practice().signInAs('amina');
  for (const check of ['one', 'other'])
    await Promise.all([1, 2, 3].map(async () => keepPhoto(check, await takePhoto())));
  await Promise.all([dropPhotosOf('one'), dropAllPhotos()]);
  expect(await listFolder('identity')).toEqual([]);
});
