import {EXAMPLE_PHONE} from '../../core/phoneNumber';
import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'kyc.stepOf': 'Step {n} of {total}',
  'kyc.gender.male': 'Male',
  'kyc.gender.female': 'Female',
  'kyc.gender.other': 'Other',
  'kyc.gender.preferNot': 'Prefer not to say',
  'kyc.field.fullName': 'Full name',
  'kyc.field.gender': 'Gender',
  'kyc.field.nationality': 'Nationality',
  'kyc.field.countySub': 'County / sub-county',
  'kyc.field.nameOnCard': 'Name on card',
  'kyc.field.serial': 'Serial number',
  'kyc.field.expires': 'Expires',
  'kyc.form.fullName': 'Full name *',
  'kyc.form.asOnCard': 'As on your ID card',
  'kyc.form.nationalId': 'National ID number *',
  'kyc.form.idExample': 'e.g. 90001234',
  'kyc.form.dob': 'Date of birth *',
  'kyc.form.gender': 'Gender *',
  'kyc.form.phone': 'Phone',
  'kyc.form.phoneInvalid': `Enter your phone number, like ${EXAMPLE_PHONE}`,
  'kyc.form.saveContinue': 'Save and continue',
} as const;

const sw: TranslationOf<typeof en> = {
  'kyc.stepOf': 'Hatua {n} kati ya {total}',
  'kyc.gender.male': 'Mwanamume',
  'kyc.gender.female': 'Mwanamke',
  'kyc.gender.other': 'Nyingine',
  'kyc.gender.preferNot': 'Sipendi kusema',
  'kyc.field.fullName': 'Jina kamili',
  'kyc.field.gender': 'Jinsia',
  'kyc.field.nationality': 'Uraia',
  'kyc.field.countySub': 'Kaunti / kaunti ndogo',
  'kyc.field.nameOnCard': 'Jina kwenye kadi',
  'kyc.field.serial': 'Nambari ya mfululizo',
  'kyc.field.expires': 'Inaisha muda',
  'kyc.form.fullName': 'Jina kamili *',
  'kyc.form.asOnCard': 'Kama kwenye kitambulisho chako',
  'kyc.form.nationalId': 'Nambari ya kitambulisho cha taifa *',
  'kyc.form.idExample': 'k.m. 90001234',
  'kyc.form.dob': 'Tarehe ya kuzaliwa *',
  'kyc.form.gender': 'Jinsia *',
  'kyc.form.phone': 'Simu',
  'kyc.form.phoneInvalid': `Weka nambari yako ya simu, kama ${EXAMPLE_PHONE}`,
  'kyc.form.saveContinue': 'Hifadhi na uendelee',
};

addTexts(en, sw);
type PersonalDetailsTexts = typeof en;
declare global {
  interface AllTexts extends PersonalDetailsTexts {}
}
