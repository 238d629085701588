import {act, renderHook} from '@testing-library/react';
import {expect, test} from 'vitest';
import {ApiError} from '../api/ApiError';
import {useActionFailure} from './useActionFailure';

test('the message about a lost response stays until the page shows that the server has acted', () => {
  const {result, rerender} = renderHook(useActionFailure, {initialProps: {going: 1}});
  act(() => result.current.setFailure(new ApiError('No answer came.', 0)));
  rerender({going: 1});
  expect(result.current.failure).toMatchObject({message: 'No answer came.'});
  rerender({going: 2});
  expect(result.current.failure).toBeNull();
});

test('a page that can’t be read for a while keeps the message and the form’s key', async () => {
  const initialProps: {shown?: string} = {shown: 'read'};
  const {result, rerender} = renderHook(({shown}) => useActionFailure(shown), {initialProps});
  const keys: string[] = [];
  const send = () =>
    result.current.idempotencyKey
      .send('wish', async key => {
        keys.push(key);
        throw new ApiError('No answer came.', 0);
      })
      .catch(result.current.setFailure);
  await act(send);
  rerender({});
  expect(result.current.failure).not.toBeNull();
  await act(send);
  expect(new Set(keys).size).toBe(1);
  rerender({shown: 'read'});
  expect(result.current.failure).not.toBeNull();
});
