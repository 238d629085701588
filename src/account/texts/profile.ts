import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'profile.idInReview': 'Identity in review',
  'profile.idNotAccepted': 'Identity not accepted',
  'profile.idNotVerified': 'Identity not verified yet',
  'profile.idNext': 'See what happens next',
  'profile.idA11y': 'Identity {status}. Open identity details',

  'profile.fullName': 'Full name',
  'profile.email': 'Email',
  'profile.phone': 'Phone',
  'profile.dob': 'Date of birth',
  'profile.since': 'Account since',
  'profile.accountId': 'Account ID',
  'profile.locked': 'Your name, ID number and date of birth are locked once your identity is verified.',

  'profile.county': 'County',
  'profile.pollingStation': 'Polling station',

  'profile.biometrics': 'Identity and biometrics',
  'profile.details': 'Details',
  'profile.detailsA11y': 'Identity details',
  'profile.idCheck': 'Identity check',
  'profile.idCheckSub': 'Document and live selfie',
  'profile.idCheckSubVerified': 'Document and live selfie · verified {date}',
  'profile.idCheckSubSent': 'Document and live selfie · sent {date}',
  'profile.noDocument': 'No document on this account yet',
  'profile.onFile': 'On file',
  'profile.face': 'Face for re-checks',
  'profile.faceUsed': 'Used for the quick face re-check before voting',
  'profile.fingerprints': 'Fingerprints',
  'profile.fingerprintsOf': '{count} of {total} enrolled',
  'profile.enrolled': 'Enrolled',
  'profile.notEnrolled': 'Not enrolled on this account',
  'profile.couldNotCheck': "Couldn't check just now",
  'profile.unknown': 'Unknown',
  'profile.checkingLower': 'checking',
  'profile.checkedFrom':
    'Checked from your document and a live selfie taken in this app. Nothing is looked up in a government register.',

  'profile.ballotsCast': 'Ballots cast',
  'profile.notKnownNow': 'Not known just now',
} as const;

const sw: TranslationOf<typeof en> = {
  'profile.idInReview': 'Utambulisho unakaguliwa',
  'profile.idNotAccepted': 'Utambulisho haukukubaliwa',
  'profile.idNotVerified': 'Utambulisho bado haujathibitishwa',
  'profile.idNext': 'Ona kinachofuata',
  'profile.idA11y': 'Utambulisho {status}. Fungua maelezo ya utambulisho',

  'profile.fullName': 'Jina kamili',
  'profile.email': 'Barua pepe',
  'profile.phone': 'Simu',
  'profile.dob': 'Tarehe ya kuzaliwa',
  'profile.since': 'Akaunti tangu',
  'profile.accountId': 'Nambari ya akaunti',
  'profile.locked':
    'Jina lako, nambari ya kitambulisho na tarehe ya kuzaliwa hufungwa utambulisho wako ukishathibitishwa.',

  'profile.county': 'Kaunti',
  'profile.pollingStation': 'Kituo cha kupigia kura',

  'profile.biometrics': 'Utambulisho, uso na vidole',
  'profile.details': 'Maelezo',
  'profile.detailsA11y': 'Maelezo ya utambulisho',
  'profile.idCheck': 'Ukaguzi wa utambulisho',
  'profile.idCheckSub': 'Hati na picha ya uso ya moja kwa moja',
  'profile.idCheckSubVerified': 'Hati na picha ya uso ya moja kwa moja · imethibitishwa {date}',
  'profile.idCheckSubSent': 'Hati na picha ya uso ya moja kwa moja · imetumwa {date}',
  'profile.noDocument': 'Bado hakuna hati kwenye akaunti hii',
  'profile.onFile': 'Ipo',
  'profile.face': 'Uso kwa ukaguzi upya',
  'profile.faceUsed': 'Hutumika kwa ukaguzi mfupi wa uso kabla ya kupiga kura',
  'profile.fingerprints': 'Alama za vidole',
  'profile.fingerprintsOf': '{count} kati ya {total} zimesajiliwa',
  'profile.enrolled': 'Umesajiliwa',
  'profile.notEnrolled': 'Bado hakuna kwenye akaunti hii',
  'profile.couldNotCheck': 'Haikuweza kuangalia sasa hivi',
  'profile.unknown': 'Haijulikani',
  'profile.checkingLower': 'inaangalia',
  'profile.checkedFrom':
    'Imekaguliwa kwa hati yako na picha ya uso iliyopigwa ndani ya programu hii. Hakuna kinachotafutwa kwenye sajili ya serikali.',

  'profile.ballotsCast': 'Kura ulizopiga',
  'profile.notKnownNow': 'Haijulikani kwa sasa',
};

addTexts(en, sw);
type ProfileTexts = typeof en;
declare global {
  interface AllTexts extends ProfileTexts {}
}
