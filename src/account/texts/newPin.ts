import {addTexts, type TranslationOf} from '../../i18n';

/** For every page on which a member chooses a PIN: at registration, after forgetting it and when changing it. */
const en = {
  'pin.label': 'PIN',
  'pin.hint': '4 to 6 numbers',
  'pin.hintSecret': '4 to 6 numbers. Keep it secret.',
  'pin.chooseNew': 'Choose a new PIN',
  'pin.typeAgain': 'Type it again',
  'pin.notSameRetry': 'The two PINs are not the same. Try again.',
  'pin.changed': 'PIN changed',
  'pin.othersSignedOut': 'Other phones were signed out.',

  'pin.codeMayCome':
    'No answer came. Check your connection. If the SMS arrives all the same, type its code here.',

  'pin.weak.format': 'Your PIN must be 4 to 6 numbers.',
  'pin.weak.sameDigits': 'Too easy to guess. Do not use the same number again and again.',
  'pin.weak.run': 'Too easy to guess. Do not use numbers in a row like 1234.',
  'pin.weak.repeat': 'Too easy to guess. Do not repeat a pattern like 1212.',
  'pin.weak.common': 'Too easy to guess. Choose another PIN.',
  'pin.weak.birthDate': 'Do not use your year or date of birth.',
  'pin.weak.phone': 'Do not use numbers from your phone number.',
} as const;

const sw: TranslationOf<typeof en> = {
  'pin.label': 'PIN',
  'pin.hint': 'Nambari 4 hadi 6',
  'pin.hintSecret': 'Nambari 4 hadi 6. Iweke siri.',
  'pin.chooseNew': 'Chagua PIN mpya',
  'pin.typeAgain': 'Iandike tena',
  'pin.notSameRetry': 'PIN hizo mbili hazilingani. Jaribu tena.',
  'pin.changed': 'PIN imebadilishwa',
  'pin.othersSignedOut': 'Simu nyingine zimetolewa kwenye akaunti.',

  'pin.codeMayCome':
    'Hakuna jibu lililofika. Angalia mtandao wako. SMS ikifika hata hivyo, andika nambari yake hapa.',

  'pin.weak.format': 'PIN yako lazima iwe nambari 4 hadi 6.',
  'pin.weak.sameDigits': 'Ni rahisi mno kukisia. Usitumie nambari ileile mara kwa mara.',
  'pin.weak.run': 'Ni rahisi mno kukisia. Usitumie nambari zinazofuatana kama 1234.',
  'pin.weak.repeat': 'Ni rahisi mno kukisia. Usirudie mpangilio kama 1212.',
  'pin.weak.common': 'Ni rahisi mno kukisia. Chagua PIN nyingine.',
  'pin.weak.birthDate': 'Usitumie mwaka wala tarehe yako ya kuzaliwa.',
  'pin.weak.phone': 'Usitumie nambari kutoka kwenye nambari yako ya simu.',
};

addTexts(en, sw);
type NewPinTexts = typeof en;
declare global {
  interface AllTexts extends NewPinTexts {}
}
