import {act, renderHook, waitFor} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {discardJob, type NewQueueJob, STORAGE_KEY} from './jobQueue';
import {useEnqueue, useMyJobs} from './useQueue';

const report: NewQueueJob = {
  kind: 'report',
  method: 'POST',
  path: '/queued-jobs',
  signed: false,
  label: 'A report',
  meta: {},
};

test('a screen shows its member’s jobs once those on the phone have been read, and each change', async () => {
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
  // The screen was opened by Amina.
  const id = await save.current(report);
  await act(() => signInAs('amina'));
  await waitFor(() => expect(ids()).toEqual([id, 'job_1_saved']));

  await act(() => discardJob('job_1_saved'));
  expect(ids()).toEqual([id]);
});
