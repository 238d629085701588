import {AccessibilityInfo, AppState} from 'react-native';
import {ManualFallbackTimer} from '../../core/camera/ManualFallbackTimer';
import {nowIso} from '../../core/clock';
import {currentOwner, isCurrentOwner} from '../../core/session/WorkOwner';
import {type TextKey, tr} from '../../i18n';
import {type LivenessResult, sendUpload, updateInSession, useKYCStore} from '../../identity';
import {deleteFile} from '../../platform/Files';
import {faceEngine} from '../../platform/vision/faceEngine';
import {askForMicrophone} from '../askForMicrophone';
import {monoFromEpoch, nowMs} from '../clock';
import {type Challenge, generateChallenges} from '../engine/challenges';
import {LivenessEngine} from '../engine/LivenessEngine';
import type {EngineEvent, EngineFrame, EngineView, RestartReason} from '../engine/records';
import {checkHapticsPermission, hapticPass, hapticSuccess, hapticWarn} from '../haptics';
import {createLiveStore} from '../liveStore';
import {buildStepSummary} from '../proof/challengeLog';
import {PrefetchedNonce} from '../proof/PrefetchedNonce';
import {queueRecording} from '../proof/queueRecording';
import type {LivenessRecorder} from '../recording/LivenessRecorder';
import {recordingProblem} from '../recording/recordingProblem';
import '../texts/check';
import '../texts/moves';
import {fetchChallengeWords} from '../words/challengeWords';
import {SpokenWords, type WordsState} from '../words/SpokenWords';
import {isSpeechAvailable} from '../words/WordListener';
import {type LivenessAttempt, newAttempt, type VoiceResult} from './LivenessAttempt';
import {restartText} from './moveTexts';

type CheckPhase = 'intro' | 'preparing' | 'active' | 'voice' | 'finishing' | 'done' | 'error';

export interface MoveProgress {
  stage: 'baseline' | 'challenge' | 'words';
  index: number;
  challenges: Challenge[];
  passed: boolean[];
}

/** Returns how many moves the member has skipped. */
export const countSkipped = ({passed, index}: MoveProgress) =>
  passed.slice(0, index).filter(isPassed => !isPassed).length;

export interface PhoneCheckState {
  phase: CheckPhase;
  error: TextKey | null;
  isRecording: boolean;
  progress: MoveProgress;
  /** True if the server has chosen the moves. */
  isFromServer: boolean;
  restartReason: RestartReason | null;
  words: WordsState | null;
  doneNote: TextKey | null;
  /** How often the time ran out: a move may be too hard for this member. */
  expiries: number;
  /**
   * What to offer after a long time without progress: to go on without the move or, if the phone never finds
   * the member's face, the server's check.
   */
  fallback: 'skip' | 'server' | null;
}

/** What changes with every frame. */
export interface LiveFrame {
  view: EngineView | null;
  fps: number;
  snapMs: number;
  detectMs: number;
}

/** A frame of the preview with the faces found in it, and how long the snapshot and the detection took. */
export interface AnalysedFrame {
  frame: EngineFrame;
  snapMs: number;
  detectMs: number;
}

const NO_PROGRESS: MoveProgress = {stage: 'baseline', index: 0, challenges: [], passed: []};
const NO_MESSAGES = {error: null, restartReason: null, words: null, doneNote: null};

const DEADLINE_MARGIN_MS = 5000;
const MAX_CHECK_MS = 300_000;
const NOTICE_MS = 2800;
const DONE_MS = 650;
const FPS_WINDOW_MS = 2000;
const MAX_TIMINGS = 600;

interface PhoneCheckOptions {
  /** Whether the camera's picture is mirrored, which decides what counts as a turn to the left. */
  isMirrored: () => boolean;
  recorder: (onError: (code: string, message: string) => void) => LivenessRecorder;
  /** Called if the microphone is blocked for good: only the phone's settings change that. */
  onMicrophoneBlocked: () => void;
}

/** Runs the check on the phone from start to end. The screen shows `state` and `live`. */
export class PhoneCheck {
  readonly state = createLiveStore<PhoneCheckState>({
    phase: 'intro',
    isRecording: false,
    progress: NO_PROGRESS,
    isFromServer: false,
    expiries: 0,
    fallback: null,
    ...NO_MESSAGES,
  });
  readonly live = createLiveStore<LiveFrame>({view: null, fps: 0, snapMs: 0, detectMs: 0});

  private attempt: LivenessAttempt | null = null;
  /** Judges how well the face is seen while no check runs. It is never started, so it asks for no moves. */
  private readonly preview = new LivenessEngine({challenges: ['LEFT', 'UP', 'RIGHT', 'DOWN', 'BLINK']});
  private readonly recorder: LivenessRecorder;
  private recorderChain: Promise<unknown> = Promise.resolve();
  private readonly prefetchedNonce = new PrefetchedNonce();
  private speechAvailable = false;
  private readonly spoken = new SpokenWords(
    change => this.changeWords(change),
    () => this.finishWords(),
  );
  private noticeTimer?: ReturnType<typeof setTimeout>;
  private doneTimer?: ReturnType<typeof setTimeout>;
  private frameTimes: number[] = [];
  private readonly fallbackTimer = new ManualFallbackTimer(() => this.offerFallback());
  /** The furthest move reached in this check. */
  private furthestIndex = -1;
  /** Goes up when a check starts or is aborted: an older `start()` that is still waiting then stops. */
  private starts = 0;
  private onDone = () => {};

  constructor(private readonly options: PhoneCheckOptions) {
    this.recorder = options.recorder(code => this.onRecorderError(code));
  }

  /** Called when the screen opens. Returns the function that closes the check. */
  open(onDone: () => void): () => void {
    this.onDone = onDone;
    void checkHapticsPermission();
    void isSpeechAvailable().then(answer => {
      this.speechAvailable = answer;
    });
    const stopLoading = faceEngine.want();
    this.prefetchedNonce.request(useKYCStore.getState().sessionId);
    return () => {
      stopLoading();
      this.close();
    };
  }

  private close() {
    this.fallbackTimer.stop();
    this.starts += 1;
    const {attempt} = this;
    this.attempt = null;
    attempt?.engine.finish();
    this.spoken.stop();
    clearTimeout(this.noticeTimer);
    clearTimeout(this.doneTimer);
    void this.withRecorder(() => this.recorder.cancel());
  }

  private get phase() {
    return this.state.get().phase;
  }

  private set(change: Partial<PhoneCheckState>) {
    this.state.set({...this.state.get(), ...change});
  }

  private isCurrent(attempt: LivenessAttempt) {
    return this.attempt === attempt;
  }

  private backToIntro() {
    this.set({phase: 'intro', progress: NO_PROGRESS, ...NO_MESSAGES});
    this.prefetchedNonce.request(useKYCStore.getState().sessionId);
  }

  retry(): void {
    if (this.phase === 'error') this.backToIntro();
  }

  async start(): Promise<void> {
    if (this.phase !== 'intro') return;
    const startedMono = nowMs();
    const {sessionId} = useKYCStore.getState();
    const owner = currentOwner();
    this.starts += 1;
    const ownStart = this.starts;
    const isOver = () => this.starts !== ownStart;
    this.set({phase: 'preparing', ...NO_MESSAGES});

    const microphone = await askForMicrophone();
    if (isOver()) return;
    if (microphone !== 'granted') {
      this.set({phase: 'error', error: 'liveness.err.mic'});
      if (microphone === 'never_ask_again') this.options.onMicrophoneBlocked();
      return;
    }
    await faceEngine.load();
    if (isOver()) return;
    const {nonce, nonceError} = await this.prefetchedNonce.take(sessionId);
    if (isOver()) return;
    // Loading may take a minute on a weak connection. If the member has gone to another app, her time must not start.
    if (AppState.currentState !== 'active') return this.backToIntro();

    const serverMoves = nonce?.challenges ?? null;
    const challenges = serverMoves ?? generateChallenges();
    const baselineStart = nowMs();
    const deadline = nonce?.expiresAt
      ? monoFromEpoch(nonce.expiresAt) - DEADLINE_MARGIN_MS
      : baselineStart + MAX_CHECK_MS;
    const engine = new LivenessEngine({challenges, deadline, yawSign: this.options.isMirrored() ? 1 : -1});
    engine.start();
    this.attempt = newAttempt(
      {
        sessionId,
        owner,
        startedMono,
        nonce,
        nonceError,
        serverChallengesRejected: nonce?.challengesRejected === true,
        challenges,
        challengeSource: serverMoves ? 'server' : 'device',
        engine,
        wordsPromise: fetchChallengeWords(),
        speechAvailable: this.speechAvailable,
      },
      baselineStart,
    );
    this.furthestIndex = -1;
    this.fallbackTimer.restart();
    this.set({
      phase: 'active',
      progress: initialProgress(challenges),
      isFromServer: serverMoves !== null,
      fallback: null,
    });
  }

  addFrame({frame, snapMs, detectMs}: AnalysedFrame): void {
    const {t} = frame;
    this.frameTimes.push(t);
    while (this.frameTimes.length > 2 && t - this.frameTimes[0]! > FPS_WINDOW_MS) this.frameTimes.shift();
    const fps = ((this.frameTimes.length - 1) * 1000) / Math.max(1, t - this.frameTimes[0]!);

    const isRunning = this.phase === 'active' || this.phase === 'voice';
    const attempt = isRunning ? this.attempt : null;
    const engine = attempt?.engine ?? this.preview;
    const events = engine.push(frame);
    if (attempt) {
      attempt.frames += 1;
      attempt.firstFrameAt ??= t;
      if (attempt.snapMs.length < MAX_TIMINGS) {
        attempt.snapMs.push(snapMs);
        attempt.detectMs.push(detectMs);
      }
      this.handleEvents(attempt, events);
    }
    if (['intro', 'preparing', 'active', 'voice'].includes(this.phase)) {
      this.live.set({view: engine.getView(), fps, snapMs, detectMs});
    }
  }

  private handleEvents(attempt: LivenessAttempt, events: EngineEvent[]) {
    const {marks} = attempt;
    for (const event of events) {
      const {progress} = this.state.get();
      switch (event.type) {
        case 'baselineDone':
          marks.baselineDone = event.t;
          void this.record(attempt);
          break;
        case 'challengeStarted':
          if (event.index === 0) marks.firstChallenge = event.t;
          this.set({progress: {...progress, stage: 'challenge', index: event.index}});
          this.noteProgress(event.index);
          break;
        case 'challengePassed':
          hapticPass();
          marks.lastPass = event.t;
          this.set({
            progress: {...progress, passed: progress.passed.map((done, i) => done || i === event.index)},
          });
          break;
        case 'restart':
          this.restartMoves(attempt, event.reason);
          break;
        case 'complete':
          void this.beginWords(attempt);
          break;
        case 'expired':
          this.set({expiries: this.state.get().expiries + 1});
          void this.abortAttempt(attempt, 'liveness.err.expired');
          break;
      }
    }
  }

  /**
   * Moves repeated after a restart don't count as progress. Otherwise a member whose face gets lost each time would
   * never be offered another way.
   */
  private noteProgress(index: number) {
    if (index <= this.furthestIndex) return;
    this.furthestIndex = index;
    this.fallbackTimer.restart();
    const {fallback, progress} = this.state.get();
    // A member may make the move just before she taps "Go on without it". The tap would then skip the next one.
    const hasMadeMove = progress.passed[index - 1] === true;
    if (fallback === 'server' || hasMadeMove) this.set({fallback: null});
  }

  private offerFallback() {
    const {view} = this.live.get();
    const {progress, fallback} = this.state.get();
    // If `skip` didn't get the member past the baseline, the phone finds her face too rarely.
    const isUnseen = progress.stage === 'baseline' && (view?.faceCount === 'none' || fallback === 'skip');
    this.set({fallback: isUnseen ? 'server' : 'skip'});
  }

  /** Skips what the member can't do. An officer then decides by the recording. */
  skipStep(): void {
    if (!this.attempt || this.phase !== 'active') return;
    this.fallbackTimer.restart();
    this.handleEvents(this.attempt, this.attempt.engine.skipStep());
  }

  private restartMoves(attempt: LivenessAttempt, reason: RestartReason) {
    hapticWarn();
    attempt.restarts += 1;
    this.fallbackTimer.begin();
    const nothingYet = {baselineDone: null, firstChallenge: null, lastPass: null};
    Object.assign(attempt.marks, {baselineStart: nowMs(), ...nothingYet});
    clearTimeout(this.noticeTimer);
    this.noticeTimer = setTimeout(() => this.set({restartReason: null}), NOTICE_MS);
    AccessibilityInfo.announceForAccessibility(restartText(reason));
    this.spoken.stop();
    this.set({
      phase: 'active',
      words: null,
      restartReason: reason,
      progress: initialProgress(attempt.challenges),
      isRecording: false,
    });
    void this.withRecorder(() => this.recorder.cancel());
  }

  /** Runs the recorder's starts, stops and cancels one after the other, even if one fails. */
  private withRecorder<Answer>(work: () => Promise<Answer>): Promise<Answer> {
    const done = this.recorderChain.then(work, work);
    this.recorderChain = done.catch(() => {});
    return done;
  }

  private record(attempt: LivenessAttempt): Promise<void> {
    // If the moves restart in the meantime, they get a new recording, and this one is cancelled.
    const {restarts} = attempt;
    const isWanted = () =>
      this.isCurrent(attempt) && attempt.restarts === restarts && attempt.engine.currentPhase === 'challenge';
    return this.withRecorder(async () => {
      if (!isWanted()) return;
      const hasStarted = await this.recorder.start();
      if (!isWanted()) return hasStarted ? this.recorder.cancel() : undefined;
      if (!hasStarted) {
        const problem = recordingProblem(this.recorder.lastError) ?? 'liveness.err.recordingStart';
        // Not awaited: `abortAttempt` waits for the recorder, which waits for this function.
        void this.abortAttempt(attempt, problem);
        return;
      }
      const {startedAt, startedMono} = this.recorder;
      attempt.recordingStartedAt = startedAt;
      attempt.recordingStartedMono = startedMono;
      attempt.engine.setRecordingOrigin(startedMono ?? nowMs());
      this.set({isRecording: true});
    });
  }

  private async beginWords(attempt: LivenessAttempt): Promise<void> {
    if (!this.isCurrent(attempt)) return;
    this.fallbackTimer.stop();
    const {restarts} = attempt;
    const {progress} = this.state.get();
    this.set({
      phase: 'voice',
      progress: {...progress, stage: 'words'},
      words: {words: [], heard: [], mode: 'loading', canFinish: false},
    });
    const words = await attempt.wordsPromise;
    if (!this.isCurrent(attempt) || this.phase !== 'voice' || attempt.restarts !== restarts) return;
    attempt.words = words;
    attempt.isFinishing = false;
    attempt.marks.wordsShown = nowMs();
    this.spoken.begin(words.words, attempt.speechAvailable);
  }

  private changeWords(change: Partial<WordsState>) {
    const {words} = this.state.get();
    if (words) this.set({words: {...words, ...change}});
  }

  /** Called when the member says that she is done, the phone has heard all words, or her time for them is over. */
  async finishWords(): Promise<void> {
    const {attempt} = this;
    if (!attempt || this.phase !== 'voice' || attempt.isFinishing) return;
    attempt.isFinishing = true;
    attempt.listenerReport = this.spoken.stop();
    attempt.marks.voiceEnd = nowMs();
    attempt.engine.finish();
    attempt.engineLog = attempt.engine.getLog();
    const shown = attempt.words?.words.length ?? 0;
    const heard = attempt.listenerReport?.heard ?? [];
    const hasHeardAll = shown > 0 && heard.length >= shown;

    this.set({phase: 'finishing'});
    const recording = await this.withRecorder(() => this.recorder.stop());
    attempt.recordingStoppedAt = this.recorder.stoppedAt;
    if (!this.isCurrent(attempt)) {
      if (recording) void deleteFile(recording.path).catch(() => {});
      return;
    }
    this.set({isRecording: false});
    if (!recording) return this.abortAttempt(attempt, 'liveness.err.notSaved');
    attempt.recording = recording;
    if (!hasHeardAll) this.set({doneNote: 'liveness.done.wordsChecked'});
    return this.complete(attempt, {method: hasHeardAll ? 'device' : 'unchecked', heardOnDevice: heard});
  }

  private async complete(attempt: LivenessAttempt, voice: VoiceResult): Promise<void> {
    const {sessionId, owner} = attempt;
    attempt.voice = voice;
    attempt.marks.finished = nowMs();
    const recordingQueued = await queueRecording(attempt).catch(() => null);
    if (recordingQueued === null) return this.abortAttempt(attempt, 'liveness.err.notSaved');
    const summary = buildStepSummary(attempt, recordingQueued);
    const result: LivenessResult = {
      passed: true,
      challenges: attempt.challenges.length,
      completedAt: nowIso(),
      score: summary.score,
      pipeline: 'v3',
      voiceMethod: voice.method,
      recordingQueued,
    };
    if (sessionId) {
      updateInSession(sessionId, check => check.setLivenessResult(result));
      sendUpload({kind: 'liveness-step', sessionId, data: summary});
    } else if (isCurrentOwner(owner)) useKYCStore.getState().setLivenessResult(result);

    if (!this.isCurrent(attempt)) return;
    this.attempt = null;
    this.set({phase: 'done'});
    hapticSuccess();
    AccessibilityInfo.announceForAccessibility(tr('liveness.done.announce'));
    this.doneTimer = setTimeout(() => this.onDone(), DONE_MS);
  }

  private async abortAttempt(attempt: LivenessAttempt | null, error: TextKey | null): Promise<void> {
    if (attempt !== this.attempt) return;
    this.attempt = null;
    this.starts += 1;
    const ownStart = this.starts;
    attempt?.engine.finish();
    this.fallbackTimer.stop();
    this.spoken.stop();
    clearTimeout(this.noticeTimer);
    this.set({isRecording: false, restartReason: null, words: null});
    await this.withRecorder(() => this.recorder.cancel());
    if (this.starts !== ownStart) return;
    if (error) this.set({phase: 'error', error});
    else this.backToIntro();
  }

  private get isRunning() {
    return this.attempt !== null && (this.phase === 'active' || this.phase === 'voice');
  }

  private onRecorderError(code: string) {
    if (!this.isRunning) return;
    void this.abortAttempt(this.attempt, recordingProblem(code) ?? 'liveness.err.recordingStopped');
  }

  onCameraError(): void {
    if (this.isRunning) void this.abortAttempt(this.attempt, 'liveness.err.cameraStopped');
  }

  onBackground(): void {
    if (this.isRunning) void this.abortAttempt(this.attempt, 'liveness.err.background');
  }

  /** Called when another screen covers this one. */
  onBlur(): void {
    if (this.isRunning || this.phase === 'preparing') void this.abortAttempt(this.attempt, null);
  }
}

const initialProgress = (challenges: Challenge[]): MoveProgress => ({
  stage: 'baseline',
  index: 0,
  challenges,
  passed: challenges.map(() => false),
});
