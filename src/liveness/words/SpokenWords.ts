import {type ListenerReport, type ListenerState, WordListener} from './WordListener';

const CAN_FINISH_AFTER_MS = 1500;
const LONGEST_MS = 8000;

export interface WordsState {
  words: string[];
  heard: string[];
  mode: 'loading' | 'listening' | 'manual';
  /** She may tell by a button that she has said them. */
  canFinish: boolean;
}

/** The time in which the member says the words. It ends once the phone has heard them all, or by itself. */
export class SpokenWords {
  private listener: WordListener | null = null;
  private timers: ReturnType<typeof setTimeout>[] = [];

  constructor(
    private readonly onChange: (change: Partial<WordsState>) => void,
    private readonly onEnd: () => void,
  ) {}

  begin(words: string[], canListen: boolean): void {
    this.onChange({words, mode: canListen ? 'listening' : 'manual'});
    if (canListen) this.listenFor(words);
    this.waitForThem();
  }

  /** Gives what the phone has heard; null when it didn't listen. */
  stop(): ListenerReport | null {
    this.clearTimers();
    const {listener} = this;
    this.listener = null;
    // Whether the phone could hear: once stopped it would say no more than that.
    const report = listener?.report() ?? null;
    void listener?.stop();
    return report;
  }

  private clearTimers() {
    for (const timer of this.timers) clearTimeout(timer);
  }

  private waitForThem() {
    this.clearTimers();
    this.timers = [
      setTimeout(() => this.onChange({canFinish: true}), CAN_FINISH_AFTER_MS),
      setTimeout(this.onEnd, LONGEST_MS),
    ];
  }

  private listenFor(words: string[]) {
    const isListening = () => this.listener === listener;
    const onHeard = (heard: string[]) => {
      if (!isListening()) return;
      this.onChange({heard});
      if (heard.length >= words.length) this.onEnd();
    };
    const onState = (state: ListenerState) => {
      if (!isListening() || (state !== 'silenced' && state !== 'unavailable')) return;
      this.onChange({mode: 'manual'});
      // Listening has silenced the recording: only what she says from now on is in it.
      if (state === 'silenced') this.waitForThem();
    };
    const listener = new WordListener(words, onHeard, onState);
    this.listener = listener;
    void listener.start();
  }
}
