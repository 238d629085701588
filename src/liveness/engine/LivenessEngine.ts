import {fixBaseline, type StraightLook, straightLook} from './baseline';
import {type ChallengeState, newChallengeState} from './ChallengeState';
import {ALL_CHALLENGES, type Challenge, isTurn} from './challenges';
import {DEFAULT_CONFIG, type EngineConfig} from './config';
import {boxOf, chooseFace, couldBeSame, countLarge, iou} from './faces';
import type {
  Baseline,
  Box,
  Direction,
  EngineEvent,
  EngineFrame,
  EngineLog,
  EngineSample,
  EngineStatus,
  EngineView,
  FaceObservation,
  FaceState,
  PassedChallenge,
  Phase,
  Restart,
  RestartReason,
  TrackEvent,
  YawSign,
} from './records';
import {hundredths, orNull, tenths} from './rounding';

const MOST_TRACK_EVENTS = 60;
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

/**
 * Decides, look by look, whether the member does what is asked of her. It knows no clock and no camera: the same looks
 * always give the same outcome.
 */
export class LivenessEngine {
  private phase: Phase = 'idle';
  private readonly config: EngineConfig;
  private readonly challenges: Challenge[];
  private readonly firstHorizontal: number;
  private passed: boolean[];
  private index = 0;
  private cs: ChallengeState | null = null;
  private deadline: number | null;

  private status: EngineStatus = 'noFace';
  private face: FaceState = 'none';
  private notice: EngineView['notice'] = null;
  private justPassed: EngineView['justPassed'] = null;

  private baselineBuf: StraightLook[] = [];
  private baseline: Baseline | null = null;
  private openThr: number;
  private closedThr: number;

  private readonly initialYawSign: YawSign;
  private yawSign: YawSign;
  private flipUsed = false;

  private trackId: number | null = null;
  private lastSeenT: number | null = null;
  private lastBox: Box | null = null;
  private lostSince: number | null = null;
  private multiSince: number | null = null;
  private multiFrames = 0;

  /** When the recording started; no move counts before. */
  private origin: number | null = null;
  private events: PassedChallenge[] = [];
  private samples: EngineSample[] = [];
  private stride = 1;
  private frameNo = 0;
  private analysedImage: EngineLog['analysedImage'] = null;
  private trackEvents: TrackEvent[] = [];
  private trackEventsDropped = 0;
  private readonly restarts: Restart[] = [];

  private lastObs: FaceObservation | null = null;
  private lastFrameT: number | null = null;
  private frameGap = 0;
  private lastPose: Pose | null = null;
  private lastLargeCount = 0;

  constructor({challenges, config, deadline = null, yawSign = 1}: EngineOptions) {
    if (!challenges.length) throw new Error('LivenessEngine needs at least one challenge');
    this.challenges = [...challenges];
    this.firstHorizontal = challenges.findIndex(isTurn);
    this.passed = challenges.map(() => false);
    this.config = {...DEFAULT_CONFIG, ...config};
    this.openThr = this.config.blinkOpen;
    this.closedThr = this.config.blinkClosed;
    this.deadline = deadline;
    this.initialYawSign = yawSign;
    this.yawSign = yawSign;
  }

  get currentPhase(): Phase {
    return this.phase;
  }

  start(): void {
    if (this.phase !== 'idle') return;
    this.phase = 'baseline';
    this.baselineBuf = [];
    this.status = 'lookStraight';
  }

  /** From now on moves count, and their times from here. */
  setRecordingOrigin(origin: number): void {
    if (this.phase !== 'challenge' && this.phase !== 'monitor') return;
    this.origin = origin;
    this.samples = [];
    this.stride = 1;
    this.frameNo = 0;
    if (this.cs) this.cs.startedT = Math.max(this.cs.startedT, origin);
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
    if (this.justPassed && t - this.justPassed.t > this.config.passFlashMs) this.justPassed = null;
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
    const face = chooseFace(faces, this.trackId);
    this.lastLargeCount = countLarge(faces, face, imageWidth, this.config);
    this.multiFrames = this.lastLargeCount >= 2 ? this.multiFrames + 1 : 0;
    const areMany = this.multiFrames >= this.config.multiFaceConfirmFrames;
    this.face = face ? (areMany ? 'many' : 'one') : 'none';
    this.lastObs = face;
    this.lastPose = face && this.baseline ? this.poseOf(face, this.baseline) : null;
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
    if (problem || !face) {
      this.baselineBuf = [];
      this.status = problem ?? 'noFace';
      return;
    }
    const look = straightLook(face);
    const newest = this.baselineBuf.at(-1);
    const isAnother =
      newest &&
      newest.trackingId !== null &&
      look.trackingId !== null &&
      newest.trackingId !== look.trackingId;
    this.baselineBuf = [...(isAnother ? [] : this.baselineBuf), look].slice(-baselineFrames);
    this.status = this.sizeHint(face, imageWidth) ?? 'holdStill';

    const fixed = fixBaseline(this.baselineBuf, this.config);
    if (!fixed) return;
    this.baseline = fixed.baseline;
    if (fixed.eyes) {
      this.openThr = fixed.eyes.open;
      this.closedThr = fixed.eyes.closed;
    }
    this.trackId = face.trackingId;
    this.lastSeenT = t;
    this.lastBox = boxOf(face);
    this.lostSince = null;
    this.multiSince = null;
    this.phase = 'challenge';
    this.index = 0;
    this.cs = newChallengeState(t);
    this.status = 'startingRecording';
    events.push({type: 'baselineDone', t}, this.startedEvent(t));
  }

  private startedEvent(t: number): EngineEvent {
    return {type: 'challengeStarted', t, index: this.index, challenge: this.challenges[this.index]!};
  }

  /** During the moves and the words: one face, always the same, must stay in view. */
  private watch(face: FaceObservation | null, t: number, events: EngineEvent[]) {
    if (face && !this.isSamePerson(face, t, events)) return this.restart('trackingChanged', t, events);
    this.recordSample(face, t);
    if (!face) {
      this.lostSince ??= t;
      if (t - this.lostSince > this.config.lostFaceMs) return this.restart('faceLost', t, events);
      this.pauseHolds();
      this.status = 'noFace';
      return;
    }
    this.lostSince = null;
    this.lastSeenT = t;
    this.lastBox = boxOf(face);
    if (this.face !== 'many') {
      this.multiSince = null;
      if (this.phase === 'monitor') this.status = 'monitoring';
      else this.stepChallenge(face, t, events);
      return;
    }
    this.multiSince ??= t;
    if (t - this.multiSince > this.config.multiFaceMs) return this.restart('multipleFaces', t, events);
    this.pauseHolds();
    this.status = 'manyFaces';
  }

  private isSamePerson(face: FaceObservation, t: number, events: EngineEvent[]): boolean {
    const {trackingId: id} = face;
    if (id !== null && this.trackId !== null && id !== this.trackId) {
      const gap = this.lastSeenT === null ? Infinity : t - this.lastSeenT;
      if (!couldBeSame(face, this.lastBox, gap, this.config)) return false;
      const change = {from: this.trackId, to: id};
      this.trackId = id;
      if (this.trackEvents.length < MOST_TRACK_EVENTS) this.trackEvents.push({t: this.rel(t), ...change});
      else this.trackEventsDropped += 1;
      events.push({type: 'trackReacquired', t, ...change});
      return true;
    }
    const isUnnumbered = id === null || this.trackId === null;
    const isBack = this.lostSince !== null && this.lastBox !== null;
    if (isBack && isUnnumbered && iou(boxOf(face), this.lastBox!) < this.config.reacquireMinIou) return false;
    this.trackId ??= id;
    return true;
  }

  private stepChallenge(face: FaceObservation, t: number, events: EngineEvent[]) {
    const [challenge, cs] = [this.challenges[this.index]!, this.cs!];
    if (challenge === 'BLINK') this.stepBlink(face, cs, t, events);
    else this.stepTurn(face, challenge, cs, t, events);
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

  private stepTurn(
    face: FaceObservation,
    challenge: Challenge,
    cs: ChallengeState,
    t: number,
    events: EngineEvent[],
  ) {
    const {config} = this;
    const threshold = this.thresholdOf(challenge);
    this.followMirror(face, challenge, cs, t, events);
    const pose = this.lastPose!;
    const projection = this.projection(challenge, pose);

    cs.fill = within(projection / threshold);
    cs.opposite = projection <= -config.mirrorOppositeDeg;
    cs.offAxis = isTurn(challenge)
      ? Math.abs(pose.relPitch) > config.offAxisPitchForTurn
      : Math.abs(pose.userYaw) > config.offAxisYawForTilt;
    if (projection > cs.peakProj) {
      cs.peakProj = projection;
      cs.peakYaw = tenths(pose.relYaw);
      cs.peakPitch = tenths(pose.relPitch);
    }
    if (projection <= threshold * config.armFraction) cs.armed = true;

    const canHold = cs.armed && !cs.offAxis && this.origin !== null;
    const least = cs.holdSince === null ? threshold : threshold * config.releaseFraction;
    cs.holdSince = canHold && projection >= least ? (cs.holdSince ?? t) : null;
    if (cs.holdSince !== null && t - cs.holdSince >= config.holdMs - config.holdSlackMs) {
      return this.pass(cs, pose, t, events);
    }

    if (!cs.armed) this.status = 'backToMiddle';
    else if (cs.offAxis) this.status = isTurn(challenge) ? 'levelHead' : 'faceScreen';
    else if (cs.opposite) this.status = 'otherWay';
    else if (this.origin === null && projection >= threshold) this.status = 'startingRecording';
    else if (cs.holdSince !== null) this.status = 'holdIt';
    else this.status = cs.fill > LEAST_FILL_OF_A_MOVE ? 'turning' : 'turn';
  }

  /** Once an attempt, a first turn that steadily goes the other way tells that the picture is mirrored. */
  private followMirror(
    face: FaceObservation,
    challenge: Challenge,
    cs: ChallengeState,
    t: number,
    events: EngineEvent[],
  ) {
    if (this.index !== this.firstHorizontal || this.flipUsed) return;
    if (this.projection(challenge, this.lastPose!) > -this.config.mirrorOppositeDeg) {
      cs.oppositeSince = null;
      return;
    }
    cs.oppositeSince ??= t;
    if (t - cs.oppositeSince < this.config.mirrorFlipMs) return;
    this.yawSign = this.yawSign === 1 ? -1 : 1;
    this.flipUsed = true;
    Object.assign(cs, {oppositeSince: null, armed: true, holdSince: null, peakProj: -Infinity});
    this.lastPose = this.poseOf(face, this.baseline!);
    events.push({type: 'yawFlipped', t, yawSign: this.yawSign});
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
    const isLive = this.origin !== null;
    const closedLevel = Math.max(left, right);
    const areOpen = Math.min(left, right) > this.openThr;
    const holdMs = config.holdMs - config.holdSlackMs;

    if (cs.blink === 'needOpen') {
      if (areOpen) cs.blink = 'armed';
    } else if (cs.blink === 'armed') {
      if (isLive && closedLevel < this.closedThr) this.countClosed(cs, closedLevel, pose);
      else
        Object.assign(cs, {shortBlink: cs.shortBlink || cs.closedFrames > 0, closedFrames: 0, closedEye: 1});
    } else {
      cs.reopenSince = areOpen && isLive ? (cs.reopenSince ?? t) : null;
      if (cs.reopenSince !== null && t - cs.reopenSince >= holdMs) return this.pass(cs, pose, t, events);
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
    const isDeep = this.frameGap >= blinkSlowFrameMs && level < this.closedThr * blinkDeepFraction;
    if (cs.closedFrames >= blinkMinClosedFrames || isDeep) cs.blink = 'closed';
  }

  private pass(cs: ChallengeState, pose: Pose, t: number, events: EngineEvent[]) {
    const {index} = this;
    const challenge = this.challenges[index]!;
    this.events.push({
      challenge,
      startedMs: Math.round(this.rel(cs.startedT)),
      passedMs: Math.round(this.rel(t)),
      peakYaw: cs.peakYaw,
      peakPitch: cs.peakPitch,
      ...(challenge === 'BLINK' && {closedEye: hundredths(cs.closedEye)}),
    });
    this.passed[index] = true;
    this.justPassed = {challenge, t};
    events.push({type: 'challengePassed', t, index, challenge});
    this.index += 1;
    const next = this.challenges[this.index];
    if (!next) {
      this.phase = 'monitor';
      this.cs = null;
      this.status = 'monitoring';
      events.push({type: 'complete', t});
      return;
    }
    this.cs = newChallengeState(t, this.armedFor(next, pose));
    this.status = next === 'BLINK' ? 'closeEyes' : 'turn';
    events.push(this.startedEvent(t));
  }

  private armedFor(challenge: Challenge, pose: Pose): boolean {
    if (challenge === 'BLINK') return true;
    return this.projection(challenge, pose) <= this.thresholdOf(challenge) * this.config.armFraction;
  }

  private pauseHolds() {
    if (this.cs) Object.assign(this.cs, {holdSince: null, reopenSince: null, oppositeSince: null});
  }

  private restart(reason: RestartReason, t: number, events: EngineEvent[]) {
    this.restarts.push({t, reason});
    this.phase = 'baseline';
    this.baselineBuf = [];
    this.baseline = null;
    this.index = 0;
    this.passed = this.challenges.map(() => false);
    this.cs = null;
    this.events = [];
    this.samples = [];
    this.trackEvents = [];
    this.trackEventsDropped = 0;
    this.stride = 1;
    this.frameNo = 0;
    this.origin = null;
    this.trackId = null;
    this.lastSeenT = null;
    this.lastBox = null;
    this.lostSince = null;
    this.multiSince = null;
    this.yawSign = this.initialYawSign;
    this.flipUsed = false;
    this.openThr = this.config.blinkOpen;
    this.closedThr = this.config.blinkClosed;
    this.justPassed = null;
    this.notice = {reason, until: t + this.config.noticeMs};
    this.status = reason === 'multipleFaces' ? 'manyFaces' : 'noFace';
    events.push({type: 'restart', t, reason});
  }

  private rel(t: number): number {
    return this.origin === null ? 0 : t - this.origin;
  }

  private recordSample(face: FaceObservation | null, t: number) {
    if (this.origin === null || t < this.origin) return;
    this.frameNo += 1;
    if ((this.frameNo - 1) % this.stride !== 0) return;
    this.samples.push({
      t: Math.round(this.rel(t)),
      yaw: orNull(tenths, face?.yaw),
      pitch: orNull(tenths, face?.pitch),
      roll: orNull(tenths, face?.roll),
      leftEye: orNull(hundredths, face?.leftEyeOpen),
      rightEye: orNull(hundredths, face?.rightEyeOpen),
      box: face && (boxOf(face).map(Math.round) as Box),
      trackingId: face?.trackingId ?? null,
      faces: this.lastLargeCount,
    });
    if (this.samples.length < this.config.maxSamples) return;
    this.samples = this.samples.filter((_, i) => i % 2 === 0);
    this.stride *= 2;
  }

  private sizeHint(face: FaceObservation | null, imageWidth: number): 'tooFar' | 'tooClose' | null {
    if (!face || imageWidth <= 0) return null;
    const share = face.width / imageWidth;
    if (share < this.config.tooFarFrac) return 'tooFar';
    return share > this.config.tooCloseFrac ? 'tooClose' : null;
  }

  getView(): EngineView {
    const {phase, index, challenges, passed, cs, lastObs, lastPose} = this;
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
      justPassed: this.justPassed,
      yawSign: this.yawSign,
      recordingLive: this.origin !== null,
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
    return structuredClone({
      yawSign: this.yawSign,
      yawSignFlipped: this.flipUsed,
      baseline: this.baseline,
      thresholds: {
        yaw: yawThreshold,
        pitch: pitchThreshold,
        blinkClosed: hundredths(this.closedThr),
        blinkOpen: hundredths(this.openThr),
        holdMs,
      },
      events: this.events,
      samples: this.samples,
      samplesStride: this.stride,
      analysedImage: this.analysedImage,
      trackEvents: this.trackEvents,
      trackEventsDropped: this.trackEventsDropped,
      restarts: this.restarts,
    });
  }
}
