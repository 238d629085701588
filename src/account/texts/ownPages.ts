import {addTexts, type TranslationOf} from '../../i18n';

/** Texts that the settings and the profile share. */
const en = {
  'profile.membership': 'Membership',
  'profile.organisation': 'Organisation',
  'profile.memberNo': 'Membership no.',
  'profile.branch': 'Branch',
  'profile.ward': 'Ward',
  'profile.constituency': 'Constituency',
  'profile.role': 'Role',
  'profile.roleJoined': 'Role · joined',
  'profile.noOrg': 'Not in an organisation yet',
  'profile.personal': 'Personal information',
  'profile.where': 'Where you are registered',
  'profile.checking': 'Checking…',
  'profile.signOut.body': 'Are you sure you want to sign out?',
} as const;

const sw: TranslationOf<typeof en> = {
  'profile.membership': 'Uanachama',
  'profile.organisation': 'Shirika',
  'profile.memberNo': 'Nambari ya uanachama',
  'profile.branch': 'Tawi',
  'profile.ward': 'Wadi',
  'profile.constituency': 'Eneo bunge',
  'profile.role': 'Jukumu',
  'profile.roleJoined': 'Jukumu · kujiunga',
  'profile.noOrg': 'Bado hujajiunga na shirika',
  'profile.personal': 'Taarifa binafsi',
  'profile.where': 'Mahali ulipojiandikisha',
  'profile.checking': 'Inaangalia…',
  'profile.signOut.body': 'Unataka kutoka kwenye akaunti?',
};

addTexts(en, sw);
type OwnPagesTexts = typeof en;
declare global {
  interface AllTexts extends OwnPagesTexts {}
}
