import type {TextKey} from '../i18n';
import type {IdPhotos, VerificationSession} from '../identity';
import type {IconName} from '../ui';
import './texts';

interface CheckStep {
  /** The server's name for the step. */
  key: 'document_capture' | 'selfie_with_id' | 'liveness';
  screen: 'DocumentCapture' | 'SelfieCapture' | 'Liveness';
  title: TextKey;
  /** The title of the button that opens the step. */
  action: TextKey;
  icon: IconName;
}

/** What a member does on the tablet to have her identity checked, in this order. */
export const CHECK_STEPS = [
  {
    key: 'document_capture',
    screen: 'DocumentCapture',
    title: 'station.step.id',
    action: 'station.check.scanId',
    icon: 'id-card',
  },
  {
    key: 'selfie_with_id',
    screen: 'SelfieCapture',
    title: 'station.step.selfie',
    action: 'station.check.takeSelfie',
    icon: 'camera',
  },
  {
    key: 'liveness',
    screen: 'Liveness',
    title: 'station.step.liveness',
    action: 'station.check.liveness',
    icon: 'face-scan',
  },
] as const satisfies CheckStep[];

/** A verification session with its progress; what couldn't be loaded is missing. */
export type CheckSession = Partial<VerificationSession> & {idPhotos?: IdPhotos | null};

export function stepsDone(session: CheckSession | null): Record<CheckStep['key'], boolean> {
  const steps = session?.completedSteps ?? {};
  const isDone = (key: CheckStep['key']) => steps[key]?.completed === true;
  return {
    document_capture:
      isDone('document_capture') || Boolean(session?.documentFrontUrl) || session?.idPhotos?.usable === true,
    selfie_with_id: isDone('selfie_with_id') || Boolean(session?.selfieUrl),
    liveness:
      isDone('liveness') ||
      Boolean(session?.livenessVideoUrl) ||
      Boolean(steps.liveness?.evidence?.recordingUrl),
  };
}

export function nextStep(session: CheckSession | null) {
  const done = stepsDone(session);
  return CHECK_STEPS.find(({key}) => !done[key]) ?? null;
}

export const canSend = (session: CheckSession | null, busyUploads: number) =>
  nextStep(session) === null && busyUploads === 0;
