import {type BaselineSample, baselineSample, type EyeThresholds, measureBaseline} from './baseline';
import {followBlink} from './blink';
import {type ChallengeState, newChallengeState} from './ChallengeState';
import {ALL_CHALLENGES, type Challenge} from './challenges';
import {DEFAULT_CONFIG, type EngineConfig} from './config';
import {boxOf, chooseFace, couldBeSamePerson, countLargeFaces, iou} from './faces';
import {followHeadMove, mayStart} from './headMove';
import {RunLog} from './RunLog';
import type {
  Baseline,
  Box,
  EngineEvent,
  EngineFrame,
  EngineLog,
  EngineStatus,
  EngineView,
  FaceCount,
  FaceObservation,
  MoveView,
  Phase,
  Pose,
  Restart,
  RestartReason,
  YawSign,
} from './records';
import {roundIfKnown, roundToHundredths, roundToTenths} from './rounding';

interface EngineOptions {
  challenges: readonly Challenge[];
  config?: Partial<EngineConfig>;
  /** On the same clock as the frames. */
  deadline?: number | null;
  yawSign?: YawSign;
}

/** What the engine remembers during one run of the moves. A restart begins a new run. */
interface Run {
  baselineSamples: BaselineSample[];
  baseline: Baseline | null;
  eyes: EyeThresholds;
  index: number;
  passed: boolean[];
  justPassed: EngineView['justPassed'];
  challengeState: ChallengeState | null;
  /** The tracking id of the member's face. */
  trackingId: number | null;
  lastSeenT: number | null;
  lastBox: Box | null;
  lostSince: number | null;
  multiSince: number | null;
}

const newRun = (challenges: Challenge[], {blinkOpen, blinkClosed}: EngineConfig): Run => ({
  baselineSamples: [],
  baseline: null,
  eyes: {open: blinkOpen, closed: blinkClosed},
  index: 0,
  passed: challenges.map(() => false),
  justPassed: null,
  challengeState: null,
  trackingId: null,
  lastSeenT: null,
  lastBox: null,
  lostSince: null,
  multiSince: null,
});

/**
 * Decides, frame by frame, whether the member does what is asked of her. The engine has no clock and no
 * camera: the same frames always give the same outcome.
 */
export class LivenessEngine {
  private config: EngineConfig;
  private readonly challenges: Challenge[];
  /** 1 if the camera layer mirrors the picture, -1 if it doesn't. */
  private readonly yawSign: YawSign;
  private deadline: number | null;
  private readonly restarts: Restart[] = [];

  private phase: Phase = 'idle';
  private run: Run;
  private log: RunLog;

  private status: EngineStatus = 'noFace';
  private faceCount: FaceCount = 'none';
  private notice: EngineView['notice'] = null;
  private framesWithMany = 0;
  private analysedImage: EngineLog['analysedImage'] = null;
  private lastFace: FaceObservation | null = null;
  private lastFrameT: number | null = null;
  private frameGap = 0;
  private lastPose: Pose | null = null;
  private largeFaceCount = 0;

  constructor({challenges, config, deadline = null, yawSign = 1}: EngineOptions) {
    if (!challenges.length) throw new Error('LivenessEngine needs at least one challenge');
    this.challenges = [...challenges];
    this.config = {...DEFAULT_CONFIG, ...config};
    this.yawSign = yawSign;
    this.deadline = deadline;
    this.run = newRun(this.challenges, this.config);
    this.log = new RunLog(this.config.maxSamples);
  }

  get currentPhase(): Phase {
    return this.phase;
  }

  start(): void {
    if (this.phase !== 'idle') return;
    this.phase = 'baseline';
    this.status = 'lookStraight';
  }

  /** Call this once the recording runs: moves made before don't count. `origin` is the recording's start. */
  setRecordingOrigin(origin: number): void {
    if (this.phase !== 'challenge' && this.phase !== 'monitor') return;
    this.log.begin(origin);
    const {challengeState} = this.run;
    if (challengeState) challengeState.startedT = Math.max(challengeState.startedT, origin);
  }

  /** Skips a move that the member can't make, or stops asking her to look straight and keep still. */
  skipStep(): EngineEvent[] {
    if (this.phase === 'baseline') {
      // From now on, accept any baseline, even if the head is turned or trembles.
      const noLimits = {baselineMaxYaw: Infinity, baselineMaxPitch: Infinity, baselineMaxSpread: Infinity};
      this.config = {...this.config, ...noLimits};
    }
    const events: EngineEvent[] = [];
    if (this.phase === 'challenge' && this.log.hasBegun) this.goToNextChallenge(this.lastFrameT!, events);
    return events;
  }

  finish(): void {
    if (['baseline', 'challenge', 'monitor'].includes(this.phase)) this.phase = 'finished';
    this.status = 'finished';
  }

  setDeadline(deadline: number | null): void {
    this.deadline = deadline;
  }

  push({t, imageWidth, imageHeight, faces}: EngineFrame): EngineEvent[] {
    if (this.phase === 'finished' || this.phase === 'expired') return [];
    this.frameGap = this.lastFrameT === null ? 0 : t - this.lastFrameT;
    this.lastFrameT = t;
    if (imageWidth > 0 && imageHeight > 0) this.analysedImage = [imageWidth, imageHeight];
    if (this.notice && t > this.notice.until) this.notice = null;
    const {justPassed} = this.run;
    if (justPassed && t - justPassed.t > this.config.passFlashMs) this.run.justPassed = null;
    if (this.deadline !== null && t > this.deadline && this.phase !== 'idle') {
      this.phase = 'expired';
      this.status = 'expired';
      return [{type: 'expired', t}];
    }

    const face = this.updateFaces(faces ?? [], imageWidth);
    if (this.phase === 'idle') {
      this.status = this.problemOf(face) ?? this.sizeHint(face, imageWidth) ?? 'faceFound';
      return [];
    }
    const events: EngineEvent[] = [];
    if (this.phase === 'baseline') this.updateBaseline(face, imageWidth, t, events);
    else this.watch(face, t, events);
    return events;
  }

  /** Updates what is known about the faces in view. Returns the member's; null if there is none. */
  private updateFaces(faces: FaceObservation[], imageWidth: number): FaceObservation | null {
    const face = chooseFace(faces, this.run.trackingId);
    this.largeFaceCount = countLargeFaces(faces, face, imageWidth, this.config);
    this.framesWithMany = this.largeFaceCount >= 2 ? this.framesWithMany + 1 : 0;
    const areMany = this.framesWithMany >= this.config.multiFaceConfirmFrames;
    this.faceCount = face ? (areMany ? 'many' : 'one') : 'none';
    this.lastFace = face;
    this.lastPose = face && this.run.baseline ? this.poseOf(face, this.run.baseline) : null;
    return face;
  }

  private poseOf({yaw, pitch}: FaceObservation, baseline: Baseline): Pose {
    const relYaw = yaw - baseline.yaw;
    return {relYaw, userYaw: this.yawSign * relYaw, relPitch: pitch - baseline.pitch};
  }

  private problemOf(face: FaceObservation | null): EngineStatus | null {
    if (!face) return 'noFace';
    return this.faceCount === 'many' ? 'manyFaces' : null;
  }

  private updateBaseline(face: FaceObservation | null, imageWidth: number, t: number, events: EngineEvent[]) {
    const {baselineMaxYaw, baselineMaxPitch, baselineFrames} = this.config;
    const looksAside =
      face && (Math.abs(face.yaw) > baselineMaxYaw || Math.abs(face.pitch) > baselineMaxPitch);
    const problem = this.problemOf(face) ?? (looksAside ? 'lookStraight' : null);
    const {run} = this;
    if (problem || !face) {
      run.baselineSamples = [];
      this.status = problem ?? 'noFace';
      return;
    }
    const sample = baselineSample(face);
    const newest = run.baselineSamples.at(-1);
    const isOtherFace =
      newest &&
      newest.trackingId !== null &&
      sample.trackingId !== null &&
      newest.trackingId !== sample.trackingId;
    run.baselineSamples = [...(isOtherFace ? [] : run.baselineSamples), sample].slice(-baselineFrames);
    this.status = this.sizeHint(face, imageWidth) ?? 'holdStill';

    const measured = measureBaseline(run.baselineSamples, this.config);
    if (!measured) return;
    Object.assign(run, {
      baseline: measured.baseline,
      eyes: measured.eyes ?? run.eyes,
      trackingId: face.trackingId,
      lastSeenT: t,
      lastBox: boxOf(face),
      challengeState: newChallengeState(t),
    } satisfies Partial<Run>);
    this.phase = 'challenge';
    this.status = 'startingRecording';
    events.push({type: 'baselineDone', t}, this.startedEvent(t));
  }

  private startedEvent(t: number): EngineEvent {
    const {index} = this.run;
    return {type: 'challengeStarted', t, index, challenge: this.challenges[index]!};
  }

  /**
   * Follows the current move and, after the last one, the member's face while she says the words. Restarts the check if
   * her face is away or not alone for too long, or if another face takes its place.
   */
  private watch(face: FaceObservation | null, t: number, events: EngineEvent[]) {
    if (face && !this.updateTracking(face, t, events)) return this.restart('trackingChanged', t, events);
    this.log.addSample(t, face, this.largeFaceCount);
    const {run} = this;
    if (!face) {
      run.lostSince ??= t;
      if (t - run.lostSince > this.config.lostFaceMs) return this.restart('faceLost', t, events);
      this.resetHolds();
      this.status = 'noFace';
      return;
    }
    run.lostSince = null;
    run.lastSeenT = t;
    run.lastBox = boxOf(face);
    if (this.faceCount !== 'many') {
      run.multiSince = null;
      if (this.phase === 'monitor') this.status = 'monitoring';
      else this.updateChallenge(face, t, events);
      return;
    }
    run.multiSince ??= t;
    if (t - run.multiSince > this.config.multiFaceMs) return this.restart('multipleFaces', t, events);
    this.resetHolds();
    this.status = 'manyFaces';
  }

  /** Updates the tracking id. Returns false if the face can't be the member's. */
  private updateTracking(face: FaceObservation, t: number, events: EngineEvent[]): boolean {
    const {run} = this;
    const {trackingId: id} = face;
    if (id !== null && run.trackingId !== null && id !== run.trackingId) {
      const gap = run.lastSeenT === null ? Infinity : t - run.lastSeenT;
      if (!couldBeSamePerson(face, run.lastBox, gap, this.config)) return false;
      const change = {from: run.trackingId, to: id};
      run.trackingId = id;
      this.log.addTrackEvent(t, change);
      events.push({type: 'trackReacquired', t, ...change});
      return true;
    }
    const hasNoId = id === null || run.trackingId === null;
    const hasReturned = run.lostSince !== null && run.lastBox !== null;
    if (hasReturned && hasNoId && iou(boxOf(face), run.lastBox!) < this.config.reacquireMinIou) return false;
    run.trackingId ??= id;
    return true;
  }

  private updateChallenge(face: FaceObservation, t: number, events: EngineEvent[]) {
    const {config, run, frameGap} = this;
    const challenge = this.challenges[run.index]!;
    const challengeState = run.challengeState!;
    const seen = {t, face, pose: this.lastPose!, isRecorded: this.log.hasBegun, frameGap};
    const status =
      challenge === 'BLINK'
        ? followBlink(challengeState, seen, run.eyes, config)
        : followHeadMove(challenge, challengeState, seen, config);
    if (status) this.status = status;
    else this.pass(challengeState, t, events);
  }

  private pass(challengeState: ChallengeState, t: number, events: EngineEvent[]) {
    const {run, log} = this;
    const {index} = run;
    const challenge = this.challenges[index]!;
    log.events.push({
      challenge,
      startedMs: Math.round(log.msSinceStart(challengeState.startedT)),
      passedMs: Math.round(log.msSinceStart(t)),
      peakYaw: challengeState.peakYaw,
      peakPitch: challengeState.peakPitch,
      ...(challenge === 'BLINK' && {closedEye: roundToHundredths(challengeState.closedEye)}),
    });
    run.passed[index] = true;
    run.justPassed = {challenge, t};
    events.push({type: 'challengePassed', t, index, challenge});
    this.goToNextChallenge(t, events);
  }

  private goToNextChallenge(t: number, events: EngineEvent[]) {
    const {run} = this;
    run.index += 1;
    const next = this.challenges[run.index];
    if (!next) {
      this.phase = 'monitor';
      run.challengeState = null;
      this.status = 'monitoring';
      events.push({type: 'complete', t});
      return;
    }
    const canStart = next === 'BLINK' || !this.lastPose || mayStart(next, this.lastPose, this.config);
    run.challengeState = newChallengeState(t, canStart);
    this.status = next === 'BLINK' ? 'closeEyes' : 'turn';
    events.push(this.startedEvent(t));
  }

  /** A move must be held without a break. A frame without the member's face, or with a second face, is a break. */
  private resetHolds() {
    if (this.run.challengeState) Object.assign(this.run.challengeState, {holdSince: null, reopenSince: null});
  }

  private restart(reason: RestartReason, t: number, events: EngineEvent[]) {
    this.restarts.push({t, reason});
    this.phase = 'baseline';
    this.run = newRun(this.challenges, this.config);
    this.log = new RunLog(this.config.maxSamples);
    this.notice = {reason, until: t + this.config.noticeMs};
    this.status = reason === 'multipleFaces' ? 'manyFaces' : 'noFace';
    events.push({type: 'restart', t, reason});
  }

  private sizeHint(face: FaceObservation | null, imageWidth: number): 'tooFar' | 'tooClose' | null {
    if (!face || imageWidth <= 0) return null;
    const share = face.width / imageWidth;
    if (share < this.config.tooFarFrac) return 'tooFar';
    return share > this.config.tooCloseFrac ? 'tooClose' : null;
  }

  getView(): EngineView {
    const {phase, challenges, lastFace, lastPose} = this;
    const {index, passed, justPassed, challengeState} = this.run;
    const current = phase === 'challenge' ? challenges[index]! : null;
    const fill = challengeState?.fill ?? 0;
    const moveViewOf = (move: Challenge): MoveView => {
      const used = challenges.includes(move);
      const done = used && challenges.every((challenge, i) => challenge !== move || passed[i]);
      const active = move === current;
      return {used, done, active, fill: active ? fill : Number(done)};
    };
    return {
      phase,
      index,
      total: challenges.length,
      current,
      challenges: [...challenges],
      passed: [...passed],
      fill,
      holding:
        challengeState !== null && (challengeState.holdSince !== null || challengeState.reopenSince !== null),
      faceCount: this.faceCount,
      status: this.status,
      notice: this.notice,
      justPassed,
      yawSign: this.yawSign,
      recordingLive: this.log.hasBegun,
      moves: Object.fromEntries(ALL_CHALLENGES.map(move => [move, moveViewOf(move)])) as Record<
        Challenge,
        MoveView
      >,
      debug: {
        yaw: roundIfKnown(roundToTenths, lastFace?.yaw),
        pitch: roundIfKnown(roundToTenths, lastFace?.pitch),
        roll: roundIfKnown(roundToTenths, lastFace?.roll),
        userYaw: roundIfKnown(roundToTenths, lastPose?.userYaw),
        relPitch: roundIfKnown(roundToTenths, lastPose?.relPitch),
        leftEye: roundIfKnown(roundToHundredths, lastFace?.leftEyeOpen),
        rightEye: roundIfKnown(roundToHundredths, lastFace?.rightEyeOpen),
        trackingId: lastFace?.trackingId ?? null,
        faces: this.largeFaceCount,
      },
    };
  }

  getLog(): EngineLog {
    const {yawThreshold, pitchThreshold, holdMs} = this.config;
    const {baseline, eyes} = this.run;
    return structuredClone({
      yawSign: this.yawSign,
      baseline,
      thresholds: {
        yaw: yawThreshold,
        pitch: pitchThreshold,
        blinkClosed: roundToHundredths(eyes.closed),
        blinkOpen: roundToHundredths(eyes.open),
        holdMs,
      },
      ...this.log.contents(),
      analysedImage: this.analysedImage,
      restarts: this.restarts,
    });
  }
}
