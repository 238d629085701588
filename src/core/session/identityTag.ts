import {tr} from '../../i18n';
import './texts';

/** The member's identity as a tag, for members themselves: what was sent is in review. */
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
