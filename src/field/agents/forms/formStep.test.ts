import {expect, test} from 'vitest';
import {formStep} from './formStep';

const photoJob = {rejected: false};
const agentFigures = {lines: [], rejectedVotes: 0, totalValidVotes: 0};
const loaded = (status: string, figures: typeof agentFigures | null = null) => ({
  formId: 'f1',
  form: {agentFigures: figures},
  status,
});

test.each([
  ['a photo, if there is none', {}, 'takePhoto'],
  ['the figures, even while the photo is being sent', {photoJob}, 'typeFigures'],
  ['a new photo, if the server has refused the last one', {photoJob: {rejected: true}}, 'retakePhoto'],
  ['a new photo of a rejected form that can’t be loaded', {formId: 'f1', status: 'REJECTED'}, 'retakePhoto'],
  ['the figures of a form without any', loaded('READ'), 'typeFigures'],
  ['nothing while the figures are being sent', {photoJob, figuresJob: {rejected: false}}, 'readStatus'],
  ['the figures again, if they were refused', {photoJob, figuresJob: {rejected: true}}, 'typeFigures'],
  ['nothing once the form has figures', loaded('READ', agentFigures), 'readStatus'],
  [
    'corrections, if she wants to make any',
    {...loaded('READ', agentFigures), mode: 'correcting'},
    'correctFigures',
  ],
  ['no corrections once the form is decided', {...loaded('VERIFIED'), mode: 'correcting'}, 'readStatus'],
  ['an SMS, if she has chosen that', {photoJob, mode: 'sms'}, 'sendSms'],
] as const)('a form’s page asks the agent for %s', (_, state, step) => {
  const untouched = {
    mode: 'photo',
    photoJob: null,
    formId: null,
    form: null,
    status: null,
    figuresJob: null,
  } as const;
  expect(formStep({...untouched, ...state})).toBe(step);
});
