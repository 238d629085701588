import {NativeModules} from 'react-native';
import {afterEach, expect, test} from 'vitest';
import {deviceSignalForRequest} from './deviceSignal';

const device = NativeModules.QMDeviceModule as {getDrmSignal?: () => Promise<unknown>};
afterEach(() => {
  delete device.getDrmSignal;
});

const HASH = 'AB'.repeat(32);

// The good reading must come last: once read, it is remembered for the whole file.
test.each([
  ['a phone without the module', undefined, undefined],
  ['a module that fails', () => Promise.reject(new Error('no')), {drmHash: null, drmLevel: 'unknown'}],
  [
    'a digest that is cut short',
    async () => ({hash: HASH.slice(1), level: 'L3'}),
    {drmHash: null, drmLevel: 'L3'},
  ],
  ['an unknown level', async () => ({hash: '', level: 'L4'}), {drmHash: null, drmLevel: 'unknown'}],
  [
    'a good reading',
    async () => ({hash: ` ${HASH} `, level: ' l1 '}),
    {drmHash: HASH.toLowerCase(), drmLevel: 'L1'},
  ],
])('requests carry only valid parts of the device signal: %s', async (_, getDrmSignal, signal) => {
  if (getDrmSignal) device.getDrmSignal = getDrmSignal;
  expect(await deviceSignalForRequest()).toEqual(signal);
});
