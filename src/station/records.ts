import {type AnyRecord, asList, asNumber, asRecord, asText, isRecord} from '../core/readers';

/** Reads the tablet's approval, from the server's answer or from the tablet's storage. */
export const readEnrolment = (record: AnyRecord) => ({
  deviceId: asText(record.deviceId),
  keyId: asText(record.keyId),
  /** The name of the station's key in the tablet's key store. */
  alias: asText(record.alias),
  label: asText(record.label),
  organizationId: asText(record.organizationId),
  organizationName: asText(record.organizationName),
  securityLevel: asText(record.securityLevel),
  enrolledAt: asText(record.enrolledAt),
});
export type StationEnrolment = ReturnType<typeof readEnrolment>;

const readMember = (record: AnyRecord) => ({
  id: asText(record.id),
  fullName: asText(record.fullName),
  memberNumber: asText(record.memberNumber),
  phoneHint: asText(record.phoneHint),
  hasPhone: record.hasPhone === true,
  kycStatus: asText(record.kycStatus),
  /** False when the ID number is missing from the member's record. */
  detailsReady: record.detailsReady !== false,
  /** The member is the officer who is signed in. */
  isYou: record.isYou === true,
});
export type StationMemberHit = ReturnType<typeof readMember>;

export const readMembers = (answer: unknown) => asList(answer, 'members').filter(isRecord).map(readMember);

const readCheck = (record: AnyRecord) => ({
  sessionId: asText(record.sessionId),
  memberName: asText(record.memberName),
  memberNumber: asText(record.memberNumber),
  status: asText(record.status),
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

/** An open election, and whether the member can vote in it here. */
const readElection = (record: AnyRecord) => ({
  id: asText(record.id),
  title: asText(record.title),
  /** "ready", "voted", or another word if the member can't vote. */
  state: asText(record.state),
  reason: asText(record.reason),
  needsFace: record.needsFace === true,
  needsDocument: record.needsDocument === true,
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
