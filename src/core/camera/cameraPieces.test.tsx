import {act, cleanup, render, renderHook, screen} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {InkNote} from './InkNote';
import {useLiveCheckWatch} from './useLiveCheckWatch';

afterEach(cleanup);

test('the live check counts as down after eight unanswered checks in a row, and one answer resets the count', () => {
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

test('only a warning interrupts a screen reader', () => {
  render(
    <>
      <InkNote>Capture failed</InkNote>
      <InkNote tone="mint">The server reads it</InkNote>
    </>,
  );
  expect(screen.getAllByRole('alert').map(note => note.textContent)).toEqual(['Capture failed']);
});
