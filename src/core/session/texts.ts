import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'profile.tag.verified': 'Identity verified',
  'profile.tag.inReview': 'Identity in review',
  'profile.tag.notAccepted': 'Identity not accepted',
  'profile.tag.notVerified': 'Not verified yet',
} as const;

const sw: TranslationOf<typeof en> = {
  'profile.tag.verified': 'Utambulisho umethibitishwa',
  'profile.tag.inReview': 'Utambulisho unakaguliwa',
  'profile.tag.notAccepted': 'Utambulisho haukukubaliwa',
  'profile.tag.notVerified': 'Bado haujathibitishwa',
};

addTexts(en, sw);
type IdentityTags = typeof en;
declare global {
  interface AllTexts extends IdentityTags {}
}
