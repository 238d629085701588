import type {TextKey} from '../../i18n';
import {tr} from '../../i18n';
import {fmtDateTime} from '../../i18n/dates';
import '../texts/checks';
import '../texts/home';
import '../texts/result';
import {submissionState, type VerificationSession} from '../verification/VerificationSession';

const KNOWN_REASONS: [RegExp, TextKey][] = [
  [/^pipeline error/i, 'kyc.res.reason.pipeline'],
  [/^phone could not be recognised/i, 'kyc.res.reason.phoneUnknown'],
  [/^phone's software drm id/i, 'kyc.res.reason.phoneUnknown'],
  [/^phone check could not run/i, 'kyc.res.reason.phoneCheck'],
];

/** Returns a reason from the server's checks in plain words, without the scores in brackets. */
export function plainReason(reason: string): string {
  const known = KNOWN_REASONS.find(([start]) => start.test(reason));
  return known ? tr(known[1]) : reason.replace(/\s*\([^()]*\d[^()]*\)/g, '').trim();
}

export const lastChange = ({reviewedAt, completedAt, createdAt}: VerificationSession) =>
  reviewedAt || completedAt || createdAt || null;

interface ResultWords {
  chip: string;
  dot: boolean;
  title: string;
  line: string;
}

/** Returns the texts at the top of the page that tell the outcome. */
export function resultWords(
  session: VerificationSession,
  verified: boolean,
  org: string | null,
): ResultWords {
  const {status, overallPassed, reviewNotes: notes} = session;
  const name = org ?? tr('kyc.yourOrg');
  if (verified) {
    return {
      chip: tr('kyc.next.approved'),
      dot: true,
      title: tr('kyc.track.verified'),
      line: tr('kyc.res.body.verified', {org: name}),
    };
  }
  if (status === 'REJECTED') {
    const wrote = notes ? tr('kyc.res.body.theyWrote', {notes}) : '';
    return {
      chip: tr('kyc.next.notApproved'),
      dot: false,
      title: tr('kyc.next.notApproved'),
      line: tr('kyc.res.body.rejected', {org: name}) + wrote,
    };
  }
  const submission = submissionState(session);
  if (submission === 'closed') {
    return {
      chip: tr('kyc.res.closedChip'),
      dot: false,
      title: tr('kyc.res.closedTitle'),
      line: tr('kyc.res.body.closed'),
    };
  }
  if (overallPassed === false) {
    return {
      chip: tr('kyc.res.checksFinished'),
      dot: true,
      title: tr('kyc.res.someFailed'),
      line: tr('kyc.res.body.failed'),
    };
  }
  const when = fmtDateTime(lastChange(session));
  const sent = when ? tr('kyc.res.updated', {when}) : tr('kyc.res.sentForReview');
  return {
    chip: submission === 'checked' ? tr('kyc.res.sentFinished') : sent,
    dot: true,
    title: `${tr('kyc.track.review')} ${tr('kyc.res.byOrg', {org: org ?? tr('kyc.yourOrgInline')})}`,
    line: tr('kyc.res.body.review'),
  };
}
