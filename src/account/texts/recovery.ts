import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'auth.forgot.title': 'Forgot your password?',
  'auth.forgot.lede': 'We email you a link to choose a new one.',
  'auth.forgot.yourEmail': 'Your email',
  'auth.forgot.notSent': 'Your request was not sent',
  'auth.forgot.notReached': 'The request did not reach Quillmere.',
  'auth.forgot.send': 'Email me a reset link',
  'auth.forgot.privacy':
    'For your privacy the answer is the same whether or not an account uses this address.',
  'auth.forgot.checkEmail': 'Check your email',
  'auth.forgot.neutral': 'If an account exists for that address, we have sent a link to reset your password.',
  'auth.forgot.linkNote':
    'The link works once and soon expires. Nothing after a few minutes? Check spam, then ask again.',
  'auth.forgot.backToSignIn': 'Back to sign in',
  'auth.forgot.differentEmail': 'Use a different email',

  'pin.forgotPage.title': 'Forgot your PIN?',
  'pin.forgotPage.body': 'We text a code to your phone.',
  'pin.forgotPage.send': 'Text me a code',
  'pin.forgotPage.privacy': 'For your privacy the answer is the same whether or not this phone has a PIN.',
  'pin.forgotPage.codeTitle': 'Enter the code',
  'pin.forgotPage.codeBody': 'Type the six numbers we texted you.',
  'pin.forgotPage.newCode': 'Send a new code',
  'pin.forgotPage.againBody': 'The same PIN, one more time.',
  'pin.forgotPage.save': 'Save my new PIN',
  'pin.forgotPage.doneBody': 'Sign in with your phone and new PIN.',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.forgot.title': 'Umesahau nenosiri lako?',
  'auth.forgot.lede': 'Tunakutumia kiungo kwa barua pepe ili uchague jipya.',
  'auth.forgot.yourEmail': 'Barua pepe yako',
  'auth.forgot.notSent': 'Ombi lako halikutumwa',
  'auth.forgot.notReached': 'Ombi halikufika Quillmere.',
  'auth.forgot.send': 'Nitumie kiungo',
  'auth.forgot.privacy': 'Kwa faragha yako, jibu ni lile lile iwe kuna akaunti inayotumia anwani hii au la.',
  'auth.forgot.checkEmail': 'Angalia barua pepe yako',
  'auth.forgot.neutral': 'Ikiwa kuna akaunti ya anwani hiyo, tumetuma kiungo cha kubadilisha nenosiri lako.',
  'auth.forgot.linkNote':
    'Kiungo kinafanya kazi mara moja na kinaisha muda hivi karibuni. Hakuna kitu baada ya dakika chache? Angalia spam, kisha uombe tena.',
  'auth.forgot.backToSignIn': 'Rudi uingie',
  'auth.forgot.differentEmail': 'Tumia barua pepe nyingine',

  'pin.forgotPage.title': 'Umesahau PIN yako?',
  'pin.forgotPage.body': 'Tunakutumia nambari kwa SMS.',
  'pin.forgotPage.send': 'Nitumie nambari',
  'pin.forgotPage.privacy': 'Kwa faragha yako, jibu ni lilelile iwe simu hii ina PIN au haina.',
  'pin.forgotPage.codeTitle': 'Weka nambari uliyotumiwa',
  'pin.forgotPage.codeBody': 'Andika tarakimu sita tulizokutumia kwa SMS.',
  'pin.forgotPage.newCode': 'Tuma nambari mpya',
  'pin.forgotPage.againBody': 'PIN ileile, mara moja zaidi.',
  'pin.forgotPage.save': 'Hifadhi PIN yangu mpya',
  'pin.forgotPage.doneBody': 'Ingia kwa simu yako na PIN mpya.',
};

addTexts(en, sw);
type RecoveryTexts = typeof en;
declare global {
  interface AllTexts extends RecoveryTexts {}
}
