import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'api.unreachable': 'Could not reach Quillmere. Check your connection and try again.',
  'api.slow': 'Quillmere took too long to answer. Check your connection and try again.',
  'api.slowUpload': 'The upload took too long to answer. Check your connection and try again.',
  'api.signInAgain': 'Your session has ended. Please sign in again.',
  'api.notOn':
    'Your organisation has not switched this on in Quillmere yet. Ask its officers if you need it.',
  'api.noAccess': 'Your account does not have access to this.',
  'api.tooMany': 'Too many requests. Please wait {seconds} seconds and try again.',
} as const;

const sw: TranslationOf<typeof en> = {
  'api.unreachable': 'Imeshindwa kufikia Quillmere. Angalia mtandao wako kisha ujaribu tena.',
  'api.slow': 'Quillmere imechelewa kujibu. Angalia mtandao wako kisha ujaribu tena.',
  'api.slowUpload': 'Kutuma kumechukua muda mrefu sana. Angalia mtandao wako kisha ujaribu tena.',
  'api.signInAgain': 'Muda wako wa kuingia umeisha. Tafadhali ingia tena.',
  'api.notOn': 'Shirika lako bado halijawasha huduma hii kwenye Quillmere. Waulize maafisa wake ukiihitaji.',
  'api.noAccess': 'Akaunti yako hairuhusiwi kuona hii.',
  'api.tooMany': 'Umejaribu mara nyingi sana. Tafadhali subiri sekunde {seconds} kisha ujaribu tena.',
};

addTexts(en, sw);
type ApiTexts = typeof en;
declare global {
  interface AllTexts extends ApiTexts {}
}
