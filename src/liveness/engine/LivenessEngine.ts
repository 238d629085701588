import {type EyeThresholds, fixBaseline, type StraightLook, straightLook} from './baseline';
import {type ChallengeState, newChallengeState} from './ChallengeState';
import {ALL_CHALLENGES, type Challenge, isTurn} from './challenges';
import {DEFAULT_CONFIG, type EngineConfig} from './config';
import {boxOf, chooseFace, couldBeSame, countLarge, iou} from './faces';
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
  Restart,
  RestartReason,
  YawSign,
} from './records';
import {hundredths, orNull, tenths} from './rounding';

const LEAST_FILL_OF_A_MOVE = 0.08;

interface EngineOptions {
  challenges: readonly Challenge[];
  config?: Partial<EngineConfig>;
  /** On the frames' clock. */
  deadline?: number | null;
  yawSign?: YawSign;
}

/** Angles from the member's straight look; yaw counts towards her own right. */
interface Pose {
  userYaw: number;
  relYaw: number;
  relPitch: number;
}

const within = (share: number) => Math.min(1, Math.max(0, share));

/** All that is known from one straight look to the end of the check, or to the restart that begins another run. */
interface Run {
  looks: StraightLook[];
  baseline: Baseline | null;
  eyes: EyeThresholds;
  index: number;
  passed: boolean[];
  justPassed: EngineView['justPassed'];
  cs: ChallengeState | null;
  /** The one face that is followed. */
  trackId: number | null;
  lastSeenT: number | null;
  lastBox: Box | null;
  lostSince: number | null;
  multiSince: number | null;
}

const newRun = (challenges: Challenge[], {blinkOpen, blinkClosed}: EngineConfig): Run => ({
  looks: [],
  baseline: null,
  eyes: {open: blinkOpen, closed: blinkClosed},
  index: 0,
  passed: challenges.map(() => false),
  justPassed: null,
  cs: null,
  trackId: null,
  lastSeenT: null,
  lastBox: null,
  lostSince: null,
  multiSince: null,
});

/**
 * Decides, look by look, whether the member does what is asked of her. It knows no clock and no camera: the same looks
 * always give the same outcome.
 */
export class LivenessEngine {
  private config: EngineConfig;
  private readonly challenges: Challenge[];
  /** 1 where the camera's layer mirrors the picture, as a looking glass does; -1 where it doesn't. */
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
  private lastObs: FaceObservation | null = null;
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

  /** From now on moves count, and their times from here. */
  setRecordingOrigin(origin: number): void {
    if (this.phase !== 'challenge' && this.phase !== 'monitor') return;
    this.log.begin(origin);
    const {cs} = this.run;
    if (cs) cs.startedT = Math.max(cs.startedT, origin);
  }

  /** The member can't do what is asked of her now: the check goes on without it, and its account lacks the move. */
  goOnWithout(): EngineEvent[] {
    if (this.phase === 'baseline') {
      // Her straight look is the one that she has.
      const any = {baselineMaxYaw: Infinity, baselineMaxPitch: Infinity, baselineMaxSpread: Infinity};
      this.config = {...this.config, ...any};
    }
    const events: EngineEvent[] = [];
    if (this.phase === 'challenge' && this.log.hasBegun) this.next(this.lastFrameT!, events);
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

    const face = this.lookFor(faces ?? [], imageWidth);
    if (this.phase === 'idle') {
      this.status = this.problemOf(face) ?? this.sizeHint(face, imageWidth) ?? 'faceFound';
      return [];
    }
    const events: EngineEvent[] = [];
    if (this.phase === 'baseline') this.stepBaseline(face, imageWidth, t, events);
    else this.watch(face, t, events);
    return events;
  }

  private lookFor(faces: FaceObservation[], imageWidth: number): FaceObservation | null {
    const face = chooseFace(faces, this.run.trackId);
    this.lastLargeCount = countLarge(faces, face, imageWidth, this.config);
    this.multiFrames = this.lastLargeCount >= 2 ? this.multiFrames + 1 : 0;
    const areMany = this.multiFrames >= this.config.multiFaceConfirmFrames;
    this.face = face ? (areMany ? 'many' : 'one') : 'none';
    this.lastObs = face;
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
    const isAside = face && (Math.abs(face.yaw) > baselineMaxYaw || Math.abs(face.pitch) > baselineMaxPitch);
    const problem = this.problemOf(face) ?? (isAside ? 'lookStraight' : null);
    const {run} = this;
    if (problem || !face) {
      run.looks = [];
      this.status = problem ?? 'noFace';
      return;
    }
    const look = straightLook(face);
    const newest = run.looks.at(-1);
    const isAnother =
      newest &&
      newest.trackingId !== null &&
      look.trackingId !== null &&
      newest.trackingId !== look.trackingId;
    run.looks = [...(isAnother ? [] : run.looks), look].slice(-baselineFrames);
    this.status = this.sizeHint(face, imageWidth) ?? 'holdStill';

    const fixed = fixBaseline(run.looks, this.config);
    if (!fixed) return;
    Object.assign(run, {
      baseline: fixed.baseline,
      eyes: fixed.eyes ?? run.eyes,
      trackId: face.trackingId,
      lastSeenT: t,
      lastBox: boxOf(face),
      cs: newChallengeState(t),
    } satisfies Partial<Run>);
    this.phase = 'challenge';
    this.status = 'startingRecording';
    events.push({type: 'baselineDone', t}, this.startedEvent(t));
  }

  private startedEvent(t: number): EngineEvent {
    const {index} = this.run;
    return {type: 'challengeStarted', t, index, challenge: this.challenges[index]!};
  }

  /** During the moves and the words: one face, always the same, must stay in view. */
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
      if (!couldBeSame(face, run.lastBox, gap, this.config)) return false;
      const change = {from: run.trackId, to: id};
      run.trackId = id;
      this.log.addTrackEvent(t, change);
      events.push({type: 'trackReacquired', t, ...change});
      return true;
    }
    const isUnnumbered = id === null || run.trackId === null;
    const isBack = run.lostSince !== null && run.lastBox !== null;
    if (isBack && isUnnumbered && iou(boxOf(face), run.lastBox!) < this.config.reacquireMinIou) return false;
    run.trackId ??= id;
    return true;
  }

  private stepChallenge(face: FaceObservation, t: number, events: EngineEvent[]) {
    const challenge = this.challenges[this.run.index]!;
    const cs = this.run.cs!;
    if (challenge === 'BLINK') this.stepBlink(face, cs, t, events);
    else this.stepTurn(challenge, cs, t, events);
  }

  /** How far a head has gone the asked way, in degrees. */
  private projection(challenge: Challenge, {userYaw, relPitch}: Pose): number {
    switch (challenge) {
      case 'LEFT':
        return -userYaw;
      case 'RIGHT':
        return userYaw;
      case 'UP':
        return relPitch;
      default:
        return -relPitch;
    }
  }

  private thresholdOf(challenge: Challenge) {
    return isTurn(challenge) ? this.config.yawThreshold : this.config.pitchThreshold;
  }

  private stepTurn(challenge: Challenge, cs: ChallengeState, t: number, events: EngineEvent[]) {
    const {config} = this;
    const threshold = this.thresholdOf(challenge);
    const pose = this.lastPose!;
    const projection = this.projection(challenge, pose);

    cs.fill = within(projection / threshold);
    cs.opposite = projection <= -config.oppositeDeg;
    cs.offAxis = isTurn(challenge)
      ? Math.abs(pose.relPitch) > config.offAxisPitchForTurn
      : Math.abs(pose.userYaw) > config.offAxisYawForTilt;
    if (projection > cs.peakProj) {
      cs.peakProj = projection;
      cs.peakYaw = tenths(pose.relYaw);
      cs.peakPitch = tenths(pose.relPitch);
    }
    if (projection <= threshold * config.armFraction) cs.armed = true;

    const canHold = cs.armed && !cs.offAxis && this.log.hasBegun;
    const least = cs.holdSince === null ? threshold : threshold * config.releaseFraction;
    cs.holdSince = canHold && projection >= least ? (cs.holdSince ?? t) : null;
    if (cs.holdSince !== null && t - cs.holdSince >= config.holdMs - config.holdSlackMs) {
      return this.pass(cs, t, events);
    }

    if (!cs.armed) this.status = 'backToMiddle';
    else if (cs.offAxis) this.status = isTurn(challenge) ? 'levelHead' : 'faceScreen';
    else if (cs.opposite) this.status = 'otherWay';
    else if (!this.log.hasBegun && projection >= threshold) this.status = 'startingRecording';
    else if (cs.holdSince !== null) this.status = 'holdIt';
    else this.status = cs.fill > LEAST_FILL_OF_A_MOVE ? 'turning' : 'turn';
  }

  private stepBlink(face: FaceObservation, cs: ChallengeState, t: number, events: EngineEvent[]) {
    const {config} = this;
    const {leftEyeOpen: left, rightEyeOpen: right} = face;
    const pose = this.lastPose!;
    const isFrontal =
      Math.abs(pose.relYaw) <= config.blinkMaxYaw && Math.abs(pose.relPitch) <= config.blinkMaxPitch;
    if (!isFrontal || left === null || right === null) {
      cs.blinkHint = isFrontal ? 'eyesUnknown' : 'notFrontal';
      cs.reopenSince = null;
      this.status = isFrontal ? 'eyesUnclear' : 'faceScreen';
      return;
    }
    cs.blinkHint = 'none';
    const isLive = this.log.hasBegun;
    const closedLevel = Math.max(left, right);
    const areOpen = Math.min(left, right) > this.run.eyes.open;
    const holdMs = config.holdMs - config.holdSlackMs;

    if (cs.blink === 'needOpen') {
      if (areOpen) cs.blink = 'armed';
    } else if (cs.blink === 'armed') {
      if (isLive && closedLevel < this.run.eyes.closed) this.countClosed(cs, closedLevel, pose);
      else
        Object.assign(cs, {shortBlink: cs.shortBlink || cs.closedFrames > 0, closedFrames: 0, closedEye: 1});
    } else {
      cs.reopenSince = areOpen && isLive ? (cs.reopenSince ?? t) : null;
      if (cs.reopenSince !== null && t - cs.reopenSince >= holdMs) return this.pass(cs, t, events);
    }

    if (cs.blink === 'needOpen') {
      cs.fill = 0;
      this.status = 'openEyes';
    } else if (cs.blink === 'armed') {
      cs.fill = cs.closedFrames > 0 ? 0.35 : 0.05;
      this.status = cs.closedFrames > 0 || cs.shortBlink ? 'keepClosed' : 'closeEyes';
    } else if (cs.reopenSince !== null) {
      cs.fill = 0.7 + 0.3 * within((t - cs.reopenSince) / Math.max(1, holdMs));
      this.status = 'holdOpen';
    } else {
      cs.fill = 0.6;
      this.status = !isLive && areOpen ? 'startingRecording' : 'nowOpen';
    }
  }

  private countClosed(cs: ChallengeState, level: number, {relYaw, relPitch}: Pose) {
    const {blinkMinClosedFrames, blinkSlowFrameMs, blinkDeepFraction} = this.config;
    cs.closedFrames += 1;
    if (level < cs.closedEye) {
      cs.closedEye = level;
      cs.peakYaw = tenths(relYaw);
      cs.peakPitch = tenths(relPitch);
    }
    const isDeep = this.frameGap >= blinkSlowFrameMs && level < this.run.eyes.closed * blinkDeepFraction;
    if (cs.closedFrames >= blinkMinClosedFrames || isDeep) cs.blink = 'closed';
  }

  private pass(cs: ChallengeState, t: number, events: EngineEvent[]) {
    const {run, log} = this;
    const {index} = run;
    const challenge = this.challenges[index]!;
    log.events.push({
      challenge,
      startedMs: Math.round(log.since(cs.startedT)),
      passedMs: Math.round(log.since(t)),
      peakYaw: cs.peakYaw,
      peakPitch: cs.peakPitch,
      ...(challenge === 'BLINK' && {closedEye: hundredths(cs.closedEye)}),
    });
    run.passed[index] = true;
    run.justPassed = {challenge, t};
    events.push({type: 'challengePassed', t, index, challenge});
    this.next(t, events);
  }

  private next(t: number, events: EngineEvent[]) {
    const {run} = this;
    run.index += 1;
    const next = this.challenges[run.index];
    if (!next) {
      this.phase = 'monitor';
      run.cs = null;
      this.status = 'monitoring';
      events.push({type: 'complete', t});
      return;
    }
    run.cs = newChallengeState(t, this.armedFor(next));
    this.status = next === 'BLINK' ? 'closeEyes' : 'turn';
    events.push(this.startedEvent(t));
  }

  private armedFor(challenge: Challenge): boolean {
    if (challenge === 'BLINK' || !this.lastPose) return true;
    return this.projection(challenge, this.lastPose) <= this.thresholdOf(challenge) * this.config.armFraction;
  }

  private pauseHolds() {
    if (this.run.cs) Object.assign(this.run.cs, {holdSince: null, reopenSince: null});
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
    const {phase, challenges, lastObs, lastPose} = this;
    const {index, passed, justPassed, cs} = this.run;
    const current = phase === 'challenge' ? challenges[index]! : null;
    const fill = cs?.fill ?? 0;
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
      holding: cs !== null && (cs.holdSince !== null || cs.reopenSince !== null),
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
        yaw: orNull(tenths, lastObs?.yaw),
        pitch: orNull(tenths, lastObs?.pitch),
        roll: orNull(tenths, lastObs?.roll),
        userYaw: orNull(tenths, lastPose?.userYaw),
        relPitch: orNull(tenths, lastPose?.relPitch),
        leftEye: orNull(hundredths, lastObs?.leftEyeOpen),
        rightEye: orNull(hundredths, lastObs?.rightEyeOpen),
        trackingId: lastObs?.trackingId ?? null,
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
      ...this.log.told(),
      analysedImage: this.analysedImage,
      restarts: this.restarts,
    });
  }
}
