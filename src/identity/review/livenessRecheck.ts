import type {AnyRecord} from '../../core/readers';
import {type TextKey, tr} from '../../i18n';
import '../texts/checks';

/** The result of the server's own check of the liveness recording. */
export interface LivenessRecheck {
  state: 'failed' | 'error' | 'passed' | 'none';
  /** Why the recording failed, in one or two sentences. */
  words?: string[];
}

const MOVES = {
  LEFT: 'kyc.reason.move.LEFT',
  RIGHT: 'kyc.reason.move.RIGHT',
  UP: 'kyc.reason.move.UP',
  DOWN: 'kyc.reason.move.DOWN',
  BLINK: 'kyc.reason.move.BLINK',
} as const satisfies Record<string, TextKey>;

const move = (detail: string): TextKey =>
  MOVES[detail.toUpperCase() as keyof typeof MOVES] ?? 'kyc.reason.aMove';

const SENTENCES: Record<string, (detail: string) => TextKey> = {
  'voice-words-not-heard': () => 'kyc.reason.words',
  'voice-no-speech': () => 'kyc.reason.noSpeech',
  'challenge-not-confirmed': move,
  'challenge-missing': move,
  'challenge-no-face': () => 'kyc.reason.leftCircle',
  'face-presence-low': () => 'kyc.reason.notInView',
  'face-lost': () => 'kyc.reason.notInView',
};

/** Turns the server's reasons, such as "challenge-missing:LEFT", into at most two sentences. */
export function livenessReasonWords(reasons: string[]): string[] {
  const keys = reasons.flatMap(reason => {
    const [code = '', detail = ''] = reason.split(':');
    return SENTENCES[code]?.(detail) ?? [];
  });
  const sentences = [...new Set(keys)].slice(0, 2);
  return (sentences.length ? sentences : ['kyc.reason.default' as const]).map(key => tr(key));
}

export function livenessRecheck(check: AnyRecord | null | undefined): LivenessRecheck {
  const {status, reasons} = check ?? {};
  const word = typeof status === 'string' ? status.toLowerCase() : '';
  if (word === 'failed') {
    const given = Array.isArray(reasons) ? reasons.filter(reason => typeof reason === 'string') : [];
    return {state: 'failed', words: livenessReasonWords(given)};
  }
  return {state: word === 'error' || word === 'passed' ? word : 'none'};
}
