import {cleanup, fireEvent, render, screen} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test, vi} from 'vitest';
import type {CameraAccess} from '../../platform/camera';
import {CameraGate} from './CameraGate';
import {CameraNotice} from './CameraNotice';

afterEach(cleanup);

const openGate = (access: CameraAccess, ask = vi.fn(async () => true)) =>
  render(
    <SafeAreaProvider>
      <CameraGate
        camera={{access, ask}}
        screenTitle="Your ID card"
        onBack={() => {}}
        missing={{title: 'No camera found', body: 'Use another phone.'}}
        refused={{title: 'Allow the camera', body: 'To read your card.', actionLabel: 'Allow camera'}}
      >
        The camera’s picture
      </CameraGate>
    </SafeAreaProvider>,
  );

test.each<[CameraAccess, string | null, boolean]>([
  ['checking', null, false],
  ['missing', 'No camera found', false],
  ['askable', 'Allow the camera', false],
  ['blocked', 'Allow the camera', false],
  ['allowed', null, true],
])('a camera that is “%s” shows the notice %s, and its picture: %s', (access, notice, hasPicture) => {
  openGate(access);
  const [, title] = screen.queryAllByRole('heading');
  expect(title?.textContent ?? null).toBe(notice);
  expect(screen.queryByText('The camera’s picture') !== null).toBe(hasPicture);
});

test('the notice has a button that asks for the camera, except on a phone without one', () => {
  const ask = vi.fn(async () => true);
  openGate('missing', ask);
  expect(screen.queryByText('Allow camera')).toBeNull();
  cleanup();
  openGate('askable', ask);
  fireEvent.click(screen.getByText('Allow camera'));
  expect(ask).toHaveBeenCalledOnce();
});

test('a notice without an action has no button', () => {
  render(
    <SafeAreaProvider>
      <CameraNotice
        title="Allow the camera"
        body="To read your card."
        step={{current: 2, total: 6}}
        screenTitle="Your ID card"
        onBack={() => {}}
        actionLabel="Allow camera"
      />
    </SafeAreaProvider>,
  );
  screen.getByText('Step 2 of 6');
  expect(screen.queryByText('Allow camera')).toBeNull();
});
