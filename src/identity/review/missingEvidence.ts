import {tr} from '../../i18n';
import {IDENTITY_STEPS, type IdentityStepEntry, type IdentityStepKey} from '../identitySteps';
import '../texts/uploads';
import {kindOf} from '../uploads/summariseUploads';
import type {UploadJob} from '../uploads/uploadQueue';
import type {IdPhotos, VerificationSession} from '../verification/VerificationSession';

/** Something that the server needs before it can check a session, and the step that provides it. */
export interface MissingItem {
  step: IdentityStepEntry;
  what: string;
}

const item = (key: IdentityStepKey, what: string): MissingItem => ({
  step: IDENTITY_STEPS.find(step => step.key === key)!,
  what,
});

/** Returns what is missing before a session can be sent. The fingerprint is never required. */
export function missingEvidence(
  {completedSteps, documentFrontUrl, selfieUrl, livenessVideoUrl}: VerificationSession,
  registeredWithMrz: boolean,
  idPhotos?: IdPhotos | null,
): MissingItem[] {
  const isDone = (key: string) => completedSteps[key]?.completed === true;
  const {recordingUrl, imageUrl} = completedSteps.liveness?.evidence ?? {};
  const missing: MissingItem[] = [];
  if (!registeredWithMrz && !isDone('personal_info') && !isDone('personal_details')) {
    missing.push(item('personal_info', tr('kyc.gate.personal')));
  }
  if (idPhotos) {
    if (!idPhotos.usable) missing.push(item('document_capture', tr('kyc.gate.idPhotos')));
  } else if (!registeredWithMrz && !documentFrontUrl) {
    missing.push(item('document_capture', tr('kyc.gate.front')));
  }
  if (!selfieUrl) missing.push(item('selfie_with_id', tr('kyc.gate.selfie')));
  if (!livenessVideoUrl && !recordingUrl && !imageUrl) {
    missing.push(item('liveness', tr('kyc.gate.liveness')));
  }
  return missing;
}

export const isCardPhoto = (job: UploadJob) => ['doc-front', 'doc-back'].includes(kindOf(job));

/**
 * Returns the state of the card's photos. After a refusal they count as unusable until a new photo has
 * arrived; the step's record alone isn't enough.
 */
export function effectiveIdPhotos(
  idPhotos: IdPhotos | null,
  missingSince: number | null,
  jobs: UploadJob[],
): IdPhotos | null {
  const hasNewOnes = jobs.some(
    job => isCardPhoto(job) && job.status === 'done' && (job.finishedAt ?? 0) > (missingSince ?? 0),
  );
  if (missingSince === null || hasNewOnes) return idPhotos;
  const {front = false, back = false, source = null} = idPhotos ?? {};
  return {front, back, source, usable: false};
}
