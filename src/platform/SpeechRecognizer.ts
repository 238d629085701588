import {microphoneLevel} from './camera/microphoneLevel';

/** Android's error codes for the browser's errors. */
const ERRORS: Record<string, number> = {
  network: 2,
  'audio-capture': 3,
  aborted: 5,
  'no-speech': 6,
  'not-allowed': 9,
  'service-not-allowed': 9,
  'language-not-supported': 12,
};
const CLIENT = 5;
const NO_MATCH = 7;
const MS_BETWEEN_LEVELS = 150;

export interface SpeechEvents {
  /** The browser is listening now. */
  started: () => void;
  partialResults: (texts: string[]) => void;
  results: (texts: string[]) => void;
  error: (code: number) => void;
  /** How loud it is, on no fixed scale: compare levels only with each other. */
  volumeChanged: (level: number) => void;
}

interface Recognition extends EventTarget {
  lang: string;
  interimResults: boolean;
  maxAlternatives: number;
  start(): void;
  abort(): void;
}
interface ResultEvent extends Event {
  results: ArrayLike<ArrayLike<{transcript: string}> & {isFinal: boolean}>;
}

function recognitionClass(): (new () => Recognition) | undefined {
  const {SpeechRecognition, webkitSpeechRecognition} = globalThis as unknown as Record<
    string,
    new () => Recognition
  >;
  return SpeechRecognition ?? webkitSpeechRecognition;
}

let listener: SpeechEvents | null = null;
let running: Recognition | null = null;

/** Turns speech into text where the browser can, one utterance at a time. */
export const SpeechRecognizer = {
  isAvailable: async (): Promise<boolean> => recognitionClass() !== undefined,

  /** Sets the only listener and returns a function that removes it. */
  listen(events: SpeechEvents): () => void {
    listener = events;
    return () => {
      if (listener === events) listener = null;
    };
  },

  /** Starts listening. Rejects when that isn't possible. */
  async start(locale: string): Promise<void> {
    const Recognition = recognitionClass();
    if (!Recognition) throw new Error('This browser turns no speech into text.');
    running?.abort();
    const recognition = new Recognition();
    running = recognition;
    Object.assign(recognition, {lang: locale, interimResults: true, maxAlternatives: 5});
    const isCurrent = () => running === recognition;
    let hasEnded = false;
    let levelTimer: ReturnType<typeof setInterval>;

    recognition.addEventListener('audiostart', () => {
      if (!isCurrent()) return;
      listener?.started();
      // Speech recognition reports no levels, so the microphone of the video recording is measured. Some phones silence
      // that microphone while they recognise speech.
      levelTimer = setInterval(() => {
        const level = microphoneLevel();
        if (level !== null) listener?.volumeChanged(level);
      }, MS_BETWEEN_LEVELS);
    });
    recognition.addEventListener('result', event => {
      if (!isCurrent()) return;
      const results = Array.from((event as ResultEvent).results);
      const texts = results.flatMap(result => Array.from(result, ({transcript}) => transcript));
      if (!results.at(-1)?.isFinal) return listener?.partialResults(texts);
      hasEnded = true;
      listener?.results(texts);
    });
    recognition.addEventListener('error', event => {
      if (!isCurrent() || hasEnded) return;
      hasEnded = true;
      listener?.error(ERRORS[(event as Event & {error: string}).error] ?? CLIENT);
    });
    recognition.addEventListener('end', () => {
      clearInterval(levelTimer);
      if (isCurrent() && !hasEnded) listener?.error(NO_MATCH);
    });
    recognition.start();
  },

  async cancel(): Promise<void> {
    const cancelled = running;
    running = null;
    cancelled?.abort();
  },
};
