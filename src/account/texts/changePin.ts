import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'pin.change': 'Change PIN',
  'pin.changeSub': 'You need your current PIN',
  'pin.set': 'Set a PIN',
  'pin.setSub': 'Sign in with your phone and a PIN',
  'pin.changePage.staff': 'Staff accounts sign in with email and password.',
  'pin.changePage.current': 'Your current PIN',
  'pin.changePage.password': 'Your password',
  'pin.changePage.save': 'Save PIN',
  'pin.changePage.notSaved': 'Could not save your PIN.',
  'pin.changePage.mayBeNew': 'Your new PIN may be saved already. Type that one.',
  'pin.changePage.setTitle': 'PIN set',
  'pin.changePage.setBody': 'You can now sign in with your phone number and PIN.',
} as const;

const sw: TranslationOf<typeof en> = {
  'pin.change': 'Badilisha PIN',
  'pin.changeSub': 'Unahitaji PIN yako ya sasa',
  'pin.set': 'Weka PIN',
  'pin.setSub': 'Ingia kwa simu yako na PIN',
  'pin.changePage.staff': 'Akaunti za wafanyakazi huingia kwa barua pepe na nenosiri.',
  'pin.changePage.current': 'PIN yako ya sasa',
  'pin.changePage.password': 'Nenosiri lako',
  'pin.changePage.save': 'Hifadhi PIN',
  'pin.changePage.notSaved': 'Hatukuweza kuhifadhi PIN yako.',
  'pin.changePage.mayBeNew': 'Huenda PIN yako mpya tayari imehifadhiwa. Weka hiyo.',
  'pin.changePage.setTitle': 'PIN imewekwa',
  'pin.changePage.setBody': 'Sasa unaweza kuingia kwa nambari yako ya simu na PIN.',
};

addTexts(en, sw);
type ChangePinTexts = typeof en;
declare global {
  interface AllTexts extends ChangePinTexts {}
}
