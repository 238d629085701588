import {expect, test} from 'vitest';
import {formConfirmJob, incidentJob} from './jobs';
import {postingId} from './testing';

test('the job of an incident leaves out what is undefined, and the job of figures waits for their photo', () => {
  const incident = {
    category: 'OTHER',
    severity: 'LOW',
    title: 'Long queue',
    description: undefined,
    stationCode: null,
    postingId,
    occurredAt: '2026-12-23T06:00:00.000Z',
  };
  const {fields} = incidentJob('a b', incident, 0, 'Hall');
  expect(fields).toMatchObject({stationCode: null});
  expect(fields).not.toHaveProperty('description');
  const figures = {lines: [{candidateId: 'a', votes: 1}], rejectedVotes: 0, totalValidVotes: 1};
  const about = {electionId: 'e', formType: '34A', race: 'PRESIDENT'};
  expect(formConfirmJob({...about, afterJobId: 'j1'}, figures, 'Hall')).toMatchObject({
    path: '/monitoring/forms/:formId/confirm',
    after: {jobId: 'j1', idPath: 'id', placeholder: ':formId'},
  });
  expect(formConfirmJob({...about, id: 'f 1'}, figures, 'Hall').path).toBe('/monitoring/forms/f%201/confirm');
});
