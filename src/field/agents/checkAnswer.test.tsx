import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, says} from '../../app/testing';
import {enqueue, retryNow} from '../../core/queue/jobQueue';
import {currentOwner} from '../../core/session/WorkOwner';
import {formConfirmJob, formJob} from './jobs';
import {agent, jpeg, postingId} from './testing';

/** Makes the server do what is requested, but answer without an id. */
function answerWithoutIds(paths: RegExp) {
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) => {
    const answer = await fetch(input, init);
    return answer.ok && paths.test(String(input)) ? Response.json({success: true, data: {}}) : answer;
  };
}

test('figures reach their form even if the response to its photo has no id', async () => {
  const server = practice();
  await server.signInAs('amina');
  await agent().load();
  const fields = {
    race: 'GOVERNOR',
    formType: '37A',
    areaCode: '047001',
    postingId,
    level: 'STATION',
  } as const;
  const sendPhoto = async (before?: string) =>
    enqueue(
      formJob('general-election', fields, {uri: await jpeg(), type: 'image/jpeg'}, 'Hall', before),
      currentOwner(),
    );
  answerWithoutIds(/\/forms$/);
  const afterJobId = await sendPhoto();
  const {candidates} = agent()
    .me!.elections.flatMap(({racesAtStation}) => racesAtStation)
    .find(({race}) => race === 'GOVERNOR')!;
  const figures = {
    lines: candidates.map(({id}) => ({candidateId: id, votes: 1})),
    rejectedVotes: 0,
    totalValidVotes: candidates.length,
  };
  const about = {electionId: 'general-election', formType: '37A', race: 'GOVERNOR'};
  await enqueue(formConfirmJob({...about, afterJobId}, figures, 'Hall'), currentOwner());
  await retryNow();
  const form = server.world.stationForms.at(-1)!;
  expect(form.agentFigures).toMatchObject({totalValidVotes: candidates.length});

  // This form already existed, so it belongs to an earlier photo.
  server.world.stationForms = [form];
  answerWithoutIds(/\/monitoring\/elections\/.*\/forms$/);
  server.world.stationForms.push = () => 1;
  const lost = await sendPhoto(form.id);
  await retryNow();
  openScreen('AgentForm', {race: 'GOVERNOR', postingId, jobId: lost});
  await says('This photo may have arrived, but nobody can tell. Take it again.');
  await screen.findByRole('button', {name: 'Take it again'});
});
