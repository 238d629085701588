import {addTexts, type TextsLike} from '../i18n';

const en = {
  'app.notYet.title': 'Not here yet',
  'app.notYet.body': 'This part of Quillmere is still being built.',
  'app.open.title': 'Quillmere is already open',
  'app.open.body': 'It is open in another tab or window on this phone. You can carry on here instead.',
  'app.open.here': 'Use it here',
  'app.leave': 'Go back once more to leave Quillmere',
} as const;

const sw: TextsLike<typeof en> = {
  'app.notYet.title': 'Bado haipo',
  'app.notYet.body': 'Sehemu hii ya Quillmere bado inatengenezwa.',
  'app.open.title': 'Quillmere tayari imefunguliwa',
  'app.open.body':
    'Imefunguliwa kwenye kichupo au dirisha lingine la simu hii. Unaweza kuendelea hapa badala yake.',
  'app.open.here': 'Tumia hapa',
  'app.leave': 'Rudi tena ili utoke kwenye Quillmere',
};

addTexts(en, sw);
type AppTexts = typeof en;
declare global {
  interface AllTexts extends AppTexts {}
}
