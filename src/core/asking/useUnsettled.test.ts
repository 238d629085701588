import {act, renderHook} from '@testing-library/react';
import {expect, test} from 'vitest';
import {ApiError} from '../api/ApiError';
import {useUnsettled} from './useUnsettled';

test('a lost answer is told until the page shows that the server has acted', () => {
  const {result, rerender} = renderHook(useUnsettled, {initialProps: {going: 1}});
  act(() => result.current.setFailure(new ApiError('No answer came.', 0)));
  rerender({going: 1});
  expect(result.current.failure).toMatchObject({message: 'No answer came.'});
  rerender({going: 2});
  expect(result.current.failure).toBeNull();
});
