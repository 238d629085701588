import type {TextKey} from '../../i18n';
import '../texts/check';

const PROBLEMS: Record<string, TextKey> = {
  'permission/microphone': 'liveness.err.mic',
  'microphone/missing': 'liveness.err.micMissing',
  'microphone/busy': 'liveness.err.micBusy',
  'capture/no-room': 'liveness.err.full',
};

/** What to tell the member when she can do something about what keeps her from being recorded; else nothing. */
export const recordingProblem = (code: string | null): TextKey | undefined => PROBLEMS[code ?? ''];
