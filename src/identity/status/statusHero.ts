import {isInReview, type UserProfile} from '../../core/session/UserProfile';
import {tr} from '../../i18n';
import {IDENTITY_STEP_COUNT} from '../identitySteps';
import '../texts/status';
import {submissionState, type VerificationSession} from '../verification/VerificationSession';
import {verificationLevel} from './attemptWords';

interface StatusHeroInput {
  user: UserProfile | null;
  org: string;
  latest: VerificationSession | undefined;
  doneCount: number;
  loading: boolean;
  /** True if the member's attempts couldn't be read and none are known from before. */
  attemptsUnknown: boolean;
}

export interface StatusHero {
  chip: string;
  dot: boolean;
  title: string;
  line: string;
  stage: 0 | 1 | 2;
  /** The title of the button to the steps. A verified member has none. */
  action?: string;
}

/** Returns the texts about the member's status at the top of "My verification". */
export function statusHero({
  user,
  org,
  latest,
  doneCount,
  loading,
  attemptsUnknown,
}: StatusHeroInput): StatusHero {
  const verified = user?.kycStatus === 'VERIFIED';
  const submission = submissionState(latest);
  const isSent = submission === 'processing' || submission === 'checked';
  // Until the member's attempts are known, her profile tells whether she is under review.
  const isUnderReview = isSent || ((loading || attemptsUnknown) && isInReview(user));

  function chip() {
    if (verified) return tr('liveness.vs.chipHero.approved');
    if (submission === 'processing') return tr('liveness.vs.chipHero.running');
    if (submission === 'checked') return tr('liveness.vs.chipHero.finished');
    if (loading) return tr('liveness.vs.chipHero.reading');
    if (attemptsUnknown) return tr('liveness.vs.chipHero.unknown');
    return tr('liveness.vs.chipHero.steps', {done: doneCount, total: IDENTITY_STEP_COUNT});
  }

  return {
    ...titleAndLine(user, org, latest, isUnderReview),
    chip: chip(),
    dot: verified || isSent,
    stage: verified ? 2 : isUnderReview ? 1 : 0,
    action: verified ? undefined : actionFor(user, isUnderReview || submission !== 'notSent'),
  };
}

function titleAndLine(
  user: UserProfile | null,
  org: string,
  latest: VerificationSession | undefined,
  isUnderReview: boolean,
) {
  if (user?.kycStatus === 'VERIFIED') {
    const {name, number} = verificationLevel(user.verificationLevel);
    const line =
      number > 0
        ? tr('liveness.vs.line.verifiedLevel', {org, level: number, name: name.toLowerCase()})
        : tr('liveness.vs.line.verified', {org});
    return {title: tr('liveness.vs.hero.verified'), line};
  }
  if (latest?.status === 'REJECTED' || user?.kycStatus === 'REJECTED') {
    return {title: tr('liveness.vs.hero.notApproved'), line: tr('liveness.vs.line.notApproved')};
  }
  if (latest?.status === 'REVISION_REQUESTED') {
    return {title: tr('liveness.vs.hero.changes'), line: tr('liveness.vs.line.changes')};
  }
  if (submissionState(latest) === 'processing') {
    return {title: tr('liveness.vs.hero.running'), line: tr('liveness.vs.line.running')};
  }
  if (isUnderReview) {
    return {title: tr('liveness.vs.hero.review', {org}), line: tr('liveness.vs.line.review')};
  }
  return {title: tr('liveness.vs.hero.notYet'), line: tr('liveness.vs.line.notYet')};
}

function actionFor(user: UserProfile | null, wasSent: boolean) {
  if (user?.kycStatus === 'REJECTED') return tr('liveness.vs.action.again');
  return tr(wasSent ? 'liveness.vs.action.open' : 'liveness.vs.action.go');
}
