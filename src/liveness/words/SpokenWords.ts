import {type ListenerReport, type ListenerState, WordListener} from './WordListener';

const CAN_FINISH_AFTER_MS = 1500;
const MAX_MS = 8000;

export interface WordsState {
  words: string[];
  heard: string[];
  mode: 'loading' | 'listening' | 'manual';
  /** True once the member may press a button to say that she is done. */
  canFinish: boolean;
}

/** Runs the time in which the member says the words. It ends once the phone has heard them all, or at its limit. */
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
    this.startTimers();
  }

  /** Returns what the phone has heard; null if it didn't listen. */
  stop(): ListenerReport | null {
    this.clearTimers();
    const {listener} = this;
    this.listener = null;
    // Get the report first: after `stop()`, it no longer says whether the phone could hear.
    const report = listener?.report() ?? null;
    void listener?.stop();
    return report;
  }

  private clearTimers() {
    for (const timer of this.timers) clearTimeout(timer);
  }

  private startTimers() {
    this.clearTimers();
    this.timers = [
      setTimeout(() => this.onChange({canFinish: true}), CAN_FINISH_AFTER_MS),
      setTimeout(this.onEnd, MAX_MS),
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
      // The recording was silent while the phone listened, so the member gets her full time again.
      if (state === 'silenced') this.startTimers();
    };
    const listener = new WordListener(words, onHeard, onState);
    this.listener = listener;
    void listener.start();
  }
}
