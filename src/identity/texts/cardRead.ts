import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'kyc.panel.title': 'Read from your card · check digits verified',
  'kyc.panel.expires': 'Card expires',
  // Another sentence may follow directly, so these two end with a space.
  'kyc.panel.readIn': 'Read on this phone in {s} s. ',
  'kyc.panel.readHere': 'Read on this phone. ',
  'kyc.field.idNumber': 'ID number',
  'kyc.field.dob': 'Date of birth',
} as const;

const sw: TranslationOf<typeof en> = {
  'kyc.panel.title': 'Imesomwa kwenye kadi yako · tarakimu za ukaguzi zimethibitishwa',
  'kyc.panel.expires': 'Kadi inaisha muda',
  'kyc.panel.readIn': 'Imesomwa kwenye simu hii kwa sekunde {s}. ',
  'kyc.panel.readHere': 'Imesomwa kwenye simu hii. ',
  'kyc.field.idNumber': 'Nambari ya kitambulisho',
  'kyc.field.dob': 'Tarehe ya kuzaliwa',
};

addTexts(en, sw);
type CardReadTexts = typeof en;
declare global {
  interface AllTexts extends CardReadTexts {}
}
