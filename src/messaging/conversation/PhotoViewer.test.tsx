import {cleanup, render, screen} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {PhotoViewer} from './PhotoViewer';

afterEach(cleanup);

test('a photo that doesn’t load shows an error, and can be tried again', async () => {
  render(
    <SafeAreaProvider>
      <PhotoViewer url="/lost.jpg" onClose={() => {}} />
    </SafeAreaProvider>,
  );
  const retry = await screen.findByRole('button', {name: 'Retry'});
  expect(screen.getByRole('alert').textContent).toContain("Couldn't load this");
  retry.click();
  await expect.poll(() => retry.isConnected).toBe(false);
});
