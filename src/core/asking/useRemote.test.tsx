import {act, renderHook} from '@testing-library/react';
import {expect, test} from 'vitest';
import {useRemote} from './useRemote';

/** Answers that come when the test says so, in the order in which they were asked for. */
function asking() {
  const answers: {resolve: (value: string) => void; reject: (error: Error) => void}[] = [];
  const {result} = renderHook(() =>
    useRemote(() => new Promise<string>((resolve, reject) => answers.push({resolve, reject}))),
  );
  const answer = (which: number, value: string | Error) =>
    act(async () =>
      value instanceof Error ? answers[which]!.reject(value) : answers[which]!.resolve(value),
    );
  return {page: () => result.current, ask: () => act(async () => void result.current.refresh()), answer};
}

test('each answer shows although the next question is on its way, and an older one never replaces a newer', async () => {
  const {page, ask, answer} = asking();
  await ask();
  await ask();
  await ask();
  await answer(0, 'first');
  expect(page()).toMatchObject({data: 'first', loading: false});
  await answer(2, 'third');
  await answer(1, 'second');
  expect(page().data).toBe('third');
});

test('a load that fails after a newer one has answered is no failure', async () => {
  const {page, ask, answer} = asking();
  await act(async () => void page().reload());
  await ask();
  await answer(1, 'newer');
  await answer(0, new Error('too late'));
  expect(page()).toMatchObject({data: 'newer', error: null, loading: false});
});

test('what is being tried again has still failed', async () => {
  const {page, answer} = asking();
  await act(async () => void page().reload());
  await answer(0, new Error('no line'));
  await act(async () => void page().reload());
  expect(page()).toMatchObject({error: new Error('no line'), loading: true});
  await answer(1, 'there');
  expect(page()).toMatchObject({data: 'there', error: null, loading: false});
});

test('what the member has just done stays, whatever was asked before it', async () => {
  const {page, ask, answer} = asking();
  await ask();
  await answer(0, 'to do');
  await ask();
  act(() => page().update(shown => `${shown}, done`));
  await answer(1, 'to do');
  expect(page().data).toBe('to do, done');
});
