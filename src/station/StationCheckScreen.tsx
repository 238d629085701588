import {useNavigation} from '@react-navigation/native';
import {useEffect} from 'react';
import {Alert, RefreshControl, StyleSheet, View} from 'react-native';
import {useStepBack} from '../core/navigation/useStepBack';
import {useHasWaited} from '../core/requests/useHasWaited';
import {useRefresh} from '../core/requests/useRefresh';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRemote} from '../core/requests/useRemote';
import {useT} from '../i18n';
import {
  blocksReview,
  fetchProgress,
  fetchSession,
  stepOfUpload,
  summariseUploads,
  uploadQueue,
  uploadsOf,
  useUploadJobs,
} from '../identity';
import {ActionButton, Card, IconBadge, ListRow, Pill, space, Txt, useIsNarrow} from '../ui';
import {backTo} from './backTo';
import {CHECK_STEPS, type CheckSession, canSend, nextStep, stepsDone} from './checkSteps';
import {endCheck} from './identityCheck';
import {StationPage} from './StationPage';
import {useStationStore} from './stationStore';
import './texts';

/** Loads a member's check. Its progress is enough: the page works even if the session itself can't be loaded. */
async function loadCheck(sessionId: string | null): Promise<CheckSession | null> {
  if (!sessionId) return null;
  const [progress, session] = await Promise.all([
    fetchProgress(sessionId),
    fetchSession(sessionId).catch(() => null),
  ]);
  return {
    ...session,
    completedSteps: {...session?.completedSteps, ...progress.completedSteps},
    idPhotos: progress.idPhotos,
  };
}

/** The three steps of a member's identity check, done on the officer's tablet. */
export function StationCheckScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {member, sessionId} = useStationStore();
  const {data: check, error, refresh, reload} = useRemote(() => loadCheck(sessionId));
  const {refreshing, refresh: pullToRefresh} = useRefresh(reload);
  const hasWaited = useHasWaited(true);
  const uploads = summariseUploads(uploadsOf(useUploadJobs(), sessionId));
  const isNarrow = useIsNarrow();
  const toHome = () => backTo(navigation, 'StationHome');
  const stop = () =>
    Alert.alert(t('station.check.stopQ'), t('station.check.stopBody'), [
      {text: t('station.check.keepGoing'), style: 'cancel'},
      {
        text: t('station.check.stop'),
        style: 'destructive',
        onPress: () => {
          endCheck();
          toHome();
        },
      },
    ]);
  useStepBack(true, member ? stop : toHome);
  useRefreshOnFocus(reload);
  const sentCount = uploads.sent.length;
  useEffect(() => {
    if (sentCount) void refresh();
  }, [sentCount, refresh]);

  if (!member || !sessionId) {
    return (
      <StationPage title={t('station.check.title')} onBack={toHome}>
        <Txt>{t('station.check.none')}</Txt>
      </StationPage>
    );
  }
  const done = stepsDone(check);
  const next = nextStep(check);
  const uploadCount = uploads.busy.length;
  // The server would refuse this photo or recording again, so its step must be repeated.
  const refused = uploads.failed.find(job => job.refused && blocksReview(job));
  const handleFailed = () => {
    if (!refused) return uploadQueue.retryFailed();
    uploadQueue.retryFailed(job => !job.refused);
    const step = stepOfUpload(refused);
    // With `rescan` and `redo`, this page comes back afterwards.
    if (step === 'document_capture') navigation.navigate('DocumentCapture', {rescan: true});
    else if (step === 'liveness') navigation.navigate('Liveness', {redo: true});
    else navigation.navigate('SelfieCapture');
  };

  return (
    <StationPage
      title={member.fullName}
      subtitle={member.memberNumber}
      onBack={stop}
      backLabel={t('station.check.stop')}
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={pullToRefresh} />}
      footer={
        next ? (
          <ActionButton
            variant="green"
            title={t(next.action)}
            // A resumed check may have some steps done, so the button waits for the check, but not long.
            loading={!check && !error && !hasWaited}
            onPress={() => navigation.navigate(next.screen)}
          />
        ) : (
          <ActionButton
            variant="green"
            icon="send"
            title={uploadCount ? t('station.check.sendingN', {n: uploadCount}) : t('station.send')}
            disabled={!canSend(check, uploadCount)}
            // At a station, this route shows `StationFinishScreen`.
            onPress={() => navigation.navigate('FingerprintCapture')}
          />
        )
      }
    >
      <Card style={styles.progress}>
        <IconBadge icon="shield-check" tone="green" />
        <View style={styles.words}>
          {(check || !error) && (
            <Txt variant="strong">
              {check
                ? t('station.check.doneOf', {n: Object.values(done).filter(Boolean).length})
                : t('common.loading')}
            </Txt>
          )}
          <Txt>{t(error ? 'station.check.progressFailed' : 'station.check.hand')}</Txt>
        </View>
      </Card>
      {CHECK_STEPS.map(({key, screen, title, icon}) => {
        const state = !check ? 'unknown' : done[key] ? 'done' : key === next?.key ? 'next' : 'later';
        const {label, tone, pill} = {
          unknown: {label: '', tone: 'grey'},
          done: {label: t('station.check.done'), tone: 'green', pill: 'ok'},
          next: {label: t('station.check.next'), tone: 'amber', pill: 'signal'},
          later: {label: t('common.later'), tone: 'grey'},
        }[state] as {label: string; tone: 'green'; pill?: 'ok'};
        return (
          <ListRow
            key={key}
            size="large"
            icon={icon}
            tone={tone}
            title={t(title)}
            subtitle={label}
            // On a phone the pill would break the title, and the subtitle says the same.
            trailing={pill && !isNarrow && <Pill label={label} tone={pill} />}
            onPress={() => navigation.navigate(screen)}
          />
        );
      })}
      {uploads.failed.length > 0 && (
        <ListRow
          size="large"
          icon="retry"
          tone="coral"
          title={t('station.check.uploadFailed')}
          subtitle={refused?.error ?? t('station.check.tapResend')}
          onPress={handleFailed}
        />
      )}
    </StationPage>
  );
}

const styles = StyleSheet.create({
  progress: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  words: {flex: 1, minWidth: 0},
});
