import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'push.ask': 'Alerts',
  'push.askBody': 'Quillmere can tell you when your organisation sends you a message or news.',
  'push.allow': 'Allow',
} as const;

const sw: TranslationOf<typeof en> = {
  'push.ask': 'Arifa',
  'push.askBody': 'Quillmere inaweza kukuarifu shirika lako likikutumia ujumbe au habari.',
  'push.allow': 'Ruhusu',
};

addTexts(en, sw);
type PushTexts = typeof en;
declare global {
  interface AllTexts extends PushTexts {}
}
