import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'queue.stayOpen': 'This phone is full. Keep the app open until everything is sent.',
  'queue.fileLost': 'The photo or file was lost on this phone. Please take it again.',
} as const;

const sw: TranslationOf<typeof en> = {
  'queue.stayOpen': 'Simu hii imejaa. Usifunge programu hadi kila kitu kitumwe.',
  'queue.fileLost': 'Picha au faili hiyo haiko tena kwenye simu hii. Tafadhali piga picha tena.',
};

addTexts(en, sw);
type QueueTexts = typeof en;
declare global {
  interface AllTexts extends QueueTexts {}
}
