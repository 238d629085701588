import {addTexts, type TranslationOf} from '../i18n';

const en = {
  'app.open.title': 'Quillmere is already open',
  'app.open.body': 'It is open in another tab or window on this phone. You can carry on here instead.',
  'app.open.here': 'Use it here',
  'app.framed.title': 'Open Quillmere by itself',
  'app.framed.body': 'For your safety it doesn’t run inside another website.',
  'app.framed.open': 'Open Quillmere',
  'app.nothingKept.title': 'Quillmere can’t keep anything here',
  'app.nothingKept.body':
    'This browser lets websites store nothing, so you couldn’t stay signed in. In the browser’s settings, allow “site data” or “cookies” for this page. Then try again.',
  'app.stopped.title': 'Something went wrong here',
  'app.stopped.body': 'This page couldn’t be shown. What you had saved is still there.',
  'app.stopped.all': 'Quillmere has stopped',
  'app.stopped.allBody': 'What you had saved is still there. Load the app again to carry on.',
  'app.stopped.load': 'Load again',
  'app.leave': 'Go back once more to leave Quillmere',
} as const;

const sw: TranslationOf<typeof en> = {
  'app.open.title': 'Quillmere tayari imefunguliwa',
  'app.open.body':
    'Imefunguliwa kwenye kichupo au dirisha lingine la simu hii. Unaweza kuendelea hapa badala yake.',
  'app.open.here': 'Tumia hapa',
  'app.framed.title': 'Fungua Quillmere peke yake',
  'app.framed.body': 'Kwa usalama wako, haifanyi kazi ndani ya tovuti nyingine.',
  'app.framed.open': 'Fungua Quillmere',
  'app.nothingKept.title': 'Quillmere haiwezi kuhifadhi chochote hapa',
  'app.nothingKept.body':
    'Kivinjari hiki hakiruhusu tovuti kuhifadhi data, kwa hiyo hungeweza kubaki umeingia. Katika mipangilio ya kivinjari, ruhusu “data ya tovuti” au “vidakuzi” kwa ukurasa huu. Kisha jaribu tena.',
  'app.stopped.title': 'Kuna hitilafu hapa',
  'app.stopped.body': 'Ukurasa huu haukuweza kuonyeshwa. Ulichohifadhi bado kipo.',
  'app.stopped.all': 'Quillmere imesimama',
  'app.stopped.allBody': 'Ulichohifadhi bado kipo. Pakia programu tena ili uendelee.',
  'app.stopped.load': 'Pakia tena',
  'app.leave': 'Rudi tena ili utoke kwenye Quillmere',
};

addTexts(en, sw);
type AppTexts = typeof en;
declare global {
  interface AllTexts extends AppTexts {}
}
