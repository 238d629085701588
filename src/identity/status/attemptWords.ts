import {tr} from '../../i18n';
import {color} from '../../ui';
import type {ReviewChipProps} from '../kit/ReviewChip';
import type {CheckState} from '../review/reviewChecks';
import '../texts/status';
import {submissionState, type VerificationSession} from '../verification/VerificationSession';

type Chip = Omit<ReviewChipProps, 'style'>;

/** Returns the chip that says what became of an attempt. */
export function attemptChip(session: VerificationSession): Chip {
  switch (session.status) {
    case 'COMPLETED':
      return {label: tr('liveness.vs.chip.approved'), tone: 'brand', icon: 'check'};
    case 'REJECTED':
      return {label: tr('liveness.vs.chip.notApproved'), tone: 'danger'};
    case 'REVISION_REQUESTED':
      return {label: tr('liveness.vs.chip.changes'), tone: 'signal'};
  }
  switch (submissionState(session)) {
    case 'processing':
      return {label: tr('liveness.vs.chip.running'), tone: 'soft', dot: color.signal};
    case 'checked':
      return session.overallPassed === false
        ? {
            label: tr('liveness.vs.chip.failed'),
            tone: 'danger',
            accessibilityLabel: tr('liveness.vs.chip.failedA11y'),
          }
        : {label: tr('liveness.vs.chip.inReview'), tone: 'signal'};
    case 'closed':
      return {label: tr('liveness.vs.chip.closed'), tone: 'dashed'};
    default:
      return {label: tr('liveness.vs.chip.notSent'), tone: 'soft'};
  }
}

/** Returns the chip for one check of an attempt, shorter than in the list of the latest checks. */
export function checkChip(state: CheckState): Chip {
  switch (state) {
    case 'passed':
    case 'agrees':
      return {label: tr('liveness.vs.mini.passed'), tone: 'brand'};
    case 'failed':
      return {
        label: tr('liveness.vs.mini.failed'),
        tone: 'danger',
        accessibilityLabel: tr('liveness.vs.mini.failedA11y'),
      };
    case 'officer':
      return {label: tr('liveness.vs.mini.officer'), tone: 'outline'};
    case 'checking':
      return {label: tr('liveness.vs.mini.checking'), tone: 'amber'};
    case 'notRun':
      return {label: tr('liveness.vs.mini.notRun'), tone: 'dashed'};
    default:
      return {label: tr('liveness.vs.mini.notYet'), tone: 'soft'};
  }
}

/** How thoroughly an identity was verified, by the server's name for the level. */
const VERIFICATION_LEVELS = {
  NONE: ['liveness.vs.level.none', 0],
  BASIC: ['liveness.vs.level.basic', 1],
  STANDARD: ['liveness.vs.level.standard', 2],
  ENHANCED: ['liveness.vs.level.enhanced', 3],
  FULL: ['liveness.vs.level.full', 3],
  BIOMETRIC: ['liveness.vs.level.verified', 3],
} as const;

const isLevel = (word: string): word is keyof typeof VERIFICATION_LEVELS =>
  Object.hasOwn(VERIFICATION_LEVELS, word);

export function verificationLevel(word: string | null | undefined) {
  const [key, number] = VERIFICATION_LEVELS[word && isLevel(word) ? word : 'NONE'];
  return {name: tr(key), number};
}

/** Returns the name of the level that an attempt asked for. An unknown one stays as it is. */
export function levelOfAttempt(word: string | null | undefined) {
  if (!word) return tr('liveness.vs.level.standard');
  return isLevel(word) ? tr(VERIFICATION_LEVELS[word][0]) : word;
}
