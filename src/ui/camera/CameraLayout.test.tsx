import {cleanup, render, screen} from '@testing-library/react';
import {View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {page} from 'vitest/browser';
import {CameraLayout} from './CameraLayout';

afterEach(cleanup);

test.each([
  ['a phone in portrait', 360, 640, false, 200],
  ['a phone in landscape', 740, 290, false, 200],
  ['a tablet that photographs a tall form in landscape', 1280, 800, true, 700],
])('%s shows what its camera sees', async (_, width, height, tallSubject, room) => {
  await page.viewport(width, height);
  render(
    <SafeAreaProvider style={{height}}>
      <CameraLayout title="Photo" tallSubject={tallSubject} bottom={<View />}>
        <View testID="picture" style={{flex: 1}} />
      </CameraLayout>
    </SafeAreaProvider>,
  );
  await expect.poll(() => screen.getByTestId('picture').offsetHeight).toBeGreaterThan(room);
});
