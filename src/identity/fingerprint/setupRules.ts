import type {TextKey} from '../../i18n';
import {tr} from '../../i18n';
import type {BiometricSignature} from '../../platform/nativeModules/QMBiometricModule';
import '../texts/fingerprint';

export type SetupState =
  'checking' | 'ready' | 'preparing' | 'touch' | 'confirming' | 'done' | 'failed' | 'unavailable';

export type Unavailable = 'no_module' | 'no_sensor' | 'no_fingerprints' | 'security_update';

export interface SetupFailure {
  /** Sent in the step's record if the member goes on without a fingerprint. */
  reason: string;
  message: string;
}

/** The four parts of a set-up, in order. */
export const SETUP_STAGES = [
  {caption: 'liveness.fp.stage.sensor', spoken: 'liveness.fp.stageLc.sensor'},
  {caption: 'liveness.fp.stage.key', spoken: 'liveness.fp.stageLc.key'},
  {caption: 'liveness.fp.stage.touch', spoken: 'liveness.fp.stageLc.touch'},
  {caption: 'liveness.fp.stage.confirmed', spoken: 'liveness.fp.stageLc.confirmed'},
] as const satisfies {caption: TextKey; spoken: TextKey}[];

/** The error codes of Android's fingerprint prompt. */
const PROMPT_ERRORS: Record<number, [reason: string, message: TextKey]> = {
  1: ['sensor', 'liveness.fp.err.busy'],
  3: ['timeout', 'liveness.fp.err.timeout'],
  5: ['cancelled', 'liveness.fp.err.background'],
  7: ['lockout', 'liveness.fp.err.lockout'],
  9: ['lockout_permanent', 'liveness.fp.err.lockedPermanent'],
  10: ['cancelled', 'liveness.fp.err.closed'],
  13: ['cancelled', 'liveness.fp.err.closed'],
};
const PROMPT_UNAVAILABLE: Record<number, Unavailable> = {
  11: 'no_fingerprints',
  12: 'no_sensor',
  15: 'security_update',
};

/**
 * Returns why a touch gave no signature: a failure that the member can retry, or something that this phone
 * can't do.
 */
export function classifySignError(
  result: Omit<BiometricSignature, 'success'>,
): SetupFailure | {unavailable: Unavailable} {
  const failure = (reason: string, message: TextKey) => ({reason, message: tr(message)});
  if (result.keyInvalidated) return failure('key_changed', 'liveness.fp.err.keyChanged');
  if (result.notRecognized) return failure('not_recognised', 'liveness.fp.err.notRecognised');
  const code = Number(result.errorCode);
  const unavailable = PROMPT_UNAVAILABLE[code];
  if (unavailable) return {unavailable};
  const known = PROMPT_ERRORS[code];
  if (known) return failure(...known);
  return result.error
    ? {reason: 'sensor', message: tr('liveness.fp.err.stopped', {error: result.error})}
    : failure('sensor', 'liveness.fp.err.notFinished');
}

interface Tries {
  /** Tries don't count if the prompt was closed, by the member or because the app went into the background. */
  failedTries: number;
  failureReason?: string;
  unavailable?: Unavailable | null;
}

/** Returns how prominently the page offers to continue without a fingerprint. */
export function fallbackOffer(
  state: SetupState,
  {failedTries, failureReason = '', unavailable}: Tries,
): 'primary' | 'button' | 'link' | 'none' {
  if (state === 'unavailable') return unavailable === 'no_fingerprints' ? 'button' : 'primary';
  // The last try found that this phone can't read a fingerprint, and the member has been in its settings since then.
  // She can try again, or continue without a fingerprint.
  if (state === 'ready' && unavailable) return 'button';
  if (state !== 'failed') return 'none';
  return failedTries >= 2 || failureReason.startsWith('lockout') ? 'button' : 'link';
}

export interface SetupDots {
  /** How many stages are done. */
  done: number;
  current?: number;
  /** True after a failed try: the stage at which the next try begins is then marked. */
  attention?: boolean;
}

export function setupDots(state: SetupState): SetupDots | null {
  switch (state) {
    case 'checking':
      return {done: 0, current: 0};
    case 'ready':
      return {done: 1};
    case 'preparing':
      return {done: 1, current: 1};
    case 'touch':
      return {done: 2, current: 2};
    case 'confirming':
      return {done: 3, current: 3};
    case 'done':
      return {done: 4};
    case 'failed':
      return {done: 1, attention: true};
    case 'unavailable':
      return null;
  }
}
