import {messageOf} from '../../core/api/ApiError';
import {ApiError, apiClient} from '../../core/api/apiClient';
import {ManualFallbackTimer} from '../../core/camera/ManualFallbackTimer';
import {discardSnapshot} from '../../core/camera/visionBridge';
import {nowIso} from '../../core/clock';
import {currentOwner, isCurrentOwner, type WorkOwner} from '../../core/session/WorkOwner';
import {type TextKey, tr} from '../../i18n';
import {
  dropPhoto,
  keepPhoto,
  type LivenessResult,
  sendUpload,
  updateInSession,
  useKYCStore,
} from '../../identity';
import {pauseAfterFailures} from '../../platform/backoff';
import type {CameraHandle} from '../../platform/camera';
import {deleteFile} from '../../platform/Files';
import {askForMicrophone} from '../askForMicrophone';
import {nowMs, sleep} from '../clock';
import {createLiveStore} from '../liveStore';
import {newIdempotencyKey} from '../proof/livenessService';
import {LivenessRecorder} from '../recording/LivenessRecorder';
import {recordingProblem} from '../recording/recordingProblem';
import '../texts/byServer';
import '../texts/check';
import {fetchServerWords, pickLocalWords} from '../words/challengeWords';
import {type JudgedFrame, judgeFrame, judgeWords} from './mlJudge';
import {
  countFilled,
  directionOf,
  emptyRing,
  fillTicks,
  isRingComplete,
  TICKS_NEEDED,
  type TickRing,
} from './tickRing';

export type Stage = 'waiting' | 'rotation' | 'voice' | 'uploading' | 'done' | 'error';

export interface ServerCheckState {
  stage: Stage;
  ring: TickRing;
  hasFace: boolean;
  /** True while the server doesn't answer, so that nobody knows whether there is a face. */
  isCutOff: boolean;
  /** True once the member may go on although this part didn't succeed. An officer then decides by the recording. */
  canSkip: boolean;
  isRecording: boolean;
  words: string[];
  heard: string[];
  isSpeaking: boolean;
  isChecking: boolean;
  voiceError: string | null;
  /** The member's last recording, if the server didn't hear all the words in it. */
  unheardRecording: string | null;
  error: string | null;
}

const FRAME_INTERVAL_MS = 200;
/** After this many unanswered frames in a row, or this long without an answer to one, `isCutOff` becomes true. */
const MAX_UNANSWERED_FRAMES = 3;
const SILENT_AFTER_MS = 8000;
const FRAME_QUALITY = 65;
const READ_WORDS_MS = 1200;
const SPEAK_MS = 8000;
const DONE_MS = 1500;
/** A full round of the head is reported to the server as this many challenges. */
const CHALLENGES = 5;
const MIN_WORDS = 3;
/** After this many recordings in which the server didn't hear all the words, the member may send the last one. */
const UNHEARD_BEFORE_FALLBACK = 2;

const NO_WORDS = {words: [], heard: [], isSpeaking: false, isChecking: false, voiceError: null};
const initialState = (): ServerCheckState => ({
  stage: 'waiting',
  ring: emptyRing(),
  hasFace: false,
  isCutOff: false,
  canSkip: false,
  isRecording: false,
  unheardRecording: null,
  error: null,
  ...NO_WORDS,
});

/** One run of the check. Its results are saved only for the session and the member at its start. */
interface Attempt {
  sessionId: string | null;
  owner: WorkOwner;
  scores: number[];
  /** A photo taken after the head has gone round, in case the recording doesn't get through. */
  photo: string | null;
  /** The number of recordings in which the server didn't hear all the words. */
  unheardCount: number;
}

/** Runs the check that the server judges: the member's head follows a dot round, then she says three words. */
export class ServerCheck {
  readonly state = createLiveStore(initialState());
  private attempt: Attempt | null = null;
  private readonly recorder: LivenessRecorder;
  private readonly fallbackTimer = new ManualFallbackTimer(() => this.set({canSkip: true}));
  private isOpen = false;
  private onDone = () => {};
  private doneTimer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly getCamera: () => CameraHandle | null,
    private readonly onMicrophoneBlocked: () => void,
    private readonly pause = sleep,
  ) {
    this.recorder = new LivenessRecorder(getCamera, () => this.set({isRecording: false}));
  }

  open(onDone: () => void): () => void {
    this.isOpen = true;
    this.onDone = onDone;
    return () => {
      this.isOpen = false;
      clearTimeout(this.doneTimer);
      // A recording that is already being checked or sent continues without the page.
      if (!this.state.get().isChecking && this.state.get().stage !== 'uploading') this.endAttempt();
      void this.recorder.cancel();
    };
  }

  private set(change: Partial<ServerCheckState>) {
    this.state.set({...this.state.get(), ...change});
  }

  private endAttempt() {
    this.fallbackTimer.stop();
    this.deleteUnheardRecording();
    if (this.attempt?.photo) dropPhoto(this.attempt.photo);
    this.attempt = null;
  }

  private deleteUnheardRecording() {
    const {unheardRecording} = this.state.get();
    if (unheardRecording) void deleteFile(unheardRecording).catch(() => {});
    this.set({unheardRecording: null});
  }

  private isAt(stage: Stage, attempt: Attempt) {
    return this.isOpen && this.attempt === attempt && this.state.get().stage === stage;
  }

  async start(): Promise<void> {
    if (this.state.get().stage !== 'waiting' || this.attempt) return;
    const attempt: Attempt = {
      sessionId: useKYCStore.getState().sessionId,
      owner: currentOwner(),
      scores: [],
      photo: null,
      unheardCount: 0,
    };
    this.attempt = attempt;
    const microphone = await askForMicrophone();
    if (!this.isAt('waiting', attempt)) return;
    if (microphone !== 'granted') {
      if (microphone === 'never_ask_again') this.onMicrophoneBlocked();
      return this.fail(tr('liveness.err.mic'));
    }
    this.set({stage: 'rotation', ring: emptyRing(), hasFace: false});
    void this.record();
    await this.followHead(attempt);
  }

  retry(): void {
    if (this.state.get().stage === 'error') this.state.set(initialState());
  }

  private fail(error: string) {
    this.endAttempt();
    this.set({stage: 'error', error});
  }

  private async record(): Promise<boolean> {
    const hasStarted = await this.recorder.start();
    this.set({isRecording: hasStarted && this.recorder.isRecording});
    return hasStarted;
  }

  /** Sends the server one frame after the other until the head has gone round. */
  private async followHead(attempt: Attempt) {
    let unanswered = 0;
    this.fallbackTimer.begin();
    while (this.isAt('rotation', attempt)) {
      const startedAt = nowMs();
      const {target} = this.state.get().ring;
      const camera = this.getCamera();
      const frame = await camera?.takeSnapshot({quality: FRAME_QUALITY, maxSide: 640}).catch(() => null);
      if (frame) {
        const seen = await this.judge(frame.path, target, attempt);
        if (!this.isAt('rotation', attempt)) return;
        unanswered = seen ? 0 : unanswered + 1;
        if (seen || unanswered >= MAX_UNANSWERED_FRAMES) this.set({isCutOff: !seen});
        if (seen && this.fillRing(seen, target, attempt)) return this.beginWords(attempt);
      }
      const rest = FRAME_INTERVAL_MS - ((nowMs() - startedAt) % FRAME_INTERVAL_MS);
      await this.pause(Math.max(rest, pauseAfterFailures(unanswered)));
    }
  }

  /** Returns null if the server gives no answer: the next frame may get through. */
  private async judge(frame: string, target: number, attempt: Attempt): Promise<JudgedFrame | null> {
    const reportCutOff = () => this.isAt('rotation', attempt) && this.set({isCutOff: true});
    const timer = setTimeout(reportCutOff, SILENT_AFTER_MS);
    try {
      return await judgeFrame(frame, directionOf(target), attempt.sessionId);
    } catch {
      return null;
    } finally {
      clearTimeout(timer);
      discardSnapshot(frame);
    }
  }

  /** Fills the ticks that the head has reached. Returns true once it has gone round. */
  private fillRing(seen: JudgedFrame, target: number, {scores}: Attempt): boolean {
    this.set({hasFace: seen.hasFace});
    if (!seen.hasFace) return false;
    if (seen.score) scores.push(seen.score);
    const before = this.state.get().ring;
    const ring = fillTicks(before, target, seen);
    if (ring === before) return false;
    this.fallbackTimer.restart();
    this.set({ring});
    return isRingComplete(ring);
  }

  private async beginWords(attempt: Attempt) {
    this.fallbackTimer.stop();
    this.set({stage: 'voice', isCutOff: false, canSkip: false});
    const photo = await this.takeFallbackPhoto(attempt);
    attempt.photo = photo;
    if (this.isAt('voice', attempt)) await this.recordWords(attempt);
    else if (photo) dropPhoto(photo);
  }

  /**
   * Skips the dot that the member can't follow, or sends words that the server doesn't understand. An officer then
   * decides by the recording.
   */
  async skipStep(): Promise<void> {
    const {attempt} = this;
    const {stage, unheardRecording} = this.state.get();
    if (!attempt) return;
    if (stage === 'rotation') await this.beginWords(attempt);
    if (stage !== 'voice' || !unheardRecording) return;
    this.set({unheardRecording: null});
    await this.send(attempt, unheardRecording);
  }

  private async takeFallbackPhoto({sessionId}: Attempt): Promise<string | null> {
    if (!sessionId) return null;
    try {
      const photo = await this.getCamera()?.takePhoto();
      return photo ? await keepPhoto(sessionId, photo.path) : null;
    } catch {
      return null;
    }
  }

  /** Records the words again if they weren't understood. */
  async retryWords(): Promise<void> {
    const {voiceError} = this.state.get();
    if (this.attempt && voiceError) await this.recordWords(this.attempt);
  }

  private async recordWords(attempt: Attempt): Promise<void> {
    const isOver = () => !this.isAt('voice', attempt);
    this.deleteUnheardRecording();
    this.set(NO_WORDS);
    const serverWords = await fetchServerWords();
    if (isOver()) return;
    const words = serverWords.length >= MIN_WORDS ? serverWords : pickLocalWords();
    this.set({words});
    // Start a new recording, so that the server finds the words at its beginning.
    await this.recorder.cancel();
    this.set({isRecording: false});
    await this.pause(READ_WORDS_MS);
    if (isOver()) return;

    const hasStarted = await this.record();
    this.set({isSpeaking: hasStarted});
    if (hasStarted) await this.pause(SPEAK_MS);
    if (isOver()) return;
    // Saving the file takes a moment. Show "checking" already, or the member would say the words again.
    this.set({isSpeaking: false, isChecking: hasStarted});
    const recording = hasStarted ? await this.recorder.stop() : null;
    this.set({isRecording: false});
    if (isOver() || !recording) {
      if (recording) void deleteFile(recording.path);
      if (!this.isOpen) this.endAttempt();
      if (isOver()) return;
      const problem: TextKey = recordingProblem(this.recorder.lastError) ?? 'liveness.legacy.recFailed';
      return this.set({isChecking: false, voiceError: tr(problem)});
    }
    const {heard, problem} = await judgeWords(recording.path, words, attempt.sessionId);
    this.set({heard, isChecking: false, voiceError: problem});
    if (!problem && this.attempt === attempt) return this.send(attempt, recording.path);
    if (isOver()) {
      void deleteFile(recording.path);
      return this.isOpen ? undefined : this.endAttempt();
    }
    attempt.unheardCount += 1;
    this.set({
      unheardRecording: recording.path,
      canSkip: attempt.unheardCount >= UNHEARD_BEFORE_FALLBACK,
    });
  }

  private async send(attempt: Attempt, recording: string): Promise<void> {
    this.set({stage: 'uploading'});
    try {
      await this.upload(attempt, recording);
    } catch (error) {
      return this.fail(messageOf(error, tr('liveness.legacy.notReached')));
    } finally {
      void deleteFile(recording).catch(() => {});
    }
    this.saveResult(attempt);
    this.endAttempt();
    this.set({stage: 'done'});
    if (this.isOpen) this.doneTimer = setTimeout(() => this.onDone(), DONE_MS);
  }

  private async upload({sessionId, owner, photo}: Attempt, recording: string) {
    if (!sessionId) return;
    const key = newIdempotencyKey();
    const sendVideo = () => apiClient.uploadLivenessVideo(sessionId, recording, key);
    // Send the recording twice before the photo: if only the response was lost, the server already has the recording,
    // and says so the second time. The photo would replace it.
    const tries = [sendVideo, sendVideo];
    if (photo) tries.push(() => apiClient.uploadLivenessProof(sessionId, photo));
    for (const send of tries) {
      if (!isCurrentOwner(owner)) break;
      try {
        await send();
        return;
      } catch {
        // Go on with the next try: a photo is smaller, and better than nothing.
      }
    }
    throw new ApiError(tr('liveness.legacy.notReached'), 0, 'network');
  }

  private saveResult({sessionId, owner, scores}: Attempt) {
    const score = scores.length ? scores.reduce((sum, each) => sum + each, 0) / scores.length : 0;
    const {words, ring} = this.state.get();
    const done = Math.min(CHALLENGES, Math.floor((CHALLENGES * countFilled(ring)) / TICKS_NEEDED));
    const result: LivenessResult = {passed: true, challenges: CHALLENGES, completedAt: nowIso(), score};
    if (!isCurrentOwner(owner)) return;
    if (!sessionId) return useKYCStore.getState().setLivenessResult(result);
    updateInSession(sessionId, check => check.setLivenessResult(result));
    const data = {
      score,
      livenessScore: score,
      challengesPassed: done,
      challengesTotal: CHALLENGES,
      challengeScores: scores,
      passed: true,
      ...(words.length && {voiceChallengeWords: words}),
    };
    sendUpload({kind: 'liveness-step', sessionId, data});
    // The recording has arrived. If an earlier check's upload has failed, this empty one replaces it. Otherwise the
    // session couldn't be sent for review.
    sendUpload({kind: 'liveness-video', sessionId, send: async () => {}});
  }
}
