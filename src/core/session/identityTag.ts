import {tr} from '../../i18n';
import './texts';

/** Returns the tag that shows a member the state of her identity check. */
export function identityTag(kycStatus: string | null | undefined) {
  switch (kycStatus) {
    case 'VERIFIED':
    case 'APPROVED':
      return {label: tr('profile.tag.verified'), tone: 'ok'} as const;
    case 'PENDING_REVIEW':
    case 'PENDING':
      return {label: tr('profile.tag.inReview'), tone: 'warm'} as const;
    case 'REJECTED':
      return {label: tr('profile.tag.notAccepted'), tone: 'neg'} as const;
    default:
      return {label: tr('profile.tag.notVerified'), tone: 'grey'} as const;
  }
}
