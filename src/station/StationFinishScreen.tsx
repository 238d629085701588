import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {ActivityIndicator} from 'react-native';
import {useInFront} from '../core/navigation/useInFront';
import {useStepBack} from '../core/navigation/useStepBack';
import {useT} from '../i18n';
import {
  fetchSession,
  sendForReview,
  submissionState,
  uploadQueue,
  type VerificationSession,
  wasSent,
} from '../identity';
import {ActionButton, Callout, color, useAnnounced} from '../ui';
import {backTo} from './backTo';
import {endCheck} from './identityCheck';
import {StationError, StationHead, StationPage} from './StationPage';
import {sentCheckWords} from './sentCheckWords';
import {stationErrorText} from './stationRules';
import {useStationStore} from './stationStore';
import './texts';

type Phase = 'ready' | 'uploading' | 'sending' | 'sent';

/**
 * Returns the session if the check was sent although the request failed. Sending takes minutes, so perhaps only the
 * response was lost. Otherwise throws the failure.
 */
async function sessionIfSent(sessionId: string, failure: unknown) {
  const session = await fetchSession(sessionId).catch(() => null);
  if (!wasSent(submissionState(session))) throw failure;
  return session;
}

/** Lets the officer send a member's check for review, and take the tablet back. */
export function StationFinishScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const {member, sessionId} = useStationStore();
  const [phase, setPhase] = useState<Phase>('ready');
  const [sentSession, setSentSession] = useState<VerificationSession | null>(null);
  const [error, setError] = useState('');
  const isBusy = phase === 'uploading' || phase === 'sending';
  // Announced, because this page has the same heading as the page before: the member's name.
  useAnnounced(phase === 'sent' ? null : t(isBusy ? 'station.finish.takesTime' : 'station.send'));

  const send = async () => {
    if (!sessionId || isBusy) return;
    const show = (next: Phase, problem = '') => {
      setPhase(next);
      setError(problem);
    };
    show('uploading');
    const {ok, timedOut} = await uploadQueue.waitForAll(sessionId, 120_000);
    // An officer who has gone back may retake a photo or stop the check, so nothing is sent.
    if (!inFront()) return show('ready');
    if (!ok) {
      return show('ready', t(timedOut ? 'station.finish.stillUploading' : 'station.finish.uploadFailed'));
    }
    show('sending');
    try {
      setSentSession(await sendForReview(sessionId).catch(failure => sessionIfSent(sessionId, failure)));
      show('sent');
    } catch (failure) {
      show('ready', stationErrorText(failure));
    }
  };
  const toCheck = () => backTo(navigation, 'StationCheck');
  const nextMember = () => {
    endCheck();
    backTo(navigation, 'StationHome');
  };
  useStepBack(true, () => (phase === 'sent' ? nextMember() : toCheck()));

  const title = member?.fullName || t('common.send');
  if (phase === 'sent') {
    return (
      <StationPage
        page="sent"
        title={title}
        footer={<ActionButton variant="green" title={t('station.finish.nextMember')} onPress={nextMember} />}
      >
        <StationHead icon="check" {...sentCheckWords(sentSession)} />
        <Callout>{t('station.finish.takeBack')}</Callout>
      </StationPage>
    );
  }
  const button = {
    uploading: 'station.finish.uploading',
    sending: 'station.finish.checking',
    ready: 'station.send',
  } as const;
  return (
    <StationPage
      title={title}
      onBack={toCheck}
      footer={
        <ActionButton
          variant="green"
          title={t(button[phase])}
          disabled={isBusy || !sessionId}
          onPress={() => void send()}
        />
      }
    >
      <StationHead
        icon="send"
        title={t('station.send')}
        line={t(isBusy ? 'station.finish.takesTime' : 'station.finish.allDone')}
      >
        {isBusy && <ActivityIndicator size="large" color={color.brandDeep} />}
      </StationHead>
      <StationError text={error} />
    </StationPage>
  );
}
