import {useEffect, useEffectEvent, useState} from 'react';
import {AppState} from 'react-native';
import {useStore} from 'zustand';
import {useInView} from '../../core/asking/useInView';
import {useAuthStore} from '../../core/session/session';
import {useInFront} from '../../core/ways/useInFront';
import type {UploadKind} from '../identityRecords';
import {type IdentityStepKey, isRegisteredWithMrz} from '../identitySteps';
import {useKYCStore} from '../kycStore';
import {livenessRecheck} from '../review/livenessRecheck';
import {effectiveIdPhotos, type MissingItem, missingEvidence} from '../review/missingEvidence';
import {anyChecking, reviewChecks} from '../review/reviewChecks';
import {kindOf} from '../uploads/summariseUploads';
import {holdsUp, uploadQueue} from '../uploads/uploadQueue';
import {useAfterUpload, useUploads} from '../uploads/useUploads';
import {summariseSteps} from '../verification/summariseSteps';
import {idPhotosMissing, submissionState} from '../verification/VerificationSession';
import {Submission, type SubmissionView} from './Submission';

/** The first look comes soon: it tells that the server has begun. */
const FIRST_LOOK_MS = 1000;
const FOLLOW_EVERY_MS = 5000;
const FOLLOW_FOR_MS = 600_000;
const CHECKS_EVERY_MS = 6000;
const CHECKS_FOR_MS = 120_000;

/** Asks again and again while `active` and in view, for a while. One question that fails is simply asked again. */
function usePoll(active: boolean, ask: () => Promise<unknown>, everyMs: number, forMs: number) {
  const inFront = useInFront();
  const askNow = useEffectEvent(ask);
  useEffect(() => {
    if (!active) return;
    const endsAt = Date.now() + forMs;
    let isAsking = false;
    const look = async () => {
      if (isAsking || !inFront() || AppState.currentState !== 'active') return;
      isAsking = true;
      await askNow().catch(() => {});
      isAsking = false;
    };
    const first = setTimeout(look, FIRST_LOOK_MS);
    const polling = setInterval(() => {
      if (Date.now() > endsAt) clearInterval(polling);
      else void look();
    }, everyMs);
    return () => {
      clearTimeout(first);
      clearInterval(polling);
    };
  }, [active, everyMs, forMs, inFront]);
}

const EVIDENCE: Partial<Record<IdentityStepKey, UploadKind>> = {
  selfie_with_id: 'selfie',
  liveness: 'liveness-video',
};

/** What follows from what the server has, for the page that sends it for review. */
function useStanding(view: SubmissionView) {
  const {phase, session, idPhotos, photosMissingSince, livenessCheck, checkAskedAt} = view;
  const user = useAuthStore(state => state.user);
  const chipReadOnPhone = useKYCStore(check => check.chipSummary !== null);
  const uploads = useUploads();
  const registeredWithMrz = isRegisteredWithMrz(user);
  const verified = user?.kycStatus === 'VERIFIED' || session?.status === 'COMPLETED';
  const submission = submissionState(session);
  const photos = effectiveIdPhotos(idPhotos, photosMissingSince, uploads.jobs);
  const completedSteps = session?.completedSteps ?? {};
  // What has just arrived isn't missing, though the page hasn't read so yet. The server may refuse photos of the card.
  const hasArrived = ({step}: MissingItem) => uploads.sent.some(job => kindOf(job) === EVIDENCE[step.key]);
  const missing = session
    ? missingEvidence(session, registeredWithMrz, photos).filter(item => !hasArrived(item))
    : [];
  const checks = reviewChecks({
    session,
    // From the moment it's sent the checks run, also before the server has said so.
    submission: phase.kind === 'submitting' ? 'processing' : submission,
    registeredWithMrz,
    registrationAgreement: user?.scanAgreement,
    chipReadOnPhone,
  });
  // A step's record is there before its photos or its recording.
  const withEvidence = Object.entries(completedSteps).filter(
    ([key]) => !missing.some(({step}) => step.key === key),
  );
  const recheck = livenessRecheck(livenessCheck ?? completedSteps.liveness?.serverCheck);
  // She has done it anew since: what was wrong with the recording before no longer counts.
  const isDoneAnew = uploads.sent.some(
    job => kindOf(job) === 'liveness-video' && (job.finishedAt ?? 0) > checkAskedAt,
  );
  const needsRedo = recheck.state === 'failed' && !uploads.byStep.liveness && !isDoneAnew;
  return {
    uploads,
    verified,
    submission,
    completedSteps,
    checks,
    waitingOnServer: anyChecking(checks),
    rows: summariseSteps({
      completedSteps: Object.fromEntries(withEvidence),
      submission,
      registeredWithMrz,
      verified,
      uploadsByStep: uploads.byStep,
      idPhotosMissing: idPhotosMissing(photos),
    }).rows.slice(0, -1),
    missing,
    needsPhotos: idPhotosMissing(photos) && !uploads.byStep.document_capture,
    redoLiveness: needsRedo ? recheck.words : undefined,
  };
}

/** Sends the member's session and follows it, while its page is open. */
export function useSubmission() {
  const [submission] = useState(() => new Submission());
  const view = useStore(submission.store);
  const {phase, session} = view;
  const standing = useStanding(view);

  useEffect(() => {
    submission.open();
    return () => submission.close();
  }, [submission]);

  // The officer may have decided while the phone lay in a pocket.
  useInView(() => submission.load());

  usePoll(
    phase.kind === 'submitting' && session !== null,
    () => submission.follow(),
    FOLLOW_EVERY_MS,
    FOLLOW_FOR_MS,
  );
  usePoll(
    phase.kind === 'result' && standing.waitingOnServer && session !== null,
    () => submission.refreshSteps(),
    CHECKS_EVERY_MS,
    CHECKS_FOR_MS,
  );

  useAfterUpload(standing.uploads.sent, () => submission.load());

  // What didn't arrive may go out again by itself, with the line back; she has asked for the rest already.
  useEffect(() => {
    if (phase.kind !== 'uploadsFailed') return;
    return uploadQueue.subscribe(jobs => {
      // After two minutes nobody waits for what is still on its way, until it has arrived.
      const isLeft = jobs.some(job => holdsUp(job) && (phase.timedOut || job.status === 'failed'));
      if (!isLeft) void submission.send();
    });
  }, [phase, submission]);

  const isSendingStill = standing.uploads.jobs.some(holdsUp);
  return {
    ...view,
    ...standing,
    handling: submission,
    /** With something on its way the send waits for it, and looks again. */
    sendDisabled: standing.missing.length > 0 && !isSendingStill,
  };
}
export type SubmissionPage = ReturnType<typeof useSubmission>;
