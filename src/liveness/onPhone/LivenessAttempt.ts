import type {WorkOwner} from '../../core/session/WorkOwner';
import type {Challenge} from '../engine/challenges';
import type {LivenessEngine} from '../engine/LivenessEngine';
import type {EngineLog} from '../engine/records';
import type {LivenessNonce} from '../proof/livenessService';
import type {RecordingResult} from '../recording/LivenessRecorder';
import type {ChallengeWords} from '../words/challengeWords';
import type {ListenerReport} from '../words/WordListener';

/**
 * When each stage was reached, on the clock of `nowMs`. After a restart, all times but `firstBaseline` are those of the new
 * moves.
 */
export interface AttemptMarks {
  firstBaseline: number | null;
  baselineStart: number | null;
  baselineDone: number | null;
  firstChallenge: number | null;
  lastPass: number | null;
  wordsShown: number | null;
  voiceEnd: number | null;
  finished: number | null;
}

export interface VoiceResult {
  /** "device" when the phone heard every word. */
  method: 'device' | 'unchecked';
  heardOnDevice: string[];
}

/** One check from "Start" to its end, with all that its log for the server needs. */
export interface LivenessAttempt {
  /** The verification session and the member at "Start". Results are saved only for these. */
  sessionId: string | null;
  owner: WorkOwner;
  startedMono: number;
  nonce: LivenessNonce | null;
  nonceError: string | null;
  serverChallengesRejected: boolean;
  challenges: Challenge[];
  challengeSource: 'server' | 'device';
  engine: LivenessEngine;
  wordsPromise: Promise<ChallengeWords>;
  words: ChallengeWords | null;
  speechAvailable: boolean;
  marks: AttemptMarks;
  restarts: number;
  frames: number;
  firstFrameAt: number | null;
  /** How long the first snapshots and face detections took, in milliseconds. */
  snapMs: number[];
  detectMs: number[];
  isFinishing: boolean;
  engineLog: EngineLog | null;
  recording: RecordingResult | null;
  recordingStartedAt: number | null;
  recordingStartedMono: number | null;
  recordingStoppedAt: number | null;
  listenerReport: ListenerReport | null;
  voice: VoiceResult | null;
}

type AttemptStart = Pick<
  LivenessAttempt,
  | 'sessionId'
  | 'owner'
  | 'startedMono'
  | 'nonce'
  | 'nonceError'
  | 'serverChallengesRejected'
  | 'challenges'
  | 'challengeSource'
  | 'engine'
  | 'wordsPromise'
  | 'speechAvailable'
>;

export const newAttempt = (start: AttemptStart, baselineStart: number): LivenessAttempt => ({
  ...start,
  words: null,
  marks: {
    firstBaseline: baselineStart,
    baselineStart,
    baselineDone: null,
    firstChallenge: null,
    lastPass: null,
    wordsShown: null,
    voiceEnd: null,
    finished: null,
  },
  restarts: 0,
  frames: 0,
  firstFrameAt: null,
  snapMs: [],
  detectMs: [],
  isFinishing: false,
  engineLog: null,
  recording: null,
  recordingStartedAt: null,
  recordingStartedMono: null,
  recordingStoppedAt: null,
  listenerReport: null,
  voice: null,
});
