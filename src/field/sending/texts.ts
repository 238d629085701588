import {addTexts, type TextsLike} from '../../i18n';

const en = {
  'agent.job.notSent': 'Not sent',
  'agent.job.notAccepted': 'Not accepted',
  'agent.job.saved': 'Saved on phone',
  'agent.job.sending': 'Sending',
  'agent.job.received': 'Received',
} as const;

const sw: TextsLike<typeof en> = {
  'agent.job.notSent': 'Haijatumwa',
  'agent.job.notAccepted': 'Haikukubaliwa',
  'agent.job.saved': 'Iko kwenye simu',
  'agent.job.sending': 'Inatumwa',
  'agent.job.received': 'Imepokelewa',
};

addTexts(en, sw);
type JobTexts = typeof en;
declare global {
  interface AllTexts extends JobTexts {}
}
