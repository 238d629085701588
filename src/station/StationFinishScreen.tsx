import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {ActivityIndicator} from 'react-native';
import {useInFront} from '../core/navigation/useInFront';
import {useStepBack} from '../core/navigation/useStepBack';
import {useT} from '../i18n';
import {
  fetchSession,
  isIdPhotosMissingError,
  sendForReview,
  submissionState,
  uploadQueue,
  type VerificationSession,
  wasSent,
} from '../identity';
import {ActionButton, Button, Callout, color, useAnnounced} from '../ui';
import {backTo} from './backTo';
import {endCheck} from './identityCheck';
import {StationError, StationHead, StationPage} from './StationPage';
import {sentCheckWords} from './sentCheckWords';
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
  const [failure, setFailure] = useState<unknown>(null);
  const isBusy = phase === 'uploading' || phase === 'sending';
  // Announced, because this page has the same heading as the page before: the member's name.
  useAnnounced(phase === 'sent' ? null : t(isBusy ? 'station.finish.takesTime' : 'station.send'));

  const send = async () => {
    if (!sessionId || isBusy) return;
    const show = (next: Phase, problem: unknown = null) => {
      setPhase(next);
      setFailure(problem);
    };
    show('uploading');
    const {ok, timedOut} = await uploadQueue.waitForAll(sessionId, 120_000);
    // An officer who has gone back may retake a photo or stop the check, so nothing is sent.
    if (!inFront()) return show('ready');
    if (!ok) {
      const reason = timedOut ? 'station.finish.stillUploading' : 'station.finish.uploadFailed';
      return show('ready', new Error(t(reason)));
    }
    show('sending');
    try {
      setSentSession(await sendForReview(sessionId).catch(failure => sessionIfSent(sessionId, failure)));
      show('sent');
    } catch (error) {
      show('ready', error);
    }
  };
  const toCheck = () => backTo(navigation, 'StationCheck');
  const scanAgain = () => {
    setFailure(null);
    // With `rescan`, this page comes back afterwards.
    navigation.navigate('DocumentCapture', {rescan: true});
  };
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
      <StationError failure={failure} />
      {isIdPhotosMissingError(failure) && (
        <Button variant="secondary" title={t('station.check.scanId')} onPress={scanAgain} />
      )}
    </StationPage>
  );
}
