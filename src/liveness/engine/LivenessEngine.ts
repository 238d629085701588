import {type BaselineSample, baselineSample, type EyeThresholds, measureBaseline} from './baseline';
import {followBlink} from './blink';
import {type ChallengeState, newChallengeState} from './ChallengeState';
import {ALL_CHALLENGES, type Challenge} from './challenges';
import {DEFAULT_CONFIG, type EngineConfig} from './config';
import {boxOf, chooseFace, couldBeSamePerson, countLargeFaces, iou} from './faces';
import {followHeadMove, mayBegin} from './headMove';
import {RunLog} from './RunLog';
import type {
  Baseline,
  Box,
  Direction,
  EngineEvent,
  EngineFrame,
  EngineLog,
  EngineStatus,
  EngineView,
  FaceObservation,
  FaceState,
  Phase,
  Pose,
  Restart,
  RestartReason,
  YawSign,
} from './records';
import {hundredths, roundIfKnown, tenths} from './rounding';

interface EngineOptions {
  challenges: readonly Challenge[];
  config?: Partial<EngineConfig>;
  /** On the same clock as the frames. */
  deadline?: number | null;
  yawSign?: YawSign;
}

/** What is known during one run of the check. A restart begins a new run. */
interface Run {
  baselineSamples: BaselineSample[];
  baseline: Baseline | null;
  eyes: EyeThresholds;
  index: number;
  passed: boolean[];
  justPassed: EngineView['justPassed'];
  challengeState: ChallengeState | null;
  /** The tracking id of the face that is followed. */
  trackId: number | null;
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
  trackId: null,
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
  private face: FaceState = 'none';
  private notice: EngineView['notice'] = null;
  private multiFrames = 0;
  private analysedImage: EngineLog['analysedImage'] = null;
  private lastFace: FaceObservation | null = null;
  private lastFrameT: number | null = null;
  private frameGap = 0;
  private lastPose: Pose | null = null;
  private lastLargeCount = 0;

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

  /** Called when the recording runs: moves count from now on, and their times from `origin`. */
  setRecordingOrigin(origin: number): void {
    if (this.phase !== 'challenge' && this.phase !== 'monitor') return;
    this.log.begin(origin);
    const {challengeState} = this.run;
    if (challengeState) challengeState.startedT = Math.max(challengeState.startedT, origin);
  }

  /** Goes on without what the member can't do. The log for the server then lacks the move. */
  skipStep(): EngineEvent[] {
    if (this.phase === 'baseline') {
      // However the member holds her head counts as looking straight.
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

    const face = this.chooseMember(faces ?? [], imageWidth);
    if (this.phase === 'idle') {
      this.status = this.problemOf(face) ?? this.sizeHint(face, imageWidth) ?? 'faceFound';
      return [];
    }
    const events: EngineEvent[] = [];
    if (this.phase === 'baseline') this.stepBaseline(face, imageWidth, t, events);
    else this.watch(face, t, events);
    return events;
  }

  private chooseMember(faces: FaceObservation[], imageWidth: number): FaceObservation | null {
    const face = chooseFace(faces, this.run.trackId);
    this.lastLargeCount = countLargeFaces(faces, face, imageWidth, this.config);
    this.multiFrames = this.lastLargeCount >= 2 ? this.multiFrames + 1 : 0;
    const areMany = this.multiFrames >= this.config.multiFaceConfirmFrames;
    this.face = face ? (areMany ? 'many' : 'one') : 'none';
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
    return this.face === 'many' ? 'manyFaces' : null;
  }

  private stepBaseline(face: FaceObservation | null, imageWidth: number, t: number, events: EngineEvent[]) {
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
      trackId: face.trackingId,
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

  /** Checks that one face, always the same, stays in view during the moves and the words. */
  private watch(face: FaceObservation | null, t: number, events: EngineEvent[]) {
    if (face && !this.isSamePerson(face, t, events)) return this.restart('trackingChanged', t, events);
    this.log.addSample(t, face, this.lastLargeCount);
    const {run} = this;
    if (!face) {
      run.lostSince ??= t;
      if (t - run.lostSince > this.config.lostFaceMs) return this.restart('faceLost', t, events);
      this.pauseHolds();
      this.status = 'noFace';
      return;
    }
    run.lostSince = null;
    run.lastSeenT = t;
    run.lastBox = boxOf(face);
    if (this.face !== 'many') {
      run.multiSince = null;
      if (this.phase === 'monitor') this.status = 'monitoring';
      else this.stepChallenge(face, t, events);
      return;
    }
    run.multiSince ??= t;
    if (t - run.multiSince > this.config.multiFaceMs) return this.restart('multipleFaces', t, events);
    this.pauseHolds();
    this.status = 'manyFaces';
  }

  private isSamePerson(face: FaceObservation, t: number, events: EngineEvent[]): boolean {
    const {run} = this;
    const {trackingId: id} = face;
    if (id !== null && run.trackId !== null && id !== run.trackId) {
      const gap = run.lastSeenT === null ? Infinity : t - run.lastSeenT;
      if (!couldBeSamePerson(face, run.lastBox, gap, this.config)) return false;
      const change = {from: run.trackId, to: id};
      run.trackId = id;
      this.log.addTrackEvent(t, change);
      events.push({type: 'trackReacquired', t, ...change});
      return true;
    }
    const hasNoId = id === null || run.trackId === null;
    const hasReturned = run.lostSince !== null && run.lastBox !== null;
    if (hasReturned && hasNoId && iou(boxOf(face), run.lastBox!) < this.config.reacquireMinIou) return false;
    run.trackId ??= id;
    return true;
  }

  private stepChallenge(face: FaceObservation, t: number, events: EngineEvent[]) {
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
      ...(challenge === 'BLINK' && {closedEye: hundredths(challengeState.closedEye)}),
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
    const isArmed = next === 'BLINK' || !this.lastPose || mayBegin(next, this.lastPose, this.config);
    run.challengeState = newChallengeState(t, isArmed);
    this.status = next === 'BLINK' ? 'closeEyes' : 'turn';
    events.push(this.startedEvent(t));
  }

  private pauseHolds() {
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
    const directionOf = (word: Challenge): Direction => {
      const used = challenges.includes(word);
      const done = used && challenges.every((challenge, i) => challenge !== word || passed[i]);
      const active = word === current;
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
      face: this.face,
      status: this.status,
      notice: this.notice,
      justPassed,
      yawSign: this.yawSign,
      recordingLive: this.log.hasBegun,
      directions: Object.fromEntries(ALL_CHALLENGES.map(word => [word, directionOf(word)])) as Record<
        Challenge,
        Direction
      >,
      debug: {
        yaw: roundIfKnown(tenths, lastFace?.yaw),
        pitch: roundIfKnown(tenths, lastFace?.pitch),
        roll: roundIfKnown(tenths, lastFace?.roll),
        userYaw: roundIfKnown(tenths, lastPose?.userYaw),
        relPitch: roundIfKnown(tenths, lastPose?.relPitch),
        leftEye: roundIfKnown(hundredths, lastFace?.leftEyeOpen),
        rightEye: roundIfKnown(hundredths, lastFace?.rightEyeOpen),
        trackingId: lastFace?.trackingId ?? null,
        faces: this.lastLargeCount,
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
        blinkClosed: hundredths(eyes.closed),
        blinkOpen: hundredths(eyes.open),
        holdMs,
      },
      ...this.log.contents(),
      analysedImage: this.analysedImage,
      restarts: this.restarts,
    });
  }
}
