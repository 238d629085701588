import {cleanup, render} from '@testing-library/react';
import {View} from 'react-native';
import {afterEach, expect, test} from 'vitest';
import {cameraShowing} from '../../practice/specimens/cardCamera';
import {pictureOfQrCode} from '../../practice/specimens/pictureOfQrCode';
import {replaceCamera} from '../../practice/specimens/replaceCamera';
import {Camera} from '../platform/camera';

let restoreCamera = () => {};
afterEach(() => {
  cleanup();
  restoreCamera();
});

test.each([
  ['a station’s code', 'QMSTATION:ABCD2345'],
  ['a pass with a long token', `qm-pass:${'aB3_'.repeat(40)}`],
])('the app’s own scanner reads %s, also from a black page', async (_, value) => {
  const page = await pictureOfQrCode(value);
  restoreCamera = replaceCamera(() => cameraShowing(page));
  const codes = await new Promise<string[]>(onCodes => {
    render(
      <View style={{width: 400, height: 300}}>
        <Camera side="back" onCodes={onCodes} />
      </View>,
    );
  });
  expect(codes).toEqual([value]);
});
