import {beforeEach, expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {formatSize, isOutstanding, parseReleaseNotes, readUpdateInfo} from './updateInfo';
import {selectMandatoryUpdate, selectOutstandingUpdate, useUpdateStore} from './useUpdateStore';

const running = 1000;
const offered = {updateAvailable: true, latestVersionCode: 1200};

test.each([
  ['an optional one', offered, null, true],
  ['one that was dismissed', offered, 1200, false],
  ['a newer one than was dismissed', offered, 1100, true],
  ['a required one that was dismissed', {...offered, updateRequired: true}, 1200, true],
  ['the running build itself', {...offered, latestVersionCode: running}, null, false],
  ['one without a version code, dismissed or not', {updateAvailable: 1}, 1200, true],
  ['none', {updateAvailable: false, latestVersionCode: 1200}, null, false],
])('isOutstanding is right for %s', (_, answer, dismissed, shown) => {
  expect(isOutstanding(readUpdateInfo(answer), dismissed, running)).toBe(shown);
});

test.each([
  [0, ''],
  [100, '1 KB'],
  [1_048_575, '1024 KB'],
  [2_621_440, '2.5 MB'],
])('%d bytes are shown as %j', (bytes, text) => expect(formatSize(bytes)).toBe(text));

test('release notes are split into tags and texts without bullets', () => {
  const notes = '- Fixed: login on older phones\r\n\nNew\n* Faster start\n•• BETTER — maps';
  expect(parseReleaseNotes(notes)).toEqual([
    {tag: 'FIXED', text: 'login on older phones'},
    {tag: null, text: 'New'},
    {tag: null, text: 'Faster start'},
    {tag: 'BETTER', text: '— maps'},
  ]);
});

beforeEach(() => useUpdateStore.setState(useUpdateStore.getInitialState(), true));

test('a dismissed update stays hidden after a restart, until the member looks for updates', async () => {
  const {world} = practice();
  const release = {versionCode: 9100, versionName: '9.1.0', minSupportedVersionCode: 0, releaseNotes: ''};
  world.release = release;
  const store = () => useUpdateStore.getState();
  await store().check();
  expect(selectOutstandingUpdate(store())).toMatchObject({latestVersionCode: 9100});
  store().dismissCurrent();
  await expect.poll(() => AsyncStorage.getItem('quillmere.updateDismissed')).toBe('9100');

  useUpdateStore.setState(useUpdateStore.getInitialState(), true);
  await store().hydrate();
  expect(store().result).toMatchObject({latestVersionCode: 9100});
  expect(selectOutstandingUpdate(store())).toBeNull();

  release.minSupportedVersionCode = 9100;
  await store().check({force: true});
  expect(selectMandatoryUpdate(store())).toMatchObject({latestVersionCode: 9100});
});
