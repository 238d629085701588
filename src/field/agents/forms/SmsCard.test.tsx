import {fireEvent, screen} from '@testing-library/react';
import {expect, onTestFinished, test, vi} from 'vitest';
import {replaceCamera} from '../../../../practice/specimens/replaceCamera';
import {practice} from '../../../../server/testing';
import {field, openScreen, press, says} from '../../../app/testing';
import {ApiError} from '../../../core/api/ApiError';
import {apiClient} from '../../../core/api/apiClient';
import {enqueue, listMyJobs, retryNow} from '../../../core/queue/jobQueue';
import {currentOwner} from '../../../core/session/WorkOwner';
import {formConfirmJob} from '../jobs';
import {agent, postingId} from '../testing';
import {addForm, sendFormPhoto} from './testing';

test.each([
  ['for the first photo', false],
  ['for a new one after a refusal', true],
])('an agent whose camera gives no picture %s can send her numbers by SMS', async (_, isRefused) => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  if (isRefused) {
    vi.spyOn(apiClient, 'uploadFile').mockRejectedValueOnce(new ApiError('Too dark.', 422));
    await sendFormPhoto();
  }
  onTestFinished(
    replaceCamera(() => {
      throw new DOMException('Taken', 'NotReadableError');
    }),
  );
  const {route} = openScreen('AgentFormCamera', {race: 'MNA', postingId});
  await press('button', 'Send numbers by SMS');
  await expect.poll(() => route()?.name).toBe('AgentForm');
  const figures = {'Joy Cherono votes': 120, 'Ben Ochieng votes': 85, 'Rejected votes': 4};
  for (const [label, votes] of Object.entries(figures)) {
    fireEvent.change(await field(label), {target: {value: String(votes)}});
  }
  await says('QM 047001 M 120 85 R 4');
});

test('numbers that have waited too long for signal can be sent by SMS without typing them again', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  server.trouble('cut', {path: '/api', times: Number.POSITIVE_INFINITY});
  const figures = {
    lines: [
      {candidateId: 'mna-1', votes: 120},
      {candidateId: 'mna-2', votes: 85},
    ],
    rejectedVotes: 4,
    totalValidVotes: 205,
  };
  const {id} = addForm(server, 'MNA', {agentFigures: null});
  const target = {electionId: 'general-election', race: 'MNA', formType: '35A', id};
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() - 200_000});
  await enqueue(formConfirmJob(target, figures, 'Hall'), currentOwner());
  vi.useRealTimers();
  openScreen('AgentForm', {race: 'MNA', postingId, formId: id});
  await press('button', 'Send numbers by SMS');
  await says('QM 047001 M 120 85 R 4');
  await press('button', 'Back');
  await press('button', 'Send numbers by SMS');
  // The queue delivers the numbers while the SMS page is still open.
  server.endTrouble();
  await retryNow();
  await expect.poll(() => listMyJobs('mon.form.confirm')).toMatchObject([{status: 'received'}]);
  await says('QM 047001 M 120 85 R 4');
});

test('SMS isn’t offered while an agent corrects her numbers: it would carry the old ones', async () => {
  const server = practice();
  await server.signInAs('amina');
  const lines = [120, 145].map((votes, place) => ({candidateId: `mna-${place + 1}`, votes}));
  addForm(server, 'MNA', {agentFigures: {lines, rejectedVotes: 4, totalValidVotes: 265}});
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId, withoutPhoto: true});
  await press('button', 'Back to the photo');
  await says('Send numbers by SMS');
  await press('button', 'Check my numbers again');
  await says('Check the paper again');
  expect(screen.queryByText('Send numbers by SMS')).toBeNull();
});

test('confirmed numbers can’t be sent by SMS, even if the camera doesn’t work', async () => {
  const server = practice();
  await server.signInAs('amina');
  const lines = [212, 145].map((votes, place) => ({candidateId: `mna-${place + 1}`, votes}));
  addForm(server, 'MNA', {agentFigures: {lines, rejectedVotes: 4, totalValidVotes: 357}});
  await agent().load();
  openScreen('AgentForm', {race: 'MNA', postingId, withoutPhoto: true});
  await says('Confirmed');
  expect(screen.queryByText('Numbers for the SMS')).toBeNull();
});
