import {addTexts, type TranslationOf} from '../../i18n';

/** Words for what the server says of a member: identity status, document and role. */
const en = {
  'profile.kyc.verified': 'VERIFIED',
  'profile.kyc.inReview': 'IN REVIEW',
  'profile.kyc.rejected': 'REJECTED',
  'profile.kyc.notVerified': 'NOT VERIFIED',

  'profile.doc.identity': 'Identity document',
  'profile.doc.nationalId': 'National ID',
  'profile.doc.passport': 'Passport',
  'profile.doc.drivers': "Driver's licence",
  'profile.doc.alien': 'Alien ID',
  'profile.doc.military': 'Military ID',

  'profile.role.member': 'Member',
} as const;

const sw: TranslationOf<typeof en> = {
  'profile.kyc.verified': 'IMETHIBITISHWA',
  'profile.kyc.inReview': 'INAKAGULIWA',
  'profile.kyc.rejected': 'IMEKATALIWA',
  'profile.kyc.notVerified': 'HAIJATHIBITISHWA',

  'profile.doc.identity': 'Hati ya utambulisho',
  'profile.doc.nationalId': 'Kitambulisho cha taifa',
  'profile.doc.passport': 'Pasipoti',
  'profile.doc.drivers': 'Leseni ya udereva',
  'profile.doc.alien': 'Kitambulisho cha mgeni',
  'profile.doc.military': 'Kitambulisho cha jeshi',

  'profile.role.member': 'Mwanachama',
};

addTexts(en, sw);
type MemberWords = typeof en;
declare global {
  interface AllTexts extends MemberWords {}
}
