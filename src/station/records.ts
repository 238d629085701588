import {type AnyRecord, asList, asNumber, asRecord, asText, isRecord} from '../core/readers';

/** Reads the tablet's approval, from the server's answer or from the tablet's storage. */
export const readEnrolment = (told: AnyRecord) => ({
  deviceId: asText(told.deviceId),
  keyId: asText(told.keyId),
  /** The name of the station's key in the tablet's key store. */
  alias: asText(told.alias),
  label: asText(told.label),
  organizationId: asText(told.organizationId),
  organizationName: asText(told.organizationName),
  securityLevel: asText(told.securityLevel),
  enrolledAt: asText(told.enrolledAt),
});
export type StationEnrolment = ReturnType<typeof readEnrolment>;

const readMember = (told: AnyRecord) => ({
  id: asText(told.id),
  fullName: asText(told.fullName),
  memberNumber: asText(told.memberNumber),
  phoneHint: asText(told.phoneHint),
  hasPhone: told.hasPhone === true,
  kycStatus: asText(told.kycStatus),
  /** False when the ID number is missing from the member's record. */
  detailsReady: told.detailsReady !== false,
  /** The member is the officer who is signed in. */
  isYou: told.isYou === true,
});
export type StationMemberHit = ReturnType<typeof readMember>;

export const readMembers = (answer: unknown) => asList(answer, 'members').filter(isRecord).map(readMember);

const readCheck = (told: AnyRecord) => ({
  sessionId: asText(told.sessionId),
  memberName: asText(told.memberName),
  memberNumber: asText(told.memberNumber),
  status: asText(told.status),
});

/** Reads the station's figures for today. */
export function readStatus(answer: unknown) {
  const {checksToday, mineToday, votesToday, recent} = asRecord(answer);
  return {
    checksToday: asNumber(checksToday) ?? 0,
    mineToday: asNumber(mineToday) ?? 0,
    votesToday: asNumber(votesToday) ?? 0,
    recent: asList(recent).filter(isRecord).map(readCheck),
  };
}
export type StationStatus = ReturnType<typeof readStatus>;

/** An election that a member could vote in here. */
const readElection = (told: AnyRecord) => ({
  id: asText(told.id),
  title: asText(told.title),
  /** "ready", "voted" or another word. */
  state: asText(told.state),
  reason: asText(told.reason),
  needsFace: told.needsFace === true,
  needsDocument: told.needsDocument === true,
});
export type StationElectionOption = ReturnType<typeof readElection>;

export const readElections = (answer: unknown) =>
  asList(answer, 'elections').filter(isRecord).map(readElection);

/** One member's vote on this tablet, from the checks to the cast. */
export interface StationVote {
  checkId: string;
  member: StationMemberHit;
  electionId: string;
  electionTitle: string;
  needsFace: boolean;
  needsDocument: boolean;
  facePassed: boolean;
  documentPassed: boolean;
  /** The token for casting one ballot; null before the hand-over. */
  token: string | null;
}
