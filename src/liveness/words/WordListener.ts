import {withTimeout} from '../../core/withTimeout';
import {SpeechRecognizer} from '../../platform/SpeechRecognizer';
import {roundToHundredths} from '../engine/rounding';
import {heardWords} from './matching';

export type ListenerState =
  | 'idle'
  | 'starting'
  | 'listening'
  /** The microphone seems to hear nothing. */
  | 'silenced'
  /** Recognition has failed for good. */
  | 'unavailable'
  | 'stopped';

export interface ListenerReport {
  state: ListenerState;
  locale: string;
  restarts: number;
  errors: number[];
  levelRange: number | null;
  levelEvents: number;
  heard: string[];
}

const ERROR = {SPEECH_TIMEOUT: 6, NO_MATCH: 7, LANGUAGE_NOT_SUPPORTED: 12, LANGUAGE_UNAVAILABLE: 13};
const REFUSED_TO_START = -1;
const HEARD_NOTHING: number[] = [ERROR.NO_MATCH, ERROR.SPEECH_TIMEOUT];
const OTHER_LANGUAGE: number[] = [ERROR.LANGUAGE_NOT_SUPPORTED, ERROR.LANGUAGE_UNAVAILABLE];

const MAX_RESTARTS = 12;
const RESTART_AFTER_RESULT_MS = 150;
const RESTART_AFTER_ERROR_MS = 120;
const SILENCE_CHECK_MS = 1800;
const MIN_LEVELS = 5;
const MIN_LEVEL_RANGE = 0.3;
const MAX_ANSWER_MS = 1500;

export const isSpeechAvailable = (timeoutMs = MAX_ANSWER_MS) =>
  withTimeout(timeoutMs, SpeechRecognizer.isAvailable(), false);

/** Reports the words that the phone hears, to tick them off. The server checks them in the recording anyway. */
export class WordListener {
  private state: ListenerState = 'idle';
  private isStopped = false;
  private endListening = () => {};
  private restartTimer?: ReturnType<typeof setTimeout>;
  private silenceTimer?: ReturnType<typeof setTimeout>;
  private readonly transcripts: string[] = [];
  private levelMin = Infinity;
  private levelMax = -Infinity;
  private levelEvents = 0;
  private triedFallbackLocale = false;
  private restarts = 0;
  private readonly errors: number[] = [];
  private heard: string[] = [];

  constructor(
    private readonly words: readonly string[],
    private readonly onHeard: (heard: string[]) => void,
    private readonly onState: (state: ListenerState) => void,
    private locale = 'en-KE',
  ) {}

  async start(): Promise<void> {
    if (this.isStopped) return this.setState('unavailable');
    this.endListening = SpeechRecognizer.listen({
      started: () => this.onReady(),
      partialResults: texts => this.onText(texts),
      results: texts => {
        this.onText(texts);
        this.scheduleRestart(RESTART_AFTER_RESULT_MS);
      },
      error: code => this.onError(code),
      volumeChanged: level => this.onLevel(level),
    });
    this.setState('starting');
    await this.begin();
  }

  /** Stops listening. Later events and timers are ignored. */
  async stop(): Promise<void> {
    if (this.isStopped) return;
    this.isStopped = true;
    clearTimeout(this.restartTimer);
    clearTimeout(this.silenceTimer);
    this.endListening();
    if (!this.isOver()) this.state = 'stopped';
    await withTimeout(MAX_ANSWER_MS, SpeechRecognizer.cancel(), undefined);
  }

  report(): ListenerReport {
    const {state, locale, restarts, errors, levelEvents, heard, levelMax, levelMin} = this;
    const levelRange = levelEvents ? roundToHundredths(levelMax - levelMin) : null;
    return {state, locale, restarts, errors: [...errors], levelRange, levelEvents, heard: [...heard]};
  }

  private isOver() {
    return this.state === 'silenced' || this.state === 'unavailable';
  }

  private async begin() {
    if (this.isStopped) return;
    try {
      await SpeechRecognizer.start(this.locale);
    } catch {
      if (this.isStopped) return;
      this.errors.push(REFUSED_TO_START);
      this.setState('unavailable');
    }
  }

  private onReady() {
    if (this.isStopped) return;
    this.setState('listening');
    if (this.silenceTimer !== undefined || this.levelEvents) return;
    this.silenceTimer = setTimeout(() => {
      const isFlat = this.levelEvents >= MIN_LEVELS && this.levelMax - this.levelMin < MIN_LEVEL_RANGE;
      if (this.isStopped || this.heard.length || !isFlat) return;
      this.setState('silenced');
      void withTimeout(MAX_ANSWER_MS, SpeechRecognizer.cancel(), undefined);
    }, SILENCE_CHECK_MS);
  }

  private onLevel(level: number) {
    if (!Number.isFinite(level)) return;
    this.levelEvents += 1;
    this.levelMin = Math.min(this.levelMin, level);
    this.levelMax = Math.max(this.levelMax, level);
  }

  private onText(texts: string[]) {
    if (this.isStopped) return;
    this.transcripts.push(...texts.filter(text => text.trim()));
    const heard = heardWords(this.words, this.transcripts);
    if (heard.length <= this.heard.length) return;
    this.heard = heard;
    this.onHeard([...heard]);
  }

  private onError(code: number) {
    if (this.isStopped || this.state === 'silenced') return;
    this.errors.push(code);
    if (HEARD_NOTHING.includes(code)) return this.scheduleRestart(RESTART_AFTER_ERROR_MS);
    if (!OTHER_LANGUAGE.includes(code) || this.triedFallbackLocale) return this.setState('unavailable');
    this.triedFallbackLocale = true;
    this.locale = 'en-US';
    this.scheduleRestart(RESTART_AFTER_ERROR_MS);
  }

  private scheduleRestart(delayMs: number) {
    if (this.isStopped || this.isOver()) return;
    clearTimeout(this.restartTimer);
    this.restartTimer = setTimeout(() => {
      if (this.isStopped || this.heard.length === this.words.length) return;
      if (this.restarts >= MAX_RESTARTS) return this.setState('unavailable');
      this.restarts += 1;
      void this.begin();
    }, delayMs);
  }

  private setState(state: ListenerState) {
    if (state === this.state) return;
    this.state = state;
    this.onState(state);
  }
}
