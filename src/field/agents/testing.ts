import {cleanup} from '@testing-library/react';
import {beforeEach, expect, onTestFinished, vi} from 'vitest';
import {replaceCamera} from '../../../practice/specimens/replaceCamera';
import type {practice} from '../../../server/testing';
import {discardJob, listJobs, listMyJobs, startQueue} from '../../core/queue/jobQueue';
import {useAuthStore} from '../../core/session/session';
import {writeCacheFile} from '../../platform/Files';
import {useAgentStore} from './agentStore';

beforeEach(async () => {
  await startQueue();
  for (const {id} of listJobs()) await discardJob(id);
});

export const agent = () => useAgentStore.getState();

/** Restarts the app as a whole, which also clears typed text from memory. */
export const restartApp = async (server: ReturnType<typeof practice>) => {
  cleanup();
  useAuthStore.getState().logout();
  await server.signInAs('amina');
  await agent().load();
};

export const postingId = 'post-amina-general-election';

export const jpeg = () => writeCacheFile(new Blob(['photo'], {type: 'image/jpeg'}), 'jpg');

export const waitADay = () => {
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() + 25 * 3_600_000});
};

export const expectSaved = (kind: string, count: number) =>
  expect.poll(() => listMyJobs(kind)).toHaveLength(count);

export const returnToApp = () => document.dispatchEvent(new Event('visibilitychange'));

export function fakeCamera() {
  const context = document.createElement('canvas').getContext('2d')!;
  const redraw = setInterval(() => context.fillRect(0, 0, 9, 9), 50);
  onTestFinished(() => clearInterval(redraw));
  onTestFinished(replaceCamera(async () => context.canvas.captureStream()));
}

/** Taps the middle of a control as a finger does: if the control ignores taps, what lies behind it is tapped. */
export function tap(control: HTMLElement) {
  const {left, right, top, bottom} = control.getBoundingClientRect();
  const at = {clientX: (left + right) / 2, clientY: (top + bottom) / 2};
  const click = new MouseEvent('click', {...at, detail: 1, bubbles: true, cancelable: true});
  document.elementFromPoint(at.clientX, at.clientY)!.dispatchEvent(click);
}
