import {act, cleanup, render, renderHook, screen} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {CameraNotice} from '../../core/camera/CameraNotice';
import {useLangStore} from '../../i18n';
import {IDENTITY_STEPS} from '../identitySteps';
import {InkNote} from './InkNote';
import {identityStep, stepTitle} from './identityStep';
import {useLiveCheckWatch} from './useLiveCheckWatch';

afterEach(cleanup);

test('eight unanswered checks in a row count as down, and one answer starts the count again', () => {
  const {result} = renderHook(() => useLiveCheckWatch());
  const fail = (times: number) => act(() => Array.from({length: times}, () => result.current.report(false)));
  fail(7);
  expect(result.current.down).toBe(false);
  fail(1);
  expect(result.current.down).toBe(true);
  act(() => result.current.report(true));
  expect(result.current.down).toBe(false);
  fail(7);
  expect(result.current.down).toBe(false);
});

test('only a warning interrupts who listens to the screen', () => {
  render(
    <>
      <InkNote>Capture failed</InkNote>
      <InkNote tone="mint">The server reads it</InkNote>
    </>,
  );
  expect(screen.getAllByRole('alert').map(note => note.textContent)).toEqual(['Capture failed']);
});

test('a notice offers only what something happens for', () => {
  render(
    <SafeAreaProvider>
      <CameraNotice
        title="Allow the camera"
        body="To read your card."
        step={identityStep(2)}
        screenTitle="Your ID card"
        onBack={() => {}}
        actionLabel="Allow camera"
      />
    </SafeAreaProvider>,
  );
  screen.getByText('Step 2 of 6');
  expect(screen.queryByText('Allow camera')).toBeNull();
});

test('steps are named in the member’s language, and an unknown one by itself', () => {
  const t = (key: string) => `${useLangStore.getState().lang} ${key}`;
  const liveness = IDENTITY_STEPS.find(({key}) => key === 'liveness')!;
  expect(stepTitle(t, liveness)).toBe('en kyc.step.liveness.title');
  expect(stepTitle(t, {key: 'palm', title: 'Palm print', description: ''})).toBe('Palm print');
});
