import {Platform} from 'react-native';
import {isNotOffered, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {nowIso} from '../../core/clock';
import {asRecord, asText, textOrNull} from '../../core/readers';
import {tr} from '../../i18n';
import '../texts/fingerprint';
import type {PhaseTimer} from '../verification/phaseTimer';
import {biometricModule, deleteKeyOwner, signWithTouch} from './phoneKey';
import {classifySignError, type SetupFailure, type SetupState, type Unavailable} from './setupRules';

/** The server knows the key by this id, whichever phone holds it. */
export const KEY_ID = 'WH-ovxkikb-iopfxlmzg';
const FINGER = {fingerName: 'right_index', fingerIndex: 1};

/** Thrown when the set-up can't continue; `cause` says why. */
export class SetupStopped extends Error {
  constructor(readonly cause: SetupFailure | {unavailable: Unavailable}) {
    super();
  }
}

const stopWith = (reason: string, error: unknown, otherwise: string): never => {
  throw new SetupStopped({reason, message: messageOf(error, otherwise)});
};

/** Makes a key on the phone, registers it with the server and returns a text to sign with it. */
async function makeKey(timer: PhaseTimer) {
  await deleteKeyOwner();
  const {publicKey} = await biometricModule()!
    .createKeys()
    .catch(() => stopWith('sensor', null, tr('liveness.fp.err.noKey')));
  timer.lap('keyMs');
  const deviceInfo = {platform: 'android', version: String(Platform.Version), enrolledAt: nowIso()};
  const [, challenge] = await Promise.all([
    apiClient.biometricRegisterDeviceKey({publicKey, keyId: KEY_ID, deviceInfo}),
    apiClient.biometricChallenge(),
  ]).catch(error => {
    // If the organisation doesn't use fingerprints, a retry can't help: an officer confirms the member instead.
    if (isNotOffered(error)) throw new SetupStopped({unavailable: 'no_module'});
    return stopWith('network', error, tr('liveness.fp.err.network'));
  });
  timer.lap('prepareMs');
  const {challengeId, nonce} = asRecord(challenge);
  return {challengeId: asText(challengeId), nonce: asText(nonce)};
}

async function signByTouch(nonce: string, timer: PhaseTimer) {
  const result = await signWithTouch(nonce, tr('liveness.fp.prompt'));
  timer.lap('touchMs');
  if (result.success && result.signature) return result.signature;
  // The key no longer works; the next try makes a new one.
  if (result.keyInvalidated)
    await biometricModule()
      ?.deleteKeys()
      .catch(() => {});
  throw new SetupStopped(classifySignError(result));
}

async function enrol(challengeId: string, signature: string, timer: PhaseTimer) {
  const answer = await apiClient
    .biometricEnrollFinger({...FINGER, challengeId, signature, keyId: KEY_ID})
    .catch(error => stopWith('network', error, tr('liveness.fp.err.networkConfirm')));
  timer.lap('verifyMs');
  const {success, attestationId, error} = asRecord(answer);
  if (success === true) return {attestationId: textOrNull(attestationId)};
  const reason = asText(error) || asText(asRecord(error).message);
  const detail = reason ? ` (${reason})` : '';
  throw new SetupStopped({reason: 'server', message: tr('liveness.fp.err.signature', {detail})});
}

/**
 * Makes a key that only the member's touch unlocks, and has the server check a signature made with it.
 * `show` returns false once the page is closed; the set-up then stops and returns null. Throws `SetupStopped` if the
 * set-up can't continue.
 */
export async function setUpKey(timer: PhaseTimer, show: (state: SetupState) => boolean) {
  show('preparing');
  const {challengeId, nonce} = await makeKey(timer);
  if (!show('touch')) return null;
  const signature = await signByTouch(nonce, timer);
  return show('confirming') ? enrol(challengeId, signature, timer) : null;
}
