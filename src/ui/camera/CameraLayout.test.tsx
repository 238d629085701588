import {cleanup, render, screen} from '@testing-library/react';
import {View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {page} from 'vitest/browser';
import {CameraLayout} from './CameraLayout';

afterEach(cleanup);

test.each([
  ['in portrait', 360, 640],
  ['in landscape', 740, 290],
])('a phone %s shows what its camera sees', async (_, width, height) => {
  await page.viewport(width, height);
  render(
    <SafeAreaProvider style={{height}}>
      <CameraLayout title="Photo" bottom={<View />}>
        <View testID="picture" style={{flex: 1}} />
      </CameraLayout>
    </SafeAreaProvider>,
  );
  await expect.poll(() => screen.getByTestId('picture').offsetHeight).toBeGreaterThan(200);
});
