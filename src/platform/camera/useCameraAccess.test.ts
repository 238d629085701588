import {act, renderHook, waitFor} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {noteRefusal} from './cameraAccess';
import {useCameraAccess} from './useCameraAccess';

test('a member who allowed the camera only once is asked again automatically, but not after a refusal', async () => {
  vi.spyOn(navigator.mediaDevices, 'enumerateDevices').mockResolvedValue([{kind: 'videoinput'}] as never);
  const permission = Object.assign(new EventTarget(), {state: 'granted'});
  vi.spyOn(navigator.permissions, 'query').mockResolvedValue(permission as never);
  const ask = vi.spyOn(navigator.mediaDevices, 'getUserMedia').mockResolvedValue(new MediaStream());
  const {result} = renderHook(() => useCameraAccess('back'));
  await waitFor(() => expect(result.current.access).toBe('allowed'));
  permission.state = 'prompt';
  act(() => void permission.dispatchEvent(new Event('change')));
  await waitFor(() => expect(ask).toHaveBeenCalledOnce());
  await waitFor(() => expect(result.current.access).toBe('allowed'));
  act(noteRefusal);
  await waitFor(() => expect(result.current.access).toBe('askable'));
  expect(ask).toHaveBeenCalledOnce();
});
