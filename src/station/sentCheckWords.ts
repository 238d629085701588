import {tr} from '../i18n';
import {submissionState, type VerificationSession} from '../identity';
import './texts';

/** Returns what the officer reads about a check that was sent for review. */
export function sentCheckWords(session: VerificationSession | null) {
  const submission = submissionState(session);
  if (submission === 'processing') {
    return {title: tr('station.sent.processing'), line: tr('station.sent.processingLine')};
  }
  if (session?.status === 'MANUAL_REVIEW') {
    return {title: tr('station.sent.review'), line: tr('station.sent.reviewLine')};
  }
  if (submission === 'decided') {
    const title = tr(session?.status === 'COMPLETED' ? 'station.state.verified' : 'station.sent.decided');
    return {title, line: tr('station.sent.decidedLine')};
  }
  return {title: tr('station.sent.sent'), line: tr('station.sent.sentLine')};
}
