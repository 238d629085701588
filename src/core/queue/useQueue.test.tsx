import {act, renderHook, waitFor} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {discardJob, type NewQueueJob, retryNow, STORAGE_KEY} from './jobQueue';
import {useEnqueue, useHasUnstoredWork, useMyJobs} from './useQueue';

const report: NewQueueJob = {
  kind: 'report',
  method: 'POST',
  path: '/queued-jobs',
  signed: false,
  label: 'A report',
  meta: {},
};

test('a screen shows the member’s jobs once those on the phone have been read, and then every change', async () => {
  const {signInAs} = practice();
  const amina = await signInAs('amina');
  const saved = {
    job: {...report, id: 'job_1_saved', fields: {}, files: [], status: 'received', createdAt: '2026'},
    userId: amina.profile.id,
    receivedAt: Date.now(),
  };
  await AsyncStorage.setItem(STORAGE_KEY, JSON.stringify([saved]));

  const {result: jobs} = renderHook(() => useMyJobs('report'));
  expect(jobs.current).toBeNull();
  const ids = () => jobs.current?.map(({id}) => id);
  await waitFor(() => expect(ids()).toEqual(['job_1_saved']));

  const {result: save} = renderHook(useEnqueue);
  await act(() => signInAs('brian'));
  expect(ids()).toEqual([]);
  // Amina has opened the screen, so the job is hers although Brian is signed in.
  const id = await save.current(report);
  await act(() => signInAs('amina'));
  await waitFor(() => expect(ids()).toEqual([id, 'job_1_saved']));

  await act(() => discardJob('job_1_saved'));
  expect(ids()).toEqual([id]);
});

test('a member is warned that closing the app would lose her work, until it is stored or has arrived', async () => {
  const {signInAs, trouble, endTrouble} = practice();
  await signInAs('amina');
  const {result: hasUnstoredWork} = renderHook(useHasUnstoredWork);
  const {result: save} = renderHook(useEnqueue);
  const fillUp = () =>
    vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
      throw new DOMException('Full', 'QuotaExceededError');
    });
  const full = fillUp();
  trouble('503', {times: Infinity});
  expect(hasUnstoredWork.current).toBe(false);
  await act(() => save.current(report));
  expect(hasUnstoredWork.current).toBe(true);
  full.mockRestore();
  await act(retryNow);
  expect(hasUnstoredWork.current).toBe(false);

  fillUp();
  await act(() => save.current(report));
  expect(hasUnstoredWork.current).toBe(true);
  endTrouble();
  await act(retryNow);
  expect(hasUnstoredWork.current).toBe(false);
});

test('while no job changes, looking for jobs to send doesn’t render the pages that show them', async () => {
  await practice().signInAs('amina');
  const {result: jobs} = renderHook(() => useMyJobs('report'));
  await act(retryNow);
  const shown = jobs.current;
  await act(retryNow);
  expect(jobs.current).toBe(shown);
});
