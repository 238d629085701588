import type {TextKey} from '../../i18n';
import '../texts/check';

const PROBLEMS: Record<string, TextKey> = {
  'permission/microphone': 'liveness.err.mic',
  'microphone/missing': 'liveness.err.micMissing',
  'microphone/busy': 'liveness.err.micBusy',
};

/** What to tell the member when it's the microphone that keeps her from being recorded; nothing when it's not. */
export const microphoneProblem = (code: string | null): TextKey | undefined => PROBLEMS[code ?? ''];
