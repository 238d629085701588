import {expect, test} from 'vitest';
import {QMVisionModule} from '../vision/QMVisionModule';
import {NativeModules} from './NativeModules';
import {QMAppKeyModule} from './QMAppKeyModule';
import {QMBiometricModule} from './QMBiometricModule';
import {QMChipModule} from './QMChipModule';

const modules = {QMAppKeyModule, QMBiometricModule, QMChipModule, QMVisionModule};

test.each(Object.entries(modules))('%s has all its operations before its code is loaded', (name, module) => {
  const lazyModule = NativeModules[name as keyof typeof modules];
  expect(Object.keys(lazyModule).sort()).toEqual(Object.keys(module).sort());
});
