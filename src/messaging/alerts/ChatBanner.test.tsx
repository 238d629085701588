import {cleanup, render, screen} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {ChatBanner} from './ChatBanner';

afterEach(cleanup);

test('a tap made just as the banner appears goes to the page behind the banner', async () => {
  render(
    <SafeAreaProvider>
      <ChatBanner title="New message" body="Esther" onOpen={() => {}} onClose={() => {}} />
    </SafeAreaProvider>,
  );
  const banner = screen.getByRole('button', {name: /^New message/});
  const {left, top} = banner.getBoundingClientRect();
  const takesPress = () => banner.contains(document.elementFromPoint(left + 5, top + 5));
  expect(takesPress()).toBe(false);
  await expect.poll(takesPress).toBe(true);
});
