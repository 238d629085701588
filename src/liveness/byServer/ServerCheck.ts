import {messageOf} from '../../core/api/ApiError';
import {ApiError, apiClient} from '../../core/api/apiClient';
import {nowIso} from '../../core/clock';
import {isStillTheirs, type WorkOwner, whoseWork} from '../../core/session/WorkOwner';
import {type TextKey, tr} from '../../i18n';
import {
  discardSnapshot,
  dropPhoto,
  keepPhoto,
  type LivenessResult,
  noteIn,
  sendUpload,
  useKYCStore,
} from '../../identity';
import type {CameraHandle} from '../../platform/camera';
import {deleteFile} from '../../platform/Files';
import {askForMicrophone} from '../askForMicrophone';
import {nowMs, sleep} from '../clock';
import {createLiveStore} from '../liveStore';
import {newIdempotencyKey} from '../proof/livenessService';
import {LivenessRecorder} from '../recording/LivenessRecorder';
import {microphoneProblem} from '../recording/microphoneProblem';
import '../texts/byServer';
import '../texts/check';
import {askForWords, pickLocalWords} from '../words/challengeWords';
import {judgeFrame, judgeWords} from './mlJudge';
import {directionOf, emptyRing, fillTicks, isRound, type TickRing} from './tickRing';

export type Stage = 'waiting' | 'rotation' | 'voice' | 'uploading' | 'done' | 'error';

export interface ServerCheckState {
  stage: Stage;
  ring: TickRing;
  hasFace: boolean;
  isRecording: boolean;
  words: string[];
  heard: string[];
  isSpeaking: boolean;
  isChecking: boolean;
  voiceError: string | null;
  error: string | null;
}

const FRAME_INTERVAL_MS = 200;
const FRAME_QUALITY = 65;
const READ_WORDS_MS = 1200;
const SPEAK_MS = 8000;
const DONE_MS = 1500;
/** What the server counts for the whole way round. */
const CHALLENGES = 5;
const LEAST_WORDS = 3;

const NOTHING_SAID = {words: [], heard: [], isSpeaking: false, isChecking: false, voiceError: null};
const AT_START = (): ServerCheckState => ({
  stage: 'waiting',
  ring: emptyRing(),
  hasFace: false,
  isRecording: false,
  error: null,
  ...NOTHING_SAID,
});

/** The session and the member at the start: what comes late belongs to them or to nobody. */
interface Attempt {
  sessionId: string | null;
  owner: WorkOwner;
  scores: number[];
  /** A photo of the end of the turn, in case the recording doesn't get through. */
  still: string | null;
}

/** The check that the server follows: the head goes round after a dot, then three words are said. */
export class ServerCheck {
  readonly state = createLiveStore(AT_START());
  private attempt: Attempt | null = null;
  private readonly recorder: LivenessRecorder;
  private isOpen = false;
  private onDone = () => {};
  private doneTimer?: ReturnType<typeof setTimeout>;

  constructor(
    private readonly getCamera: () => CameraHandle | null,
    private readonly onMicrophoneBlocked: () => void,
  ) {
    this.recorder = new LivenessRecorder(getCamera, () => this.set({isRecording: false}));
  }

  open(onDone: () => void): () => void {
    this.isOpen = true;
    this.onDone = onDone;
    return () => {
      this.isOpen = false;
      clearTimeout(this.doneTimer);
      // A recording that is being judged already goes its way.
      if (!this.state.get().isChecking && this.state.get().stage !== 'uploading') this.giveUp();
      void this.recorder.cancel();
    };
  }

  private set(change: Partial<ServerCheckState>) {
    this.state.set({...this.state.get(), ...change});
  }

  private giveUp() {
    if (this.attempt?.still) dropPhoto(this.attempt.still);
    this.attempt = null;
  }

  private isAt(stage: Stage, attempt: Attempt) {
    return this.isOpen && this.attempt === attempt && this.state.get().stage === stage;
  }

  async start(): Promise<void> {
    if (this.state.get().stage !== 'waiting' || this.attempt) return;
    const attempt: Attempt = {
      sessionId: useKYCStore.getState().sessionId,
      owner: whoseWork(),
      scores: [],
      still: null,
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
    await this.follow(attempt);
  }

  retry(): void {
    if (this.state.get().stage === 'error') this.state.set(AT_START());
  }

  private fail(error: string) {
    this.giveUp();
    this.set({stage: 'error', error});
  }

  private async record(): Promise<boolean> {
    const hasStarted = await this.recorder.start();
    this.set({isRecording: hasStarted && this.recorder.recording});
    return hasStarted;
  }

  private async follow(attempt: Attempt) {
    while (this.isAt('rotation', attempt)) {
      const startedAt = nowMs();
      await this.look(attempt).catch(() => {}); // the next frame may get through
      const rest = FRAME_INTERVAL_MS - ((nowMs() - startedAt) % FRAME_INTERVAL_MS);
      await sleep(rest);
    }
  }

  private async look(attempt: Attempt) {
    const {target} = this.state.get().ring;
    const snapshot = await this.getCamera()?.takeSnapshot({quality: FRAME_QUALITY, maxSide: 640});
    if (!snapshot) return;
    const seen = await judgeFrame(snapshot.path, directionOf(target), attempt.sessionId).finally(() =>
      discardSnapshot(snapshot.path),
    );
    if (!seen || !this.isAt('rotation', attempt)) return;
    this.set({hasFace: seen.hasFace});
    if (!seen.hasFace) return;
    if (seen.score) attempt.scores.push(seen.score);
    const before = this.state.get().ring;
    const ring = fillTicks(before, target, seen);
    if (ring === before) return;
    this.set({ring});
    if (!isRound(ring)) return;
    attempt.still = await this.takeStill(attempt);
    if (!this.isAt('rotation', attempt)) return;
    this.set({stage: 'voice'});
    await this.askWords(attempt);
  }

  private async takeStill({sessionId}: Attempt): Promise<string | null> {
    if (!sessionId) return null;
    try {
      const photo = await this.getCamera()?.takePhoto();
      return photo ? await keepPhoto(sessionId, photo.path) : null;
    } catch {
      return null;
    }
  }

  /** "Try again" after words that were not understood. */
  async sayAgain(): Promise<void> {
    const {voiceError} = this.state.get();
    if (this.attempt && voiceError) await this.askWords(this.attempt);
  }

  private async askWords(attempt: Attempt): Promise<void> {
    const isOver = () => !this.isAt('voice', attempt);
    this.set(NOTHING_SAID);
    const told = await askForWords();
    if (isOver()) return;
    const words = told.length >= LEAST_WORDS ? told : pickLocalWords();
    this.set({words});
    // What is sent begins with the words, so that the server finds them.
    await this.recorder.cancel();
    this.set({isRecording: false});
    await sleep(READ_WORDS_MS);
    if (isOver()) return;

    const hasStarted = await this.record();
    this.set({isSpeaking: hasStarted});
    if (hasStarted) await sleep(SPEAK_MS);
    if (isOver()) return;
    // Closing the file takes its time, too: nobody should say the words again meanwhile.
    this.set({isSpeaking: false, isChecking: hasStarted});
    const recording = hasStarted ? await this.recorder.stop() : null;
    this.set({isRecording: false});
    if (isOver() || !recording) {
      if (recording) void deleteFile(recording.path);
      if (!this.isOpen) this.giveUp();
      if (isOver()) return;
      const problem: TextKey = microphoneProblem(this.recorder.lastError) ?? 'liveness.legacy.recFailed';
      return this.set({isChecking: false, voiceError: tr(problem)});
    }
    const {heard, problem} = await judgeWords(recording.path, words, attempt.sessionId);
    this.set({heard, isChecking: false, voiceError: problem});
    if (problem || this.attempt !== attempt) return void deleteFile(recording.path);
    await this.send(attempt, recording.path);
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
    this.note(attempt);
    this.giveUp();
    this.set({stage: 'done'});
    if (this.isOpen) this.doneTimer = setTimeout(() => this.onDone(), DONE_MS);
  }

  private async upload({sessionId, owner, still}: Attempt, recording: string) {
    if (!sessionId) return;
    const key = newIdempotencyKey();
    const sendVideo = () => apiClient.uploadLivenessVideo(sessionId, recording, key);
    // After a lost answer the server may have it, and says so when it comes again. A photo would take its place.
    const ways = [sendVideo, sendVideo];
    if (still) ways.push(() => apiClient.uploadLivenessProof(sessionId, still));
    for (const send of ways) {
      if (!isStillTheirs(owner)) break;
      try {
        await send();
        return;
      } catch {
        // The photo is smaller, and better than nothing.
      }
    }
    throw new ApiError(tr('liveness.legacy.notReached'), 0, 'network');
  }

  private note({sessionId, owner, scores}: Attempt) {
    const score = scores.length ? scores.reduce((sum, each) => sum + each, 0) / scores.length : 0;
    const {words} = this.state.get();
    const result: LivenessResult = {passed: true, challenges: CHALLENGES, completedAt: nowIso(), score};
    if (!isStillTheirs(owner)) return;
    if (!sessionId) return useKYCStore.getState().setLivenessResult(result);
    noteIn(sessionId, check => check.setLivenessResult(result));
    const data = {
      score,
      livenessScore: score,
      challengesPassed: CHALLENGES,
      challengesTotal: CHALLENGES,
      challengeScores: scores,
      passed: true,
      ...(words.length && {voiceChallengeWords: words}),
    };
    sendUpload({kind: 'liveness-step', sessionId, data});
    // This recording has arrived. One of an earlier check that hasn't would hold up the member for good.
    sendUpload({kind: 'liveness-video', sessionId, send: async () => {}});
  }
}
