import {act, renderHook} from '@testing-library/react';
import {expect, test} from 'vitest';
import {useRemote} from './useRemote';

/** Renders `useRemote` with requests that are answered when the test says so, each by its number. */
function renderRemote() {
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

test('each response shows although the next request is under way, and an older one never replaces a newer one', async () => {
  const {page, ask, answer} = renderRemote();
  await ask();
  await ask();
  await ask();
  await answer(0, 'first');
  expect(page()).toMatchObject({data: 'first', loading: false});
  await answer(2, 'third');
  await answer(1, 'second');
  expect(page().data).toBe('third');
});

test('a failed request is ignored if a newer one has already succeeded', async () => {
  const {page, ask, answer} = renderRemote();
  await act(async () => void page().reload());
  await ask();
  await answer(1, 'newer');
  await answer(0, new Error('too late'));
  expect(page()).toMatchObject({data: 'newer', error: null, loading: false});
});

test('the error stays while the page tries again', async () => {
  const {page, answer} = renderRemote();
  await act(async () => void page().reload());
  await answer(0, new Error('offline'));
  await act(async () => void page().reload());
  expect(page()).toMatchObject({error: new Error('offline'), loading: true});
  await answer(1, 'there');
  expect(page()).toMatchObject({data: 'there', error: null, loading: false});
});

test('a response to an earlier request doesn’t undo what the member has just done', async () => {
  const {page, ask, answer} = renderRemote();
  await ask();
  await answer(0, 'to do');
  await ask();
  act(() => page().update(shown => `${shown}, done`));
  await answer(1, 'to do');
  expect(page().data).toBe('to do, done');
});
