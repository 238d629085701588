import {useEffect, useRef, useState} from 'react';
import {AppState} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {nowIso} from '../../core/clock';
import {asNumber, asRecord, textOrNull} from '../../core/readers';
import {tr} from '../../i18n';
import {FingerprintSensor} from '../../platform/FingerprintSensor';
import type {FingerprintResult} from '../identityRecords';
import {updateInSession, useKYCStore} from '../kycStore';
import '../texts/fingerprint';
import {sendUpload} from '../uploads/identityUploads';
import {phaseTimer} from '../verification/phaseTimer';
import {isOfficerFallback} from '../verification/summariseSteps';
import {fetchProgress} from '../verification/verificationService';
import {biometricModule, holdsKey, storeKeyOwner} from './phoneKey';
import {KEY_ID, SetupStopped, setUpKey} from './setUpKey';
import type {SetupFailure, SetupState, Unavailable} from './setupRules';

const SENSOR_ERRORS: Record<string, Unavailable> = {
  BIOMETRIC_ERROR_NO_HARDWARE: 'no_sensor',
  BIOMETRIC_ERROR_NONE_ENROLLED: 'no_fingerprints',
};

/** Sets up a key that only the member's touch unlocks, or leaves the step to an officer. */
export function useFingerprintSetup() {
  const [sessionId] = useState(() => useKYCStore.getState().sessionId);
  const [state, setState] = useState<SetupState>('checking');
  const [unavailable, setUnavailable] = useState<Unavailable | null>(null);
  const [failure, setFailure] = useState<SetupFailure | null>(null);
  const [failedTries, setFailedTries] = useState(0);
  const [isEnrolled, setIsEnrolled] = useState(false);
  const [setUpAt, setSetUpAt] = useState<string | null>(null);

  const isOpen = useRef(true);
  const isRunning = useRef(false);
  const attempts = useRef(0);
  const sensorCheckMs = useRef(0);
  const [timer] = useState(() => phaseTimer());

  const endAsUnavailable = (reason: Unavailable) => {
    setUnavailable(reason);
    setState('unavailable');
  };

  async function checkSensor() {
    const startedAt = Date.now();
    if (!biometricModule()) return endAsUnavailable('no_module');
    const answer = await FingerprintSensor.check().catch(() => null);
    if (!isOpen.current) return;
    if (answer) sensorCheckMs.current = Date.now() - startedAt;
    // Ignore any other error: it may be temporary, and if it isn't, the prompt will report it.
    const missing = answer && !answer.available && SENSOR_ERRORS[answer.error ?? ''];
    if (missing) return endAsUnavailable(missing);
    // On some phones, only the prompt says that there is no sensor. After such a try, keep the reason: the member can
    // then go on without another prompt.
    if (attempts.current === 0) setUnavailable(null);
    setState(now => (now === 'checking' || now === 'unavailable' ? 'ready' : now));
  }

  async function readStatus() {
    const [progress, enrolment, key] = await Promise.allSettled([
      sessionId ? fetchProgress(sessionId) : null,
      apiClient.biometricEnrollmentStatus(),
      holdsKey(),
    ]);
    const hasKey = key.status === 'fulfilled' && key.value;
    // Ignore this status if a set-up has begun after the request: it is about the old key.
    if (!isOpen.current || !hasKey || attempts.current > 0) return;
    const count = enrolment.status === 'fulfilled' ? asNumber(asRecord(enrolment.value).enrolledCount) : 0;
    setIsEnrolled((count ?? 0) > 0);
    const steps = (progress.status === 'fulfilled' && progress.value?.completedSteps) || {};
    const step = steps.biometric_attestation;
    if (step?.completed !== true || isOfficerFallback(steps)) return;
    setSetUpAt(textOrNull(step.completedAt));
    setState(now => (now === 'checking' || now === 'ready' ? 'done' : now));
  }

  useEffect(() => {
    isOpen.current = true;
    void checkSensor();
    void readStatus();
    return () => {
      isOpen.current = false;
    };
  }, []);

  // The member may have added a fingerprint in the phone's settings.
  const isWaiting = state === 'checking' || state === 'unavailable';
  useEffect(() => {
    if (!isWaiting) return;
    // The app also becomes `active` when the phone's prompt closes. The member can have been in the settings only if
    // the app was hidden before.
    let hasLeft = false;
    const foreground = AppState.addEventListener('change', now => {
      if (now !== 'active') hasLeft = true;
      else if (hasLeft) void checkSensor();
    });
    return () => foreground.remove();
  }, [isWaiting]);

  const sendRecord = (step: object) => {
    const timings = {sensorCheckMs: sensorCheckMs.current, ...timer.done()};
    sendUpload({kind: 'fingerprint-step', sessionId, data: {...step, attempts: attempts.current, timings}});
  };
  const storeResult = (result: FingerprintResult | null) =>
    updateInSession(sessionId, check => check.setFingerprintResult(result));

  /** Shows the set-up's state. Returns false once the page is closed. */
  const show = (next: SetupState) => {
    if (isOpen.current) setState(next);
    return isOpen.current;
  };

  async function run() {
    const confirmed = await setUpKey(timer, show);
    if (!confirmed || !isOpen.current) return;
    const {attestationId} = confirmed;
    const enrolledAt = nowIso();
    void storeKeyOwner();
    storeResult({
      enrolled: true,
      outcome: 'set_up',
      keyId: KEY_ID,
      sensorType: 'fingerprint',
      enrolledAt,
      attestationId: attestationId ?? '',
    });
    sendRecord({method: 'device_key_signature', outcome: 'set_up', attestationId, keyId: KEY_ID});
    setSetUpAt(enrolledAt);
    setIsEnrolled(true);
    setState('done');
  }

  async function setUp() {
    if (isRunning.current) return;
    isRunning.current = true;
    attempts.current += 1;
    timer.idle();
    setFailure(null);
    setUnavailable(null);
    try {
      await run();
    } catch (error) {
      if (!isOpen.current) return;
      const stopped =
        error instanceof SetupStopped
          ? error.cause
          : {reason: 'sensor', message: messageOf(error, tr('liveness.fp.err.notFinished'))};
      if ('unavailable' in stopped) return endAsUnavailable(stopped.unavailable);
      setFailure(stopped);
      if (stopped.reason !== 'cancelled') setFailedTries(tries => tries + 1);
      setState('failed');
    } finally {
      isRunning.current = false;
    }
  }

  /** Records that an officer will confirm the member instead of her fingerprint. */
  function leaveToOfficer() {
    const reason = unavailable ?? failure?.reason ?? '';
    storeResult({enrolled: false, outcome: 'officer_fallback', reason, at: nowIso()});
    sendRecord({method: 'none', outcome: 'officer_fallback', reason});
  }

  /** Deletes the key on the phone and on the server. Returns what went wrong, or null. */
  async function reset(): Promise<'failed' | 'offline' | null> {
    try {
      await biometricModule()!.deleteKeys();
    } catch {
      return 'failed';
    }
    // This state hides the buttons. Otherwise the member could begin a new set-up, which the reset would then delete on
    // the server.
    show('preparing');
    const isDeletedOnServer = await apiClient.biometricResetFingerprints().then(
      () => true,
      () => false,
    );
    if (!isOpen.current) return null;
    storeResult(null);
    setIsEnrolled(false);
    setSetUpAt(null);
    setFailure(isDeletedOnServer ? null : {reason: 'network', message: tr('liveness.fp.reset.offline')});
    setState('ready');
    return isDeletedOnServer ? null : 'offline';
  }

  const openSettings = async () => biometricModule()!.openFingerprintEnrollment();

  return {
    sessionId,
    openSettings,
    state,
    unavailable,
    failure,
    failedTries,
    isEnrolled,
    setUpAt,
    setUp,
    leaveToOfficer,
    reset,
  };
}
