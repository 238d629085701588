import {expect, test} from 'vitest';
import {NativeModules} from './NativeModules';
import {QMAppKeyModule} from './QMAppKeyModule';
import {QMVisionModule} from './vision/QMVisionModule';

test.each(Object.entries({QMAppKeyModule, QMVisionModule}))(
  '%s has all its operations before it is fetched',
  (name, module) => {
    const there = NativeModules[name as 'QMAppKeyModule' | 'QMVisionModule'];
    expect(Object.keys(there).sort()).toEqual(Object.keys(module).sort());
  },
);
