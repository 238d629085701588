import {act, render, screen} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {expect, test, vi} from 'vitest';
import {createLiveStore} from '../liveStore';
import {CheckPanel} from './CheckPanel';
import type {PhoneCheck} from './PhoneCheck';

test('if the face engine stops loading for 20 seconds, the member may let the server check', async () => {
  vi.useFakeTimers();
  const check = {state: createLiveStore({phase: 'preparing'})} as unknown as PhoneCheck;
  const onServerCheck = vi.fn();
  render(<CheckPanel check={check} onServerCheck={onServerCheck} />);
  await act(() => vi.advanceTimersByTimeAsync(19_000));
  expect(screen.queryByRole('button')).toBeNull();
  await act(() => vi.advanceTimersByTimeAsync(1000));
  screen.getByRole('button', {name: 'Let Quillmere check the moves'}).click();
  expect(onServerCheck).toHaveBeenCalledOnce();
});

test('a screen reader says the words that the member is to say', () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const words = {words: ['asubuhi', 'mlima', 'jua'], heard: [], mode: 'manual', canFinish: false};
  const check = {state: createLiveStore({phase: 'voice', words})} as unknown as PhoneCheck;
  render(<CheckPanel check={check} onServerCheck={vi.fn()} />);
  expect(say).toHaveBeenCalledWith('asubuhi, mlima, jua');
});
