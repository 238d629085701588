import type {Context} from 'hono';
import {notFound, Refusal} from '../core/answers';
import {DAY, isoNow, nowIn} from '../core/clock';
import type {RequestEnv} from '../core/server';
import {type Member, memberById} from '../members';
import {sampleId} from '../sample/people';
import type {World} from '../world';
import type {Finding} from './findings';
import type {LivenessNonce} from './liveness';

export const STEPS = [
  'personal_info',
  'document_capture',
  'selfie_with_id',
  'liveness',
  'biometric_attestation',
  'review_submit',
] as const;
export type Step = (typeof STEPS)[number];

export interface StepRecord {
  completed: true;
  completedAt: string;
  data?: unknown;
}

/** A photo or recording as it came in, and what the server will find in it. */
export interface Evidence {
  url: string;
  at: number;
  finding: Finding;
}

/** One attempt of one member to have her identity verified. */
export interface VerificationSession {
  id: string;
  memberId: string;
  /** The officer who checks the member at a polling station, and may send photos for her. */
  officerId?: string;
  status:
    | 'PENDING'
    | 'PROCESSING'
    | 'ML_COMPLETE'
    | 'MANUAL_REVIEW'
    | 'REVISION_REQUESTED'
    | 'COMPLETED'
    | 'REJECTED'
    | 'FAILED';
  level: string;
  createdAt: string;
  completedAt?: string;
  reviewedAt?: string;
  reviewNotes?: string;
  completedSteps: Partial<Record<Step, StepRecord>>;
  evidence: Partial<Record<'front' | 'back' | 'selfie' | 'recording', Evidence>>;
  /** When new photos of the card were asked for. Older ones don't count. */
  wantsCardSince?: number;
  /** Handed out for liveness checks, each valid for one recording. */
  livenessNonces?: LivenessNonce[];
  /** When the automatic checks begin and end, and what they find. */
  checks?: {startedAt: number; endsAt: number; finding: Finding};
}

/** True while the member can do steps or repeat them. */
export const acceptsEvidence = ({status}: VerificationSession) =>
  status === 'PENDING' || status === 'REVISION_REQUESTED';
const isOver = ({status}: VerificationSession) => ['COMPLETED', 'REJECTED', 'FAILED'].includes(status);

/**
 * True while the member can go on with this session. A session that she hasn't sent for review ends after a day; one
 * under review, or with changes asked for, doesn't.
 */
export const isCurrent = (world: World, session: VerificationSession) =>
  !isOver(session) && (session.status !== 'PENDING' || nowIn(world) - Date.parse(session.createdAt) < DAY);

export const sessionsOf = (world: World, {profile}: Member) =>
  world.verificationSessions.filter(({memberId}) => memberId === profile.id).reverse();

export function beginSession(world: World, {profile}: Member, level: string): VerificationSession {
  const session: VerificationSession = {
    id: crypto.randomUUID(),
    memberId: profile.id,
    status: 'PENDING',
    level,
    createdAt: isoNow(world),
    completedSteps: {},
    evidence: {},
  };
  world.verificationSessions.push(session);
  return session;
}

export function sessionIn(world: World, {req, var: {member}}: Context<RequestEnv>) {
  const {id: userId} = member.profile;
  const session = world.verificationSessions.find(
    ({id, memberId, officerId}) => id === req.param('id') && (memberId === userId || officerId === userId),
  );
  if (!session) throw notFound('There is no such verification session.');
  return session;
}

export function openSessionIn(world: World, context: Context<RequestEnv>) {
  const session = sessionIn(world, context);
  if (!acceptsEvidence(session)) {
    throw new Refusal(409, 'session_closed', 'This was already sent for review.');
  }
  if (!isCurrent(world, session)) {
    throw new Refusal(409, 'session_closed', 'This check was begun more than a day ago. Start again.');
  }
  return session;
}

export const memberIn = (world: World, {memberId}: VerificationSession) => memberById(world, memberId)!;

const allSteps = (at: string) =>
  Object.fromEntries(STEPS.map(step => [step, {completed: true as const, completedAt: at}]));

export const sampleVerificationSessions = (): VerificationSession[] => [
  {
    id: '5e550000-0000-4000-8000-000000000001',
    memberId: sampleId('chebet'),
    status: 'ML_COMPLETE',
    level: 'ENHANCED',
    createdAt: '2026-09-14T09:41:00.000Z',
    completedSteps: allSteps('2026-09-14T10:05:00.000Z'),
    evidence: {},
    checks: {
      startedAt: Date.parse('2026-09-14T10:05:00.000Z'),
      endsAt: Date.parse('2026-09-14T10:05:14.000Z'),
      finding: 'fine',
    },
  },
  {
    id: '5e550000-0000-4000-8000-000000000002',
    memberId: sampleId('daudi'),
    status: 'REJECTED',
    level: 'ENHANCED',
    createdAt: '2026-08-20T07:02:00.000Z',
    reviewedAt: '2026-08-21T11:15:00.000Z',
    reviewNotes: 'The photo on the card is covered by light. Please photograph it again in the shade.',
    completedSteps: allSteps('2026-08-20T07:30:00.000Z'),
    evidence: {},
    checks: {
      startedAt: Date.parse('2026-08-20T07:30:00.000Z'),
      endsAt: Date.parse('2026-08-20T07:30:12.000Z'),
      finding: 'document',
    },
  },
];
