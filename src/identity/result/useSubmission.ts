import {useEffect, useEffectEvent, useState} from 'react';
import {AppState} from 'react-native';
import {useStore} from 'zustand';
import {useInFront} from '../../core/navigation/useInFront';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {RETRY_PACE, useRetryWhile} from '../../core/requests/useRetryWhile';
import {useAuthStore} from '../../core/session/session';
import type {UploadKind} from '../identityRecords';
import {type IdentityStepKey, isRegisteredWithMrz} from '../identitySteps';
import {useKYCStore} from '../kycStore';
import {livenessRecheck} from '../review/livenessRecheck';
import {effectiveIdPhotos, isCardPhoto, type MissingItem, missingEvidence} from '../review/missingEvidence';
import {anyChecking, reviewChecks} from '../review/reviewChecks';
import {kindOf} from '../uploads/summariseUploads';
import {blocksReview, uploadQueue} from '../uploads/uploadQueue';
import {useAfterUpload, useUploads} from '../uploads/useUploads';
import {summariseSteps} from '../verification/summariseSteps';
import {idPhotosMissing, submissionState} from '../verification/VerificationSession';
import {Submission, type SubmissionView} from './Submission';

/** The first request comes soon, to learn that the server has begun. */
const FIRST_POLL_MS = 1000;
const FOLLOW_EVERY_MS = 5000;
const FOLLOW_FOR_MS = 600_000;
const CHECKS_EVERY_MS = 6000;
const CHECKS_FOR_MS = 120_000;

/** Repeats a request while `active` and in view, for `forMs` at most. A failed request is simply repeated. */
function usePoll(active: boolean, request: () => Promise<unknown>, everyMs: number, forMs: number) {
  const inFront = useInFront();
  const sendRequest = useEffectEvent(request);
  useEffect(() => {
    if (!active) return;
    const endsAt = Date.now() + forMs;
    let isRequesting = false;
    const poll = async () => {
      if (isRequesting || !inFront() || AppState.currentState !== 'active') return;
      isRequesting = true;
      await sendRequest().catch(() => {});
      isRequesting = false;
    };
    const first = setTimeout(poll, FIRST_POLL_MS);
    const polling = setInterval(() => {
      if (Date.now() > endsAt) clearInterval(polling);
      else void poll();
    }, everyMs);
    return () => {
      clearTimeout(first);
      clearInterval(polling);
    };
  }, [active, everyMs, forMs, inFront]);
}

/** The upload that proves a step. */
const EVIDENCE_UPLOADS: Partial<Record<IdentityStepKey, UploadKind>> = {
  selfie_with_id: 'selfie',
  liveness: 'liveness-video',
};

/**
 * Returns which steps and checks are done, running or missing, according to the session, the uploads and the profile.
 */
function useSubmissionStatus(view: SubmissionView) {
  const {phase, session, idPhotos, photosMissingSince, livenessCheck, checkAskedAt} = view;
  const user = useAuthStore(state => state.user);
  const chipReadOnPhone = useKYCStore(check => check.chipSummary !== null);
  const uploads = useUploads();
  const registeredWithMrz = isRegisteredWithMrz(user);
  const verified = user?.kycStatus === 'VERIFIED' || session?.status === 'COMPLETED';
  const submission = submissionState(session);
  const photos = effectiveIdPhotos(idPhotos, photosMissingSince, uploads.jobs);
  const completedSteps = session?.completedSteps ?? {};
  // A selfie or recording that has just arrived isn't missing, even before the session is read again. Photos
  // of the card may still be refused.
  const hasArrived = ({step}: MissingItem) =>
    uploads.sent.some(job => kindOf(job) === EVIDENCE_UPLOADS[step.key]);
  const missing = session
    ? missingEvidence(session, registeredWithMrz, photos).filter(item => !hasArrived(item))
    : [];
  const isSending = phase.kind === 'submitting';
  const checks = reviewChecks({
    // Until the server has confirmed the send, the session may still have the results of an earlier one.
    session: isSending && submission === 'notSent' ? null : session,
    completedSteps,
    // The checks count as running from the send on, before the server has confirmed it.
    submission: isSending ? 'processing' : submission,
    registeredWithMrz,
    registrationCardMatch: user?.scanAgreement,
    chipReadOnPhone,
  });
  // A step's record may arrive before its photos or recording. The step is done only when both have.
  const stepsWithEvidence = Object.entries(completedSteps).filter(
    ([key]) => !missing.some(({step}) => step.key === key),
  );
  const recheck = livenessRecheck(livenessCheck ?? completedSteps.liveness?.serverCheck);
  // Once the member has sent a new recording, the verdict on the earlier one no longer counts.
  const isRepeated = uploads.sent.some(
    job => kindOf(job) === 'liveness-video' && (job.finishedAt ?? 0) > checkAskedAt,
  );
  const needsRedo = recheck.state === 'failed' && !uploads.byStep.liveness && !isRepeated;
  return {
    uploads,
    verified,
    submission,
    completedSteps,
    checks,
    waitingOnServer: anyChecking(checks),
    rows: summariseSteps({
      completedSteps: Object.fromEntries(stepsWithEvidence),
      submission,
      registeredWithMrz,
      verified,
      uploadsByStep: uploads.byStep,
      idPhotosMissing: idPhotosMissing(photos),
    }).rows.slice(0, -1),
    missing,
    needsPhotos: idPhotosMissing(photos) && !uploads.byStep.document_capture,
    livenessRedoReasons: needsRedo ? recheck.words : undefined,
  };
}

/** Sends the member's session for review and follows it, while its page is open. */
export function useSubmission() {
  const [submission] = useState(() => new Submission());
  const view = useStore(submission.store);
  const {phase, session} = view;
  const status = useSubmissionStatus(view);

  useEffect(() => {
    submission.open();
    return () => submission.close();
  }, [submission]);

  // The officer may have decided while the page was out of view.
  useRefreshOnFocus(() => submission.load());

  usePoll(
    phase.kind === 'submitting' && session !== null,
    () => submission.follow(),
    FOLLOW_EVERY_MS,
    FOLLOW_FOR_MS,
  );
  usePoll(
    phase.kind === 'result' && status.waitingOnServer && session !== null,
    () => submission.refreshSteps(),
    CHECKS_EVERY_MS,
    CHECKS_FOR_MS,
  );

  useAfterUpload(status.uploads.sent, () => submission.load());
  // That request may fail, or come before the server has looked at a new photo of the card.
  const isCardMissing = status.missing.some(({step}) => step.key === 'document_capture');
  useRetryWhile(isCardMissing && status.uploads.sent.some(isCardPhoto), () => submission.load(), RETRY_PACE);

  // Once the connection is back, failed uploads are retried by themselves. Then continue the send that the
  // member asked for.
  useEffect(() => {
    if (phase.kind !== 'uploadsFailed') return;
    return uploadQueue.subscribe(jobs => {
      // After a timeout, send only once every upload has arrived. Otherwise `send` itself waits for running ones.
      const isBlocked = jobs.some(job => blocksReview(job) && (phase.timedOut || job.status === 'failed'));
      if (!isBlocked) void submission.send();
    });
  }, [phase, submission]);

  const isStillSending = status.uploads.jobs.some(blocksReview);
  return {
    ...view,
    ...status,
    actions: submission,
    /** False during an upload: the send waits for it, and then checks again what is missing. */
    sendDisabled: status.missing.length > 0 && !isStillSending,
  };
}
export type SubmissionPage = ReturnType<typeof useSubmission>;
