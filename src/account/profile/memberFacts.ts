import type {UserProfile} from '../../core/session/UserProfile';
import {type TextKey, tr} from '../../i18n';
import {fmtMonthYear} from '../../i18n/dates';
import {capitalised, humaniseCode} from '../../i18n/humaniseCode';
import '../texts/memberWords';
import '../texts/ownPages';

type Status = string | null | undefined;

/** Returns how the profile shows the identity check. "PENDING" counts as not verified: no officer has it yet. */
export function kycView(kycStatus: Status) {
  switch (kycStatus) {
    case 'VERIFIED':
    case 'APPROVED':
      return {label: tr('profile.kyc.verified'), tone: 'brand', done: true} as const;
    case 'PENDING_REVIEW':
      return {label: tr('profile.kyc.inReview'), tone: 'outline', done: false} as const;
    case 'REJECTED':
      return {label: tr('profile.kyc.rejected'), tone: 'neg', done: false} as const;
    default:
      return {label: tr('profile.kyc.notVerified'), tone: 'soft', done: false} as const;
  }
}

/** Returns a status word such as "IN REVIEW" as "In review". */
export const sentenceCase = (label: string) => capitalised(label.toLowerCase());

const DOCUMENTS: Record<string, TextKey> = {
  NATIONAL_ID: 'profile.doc.nationalId',
  PASSPORT: 'profile.doc.passport',
  DRIVERS_LICENSE: 'profile.doc.drivers',
  DRIVING_LICENSE: 'profile.doc.drivers',
  ALIEN_ID: 'profile.doc.alien',
  MILITARY_ID: 'profile.doc.military',
};

export function docLabel(documentType: Status) {
  if (!documentType) return tr('profile.doc.identity');
  const known = DOCUMENTS[documentType];
  return known ? tr(known) : humaniseCode(documentType);
}

export const roleLabel = (memberRole: Status) =>
  !memberRole || memberRole.toUpperCase() === 'MEMBER' ? tr('profile.role.member') : humaniseCode(memberRole);

/** Returns "Role · joined: Member · March 2026", or the role alone. */
export function roleFact({memberRole, joinedOrgAt}: Pick<UserProfile, 'memberRole' | 'joinedOrgAt'>) {
  const role = roleLabel(memberRole);
  const joined = fmtMonthYear(joinedOrgAt);
  return joined
    ? {label: tr('profile.roleJoined'), value: `${role} · ${joined}`}
    : {label: tr('profile.role'), value: role};
}

/** Returns an ID number with its middle hidden, so that nobody else can use it. */
export function maskId(id: string | number | null | undefined): string | null {
  const number = String(id ?? '');
  if (!number) return null;
  if (number.length <= 6) return '*'.repeat(number.length);
  return number.slice(0, 4) + '*'.repeat(Math.max(2, number.length - 6)) + number.slice(-2);
}

export const placeOf = (user: Pick<UserProfile, 'ward' | 'constituency' | 'county'> | null) =>
  [user?.ward, user?.constituency, user?.county].filter(Boolean).join(' · ') || null;
