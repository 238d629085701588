import {asList, asNumber, asRecord, asText, isRecord} from '../core/readers';

/** This tablet as the server has approved it. */
export interface StationEnrolment {
  deviceId: string;
  keyId: string;
  /** The name of the station's key in the tablet's key store. */
  alias: string;
  label: string;
  organizationId: string;
  organizationName: string;
  securityLevel: string;
  enrolledAt: string;
}

export interface StationMemberHit {
  id: string;
  fullName: string;
  memberNumber: string;
  phoneHint: string;
  hasPhone: boolean;
  kycStatus: string;
  /** False when the ID number is missing from the member's record. */
  detailsReady: boolean;
  /** The member is the officer who is signed in. */
  isYou: boolean;
}

export interface StationStatus {
  checksToday: number;
  mineToday: number;
  votesToday: number;
  recent: {sessionId: string; memberName: string; memberNumber: string; status: string}[];
}

/** An election that a member could vote in here. */
export interface StationElectionOption {
  id: string;
  title: string;
  /** "ready", "voted" or another word. */
  state: string;
  reason: string;
  needsFace: boolean;
  needsDocument: boolean;
}

/** A member's way to the ballot on this tablet. */
export interface StationVote {
  checkId: string;
  member: StationMemberHit;
  electionId: string;
  electionTitle: string;
  needsFace: boolean;
  needsDocument: boolean;
  facePassed: boolean;
  documentPassed: boolean;
  /** Casts one ballot; there is none before the hand-over. */
  token: string | null;
}

export const readMembers = (answer: unknown): StationMemberHit[] =>
  asList(answer, 'members')
    .filter(isRecord)
    .map(member => ({
      id: asText(member.id),
      fullName: asText(member.fullName),
      memberNumber: asText(member.memberNumber),
      phoneHint: asText(member.phoneHint),
      hasPhone: member.hasPhone === true,
      kycStatus: asText(member.kycStatus),
      detailsReady: member.detailsReady !== false,
      isYou: member.isYou === true,
    }));

export function readStatus(answer: unknown): StationStatus {
  const {checksToday, mineToday, votesToday, recent} = asRecord(answer);
  return {
    checksToday: asNumber(checksToday) ?? 0,
    mineToday: asNumber(mineToday) ?? 0,
    votesToday: asNumber(votesToday) ?? 0,
    recent: asList(recent)
      .filter(isRecord)
      .map(check => ({
        sessionId: asText(check.sessionId),
        memberName: asText(check.memberName),
        memberNumber: asText(check.memberNumber),
        status: asText(check.status),
      })),
  };
}

export const readElections = (answer: unknown): StationElectionOption[] =>
  asList(answer, 'elections')
    .filter(isRecord)
    .map(election => ({
      id: asText(election.id),
      title: asText(election.title),
      state: asText(election.state),
      reason: asText(election.reason),
      needsFace: election.needsFace === true,
      needsDocument: election.needsDocument === true,
    }));
