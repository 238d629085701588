import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'agent.job.notSent': 'Not sent',
  'agent.job.notAccepted': 'Not accepted',
  'agent.job.saved': 'Saved on phone',
  'agent.job.sending': 'Sending',
  'agent.job.received': 'Received',
  'agent.job.photoMayBeThere': 'This photo may have arrived, but nobody can tell. Take it again.',
  'agent.job.mayBeThere': 'This report may have arrived, but nobody can tell. Send it again.',
} as const;

const sw: TranslationOf<typeof en> = {
  'agent.job.notSent': 'Haijatumwa',
  'agent.job.notAccepted': 'Haikukubaliwa',
  'agent.job.saved': 'Iko kwenye simu',
  'agent.job.sending': 'Inatumwa',
  'agent.job.received': 'Imepokelewa',
  'agent.job.photoMayBeThere': 'Huenda picha hii imefika, lakini haijulikani. Piga picha tena.',
  'agent.job.mayBeThere': 'Huenda ripoti hii imefika, lakini haijulikani. Itume tena.',
};

addTexts(en, sw);
type JobTexts = typeof en;
declare global {
  interface AllTexts extends JobTexts {}
}
