import {act, renderHook} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {cacheAnswer, cachedAnswer} from './cachedAnswers';
import {type Draft, useDraft} from './useDraft';

const EMPTY = {text: ''};

test.each<[string, (draft: Draft<typeof EMPTY>) => void, string]>([
  ['is shown', () => {}, 'kept'],
  ['doesn’t replace what the member has entered meanwhile', draft => draft.change({text: 'new'}), 'new'],
  [
    'isn’t shown if the member has sent another one meanwhile',
    draft => {
      draft.change({text: 'new'});
      draft.clear();
    },
    '',
  ],
])('a saved form that the phone is slow to read %s', async (_, meanwhile, text) => {
  await practice().signInAs('amina');
  await cacheAnswer('form', {text: 'kept'});
  const read = Promise.withResolvers<void>();
  const {getItem} = AsyncStorage;
  const reading = vi.spyOn(AsyncStorage, 'getItem').mockImplementation(async key => {
    const found = await getItem(key);
    await read.promise;
    return found;
  });
  const {result} = renderHook(() => useDraft('form', EMPTY));
  await vi.waitFor(() => expect(reading).toHaveBeenCalled());
  await new Promise(resolve => setTimeout(resolve, 100));
  act(() => meanwhile(result.current.openDraft()));
  await act(async () => {
    read.resolve();
    await new Promise(resolve => setTimeout(resolve, 100));
  });
  expect(result.current.value.text).toBe(text);
  reading.mockRestore();
});

test('a late change by one member doesn’t land in the next member’s form', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const {result} = renderHook(() => useDraft('form', EMPTY));
  const hers = result.current.openDraft();
  await signInAs('brian');
  act(() => result.current.openDraft().change({text: 'Brian’s'}));
  act(() => hers.change({text: 'Amina’s'}));
  expect(result.current.value.text).toBe('Brian’s');
});

test('a form saved for one member isn’t read for the next', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  await cacheAnswer('form', {text: 'Amina’s'});
  await signInAs('brian');
  expect(await cachedAnswer('form')).toBeNull();
});
