import {ApiError} from '../core/api/ApiError';
import type {UserProfile} from '../core/session/UserProfile';
import {type TextKey, tr} from '../i18n';
import type {StationEnrolment, StationMemberHit, StationVote} from './records';
import './texts';

/** The fewest characters of a search, and of the reason for a confirmation in person. */
export const MIN_SEARCH_LENGTH = 3;
export const MIN_REASON_LENGTH = 5;
/** How long the receipt stays before the tablet goes back to the officer. */
export const RECEIPT_SECONDS = 60;
/** After this time without a touch the marks are hidden: the member may have walked away. */
export const IDLE_SECONDS = 120;
/** How long the member then has to say that she is still voting. */
export const ANSWER_SECONDS = 60;

/** How the officer has made sure that this is the member. */
export type StationConfirmation = {method: 'SMS_CODE'; code: string} | {method: 'IN_PERSON'; reason: string};

interface ConfirmationForm {
  mode: 'code' | 'inPerson';
  code: string;
  reason: string;
}

/** Returns the confirmation or, as a text, what is missing for it. */
export function confirmationFrom({mode, code, reason}: ConfirmationForm): StationConfirmation | string {
  if (mode === 'code') {
    const digits = code.replace(/\D/g, '');
    return digits.length === 6 ? {method: 'SMS_CODE', code: digits} : tr('station.confirm.needCode');
  }
  const words = reason.trim().replace(/\s+/g, ' ');
  return words.length >= MIN_REASON_LENGTH
    ? {method: 'IN_PERSON', reason: words}
    : tr('station.confirm.needReason', {n: MIN_REASON_LENGTH});
}

type MemberAction = {kind: 'vote' | 'check'} | {kind: 'blocked'; reason: string};

/** Returns what the station can do for a member. */
export function memberAction({isYou, kycStatus, detailsReady}: StationMemberHit): MemberAction {
  if (isYou) return {kind: 'blocked', reason: tr('station.block.you')};
  if (kycStatus === 'VERIFIED') return {kind: 'vote'};
  return detailsReady ? {kind: 'check'} : {kind: 'blocked', reason: tr('station.block.noId')};
}

/** Returns the next step before a ballot: the face, then the card, then the hand-over. */
export function nextVoteStep(vote: Omit<StationVote, 'token'>): 'face' | 'id' | 'handOver' {
  if (vote.needsFace && !vote.facePassed) return 'face';
  return vote.needsDocument && !vote.documentPassed ? 'id' : 'handOver';
}

export type StationLock = 'not-staff' | 'no-module' | 'not-enrolled' | 'other-org' | 'revoked' | 'ready';

interface LockFacts {
  staff: boolean;
  /** True if the tablet can keep a station's key. */
  nativeKey: boolean;
  revoked: boolean;
}

/** Returns 'ready' if this officer may open station mode on this tablet, and otherwise why not. */
export function stationLock(
  enrolment: Pick<StationEnrolment, 'organizationId'> | null,
  user: Pick<UserProfile, 'organizationId'> | null,
  {staff, nativeKey, revoked}: LockFacts,
): StationLock {
  if (!staff) return 'not-staff';
  if (!nativeKey) return 'no-module';
  if (!enrolment) return 'not-enrolled';
  if (!user?.organizationId || user.organizationId !== enrolment.organizationId) return 'other-org';
  return revoked ? 'revoked' : 'ready';
}

/** True if the server no longer accepts the station's key. A key that the tablet itself has lost doesn't count. */
export const isRevoked = (keyRefusal: string | null) => keyRefusal !== null && keyRefusal !== 'no_key';

export const stationBarText = ({organizationName, label}: StationEnrolment) =>
  tr('station.bar', {org: organizationName, label});

const ERRORS: Record<string, TextKey> = {
  station_code_invalid: 'station.err.codeInvalid',
  station_key_not_hardware: 'station.err.noChip',
  attestation_refused: 'station.err.attestation',
  station_device_required: 'station.err.notApproved',
  app_signature_invalid: 'station.err.notApproved',
  station_staff_only: 'station.err.staffOnly',
};

export function stationErrorText(error: unknown): string {
  const key = error instanceof ApiError ? ERRORS[error.code ?? ''] : undefined;
  if (key) return tr(key);
  return (error instanceof Error && error.message) || tr('common.errorRetry');
}
