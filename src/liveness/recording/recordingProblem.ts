import type {TextKey} from '../../i18n';
import '../texts/check';

const PROBLEMS: Record<string, TextKey> = {
  'permission/microphone': 'liveness.err.mic',
  'microphone/missing': 'liveness.err.micMissing',
  'microphone/busy': 'liveness.err.micBusy',
  'capture/no-room': 'liveness.err.full',
};

/** Returns what to tell the member about a recording problem that she can solve herself. */
export const recordingProblem = (code: string | null): TextKey | undefined => PROBLEMS[code ?? ''];
