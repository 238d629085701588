import {useIsFocused, useNavigation} from '@react-navigation/native';
import {useEffect, useEffectEvent, useRef} from 'react';
import {StyleSheet, View} from 'react-native';
import {useParams} from '../../core/navigation/useParams';
import {useStepBack} from '../../core/navigation/useStepBack';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useAuthStore} from '../../core/session/session';
import {UpdateBanner} from '../../core/update/UpdateBanner';
import {selectMandatoryUpdate, useUpdateStore} from '../../core/update/useUpdateStore';
import {askWhetherVoted, useElectionTitle, useVoterRecords} from '../../elections';
import {type Translate, useT} from '../../i18n';
import type {CameraHandle} from '../../platform/camera';
import {
  ActionHero,
  Callout,
  Card,
  color,
  IconBadge,
  type IconName,
  Pill,
  Screen,
  space,
  TopBar,
  Txt,
} from '../../ui';
import {useBackToElection} from '../useBackToElection';
import {CHECK_WORDS, CHECKS, type Check, currentCheck, maskedId, tagOf} from './checks';
import {FaceCamera} from './FaceCamera';
import {type Recheck, useRecheck} from './useRecheck';
import '../texts/recheck';

/** Makes sure, before a ballot opens, that it is the verified member who holds the phone. */
export function ReVerificationScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {electionId} = useParams('ReVerification');
  const election = useElectionTitle(electionId);
  const cameraRef = useRef<CameraHandle>(null);
  const recheck = useRecheck(electionId, cameraRef);
  const {states, error, minutes, isCameraOn, cancelFace} = recheck;
  const update = useUpdateStore(selectMandatoryUpdate);
  useStepBack(isCameraOn, cancelFace);
  useLeaveIfVoted(electionId);
  if (isCameraOn) return <FaceCamera cameraRef={cameraRef} recheck={recheck} />;

  const step = {current: CHECKS.indexOf(currentCheck(states)) + 1, total: CHECKS.length};
  return (
    <Screen
      header={
        <TopBar
          variant="stack"
          title={t('liveness.rv.title')}
          subtitle={election ?? t('liveness.rv.beforeBallot')}
          onBack={navigation.goBack}
          step={step}
        />
      }
    >
      {/* On the ballot it would be too late: the update ends the app, and the checks would have to be repeated. */}
      {update && <UpdateBanner update={update} maxNotes={0} />}
      <ActionHero
        chip={t('liveness.rv.beforeBallot')}
        chipDot={false}
        tags={
          minutes > 0 && <Pill tone="white" icon="clock" label={t('liveness.rv.validFor', {min: minutes})} />
        }
        title={t('liveness.rv.threeChecks')}
        line={t('liveness.rv.line')}
        action={nextAction(recheck, t)}
      />
      <View accessibilityLiveRegion="assertive">
        {error !== '' && <Callout tone="signal">{error}</Callout>}
      </View>
      <Card style={styles.rows}>
        {CHECKS.map(check => (
          <CheckRow key={check} check={check} recheck={recheck} />
        ))}
      </Card>
      <Card style={styles.rows}>
        <Note icon="info" tone="green" title={t('liveness.rv.why.title')} body={t('liveness.rv.why.body')} />
        <Note
          icon="alert"
          tone="coral"
          title={t('liveness.rv.noMatch.title')}
          body={t('liveness.rv.noMatch.body')}
        />
      </Card>
    </Screen>
  );
}

/** Leaves the checks if the member's ballot is recorded by now, such as one sent just before she reloaded the app. */
function useLeaveIfVoted(electionId: string) {
  const backToElection = useBackToElection(electionId);
  const isFocused = useIsFocused();
  const hasVoted = useVoterRecords()[electionId]?.participation === 'voted';
  useRefreshOnFocus(() => askWhetherVoted(electionId));
  const leave = useEffectEvent(backToElection);
  useEffect(() => {
    if (hasVoted && isFocused) leave();
  }, [hasVoted, isFocused]);
}

/** Returns the page's one button: retry what failed, or else do the next check. */
function nextAction(recheck: Recheck, t: Translate) {
  const {states, startFace, confirmLock, openId, tryAgain} = recheck;
  const failed = CHECKS.find(check => states[check] === 'failed');
  if (failed) {
    return {label: t('common.retry'), icon: 'retry' as const, onPress: () => tryAgain(failed)};
  }
  if (CHECKS.some(check => states[check] === 'checking')) {
    return {label: t('liveness.rv.checking'), loading: true, onPress: () => {}};
  }
  const actions = {
    face: {
      label: t('liveness.rv.start'),
      icon: 'face-scan',
      accessibilityHint: t('liveness.rv.startHint'),
      onPress: () => void startFace(),
    },
    lock: {label: t('liveness.rv.confirmLock'), icon: 'fingerprint', onPress: confirmLock},
    id: {label: t('liveness.rv.continueId'), icon: 'id-card', onPress: openId},
  } as const;
  return actions[currentCheck(states)];
}

function CheckRow({check, recheck: {states}}: {check: Check; recheck: Recheck}) {
  const {t} = useT();
  const nationalId = useAuthStore(session => session.user?.nationalId);
  const state = states[check];
  const tag = tagOf(check, states);
  const {title, icon} = CHECK_WORDS[check];
  const pendingLines = {
    face: t('liveness.rv.step.face.desc'),
    lock: t('liveness.rv.step.lock.desc'),
    id: t('liveness.rv.idMasked', {id: maskedId(nationalId)}),
  };
  const line =
    state === 'passed'
      ? t('liveness.rv.tag.passed')
      : state === 'skipped'
        ? t('liveness.rv.skipped')
        : state === 'checking'
          ? t('liveness.rv.checking')
          : pendingLines[check];
  const badge = {
    passed: {icon: 'check', tone: 'green'},
    failed: {icon: 'x', tone: 'coral'},
    skipped: {icon: 'info', tone: 'grey'},
    checking: {icon, tone: 'ink'},
    pending: {icon, tone: check === currentCheck(states) ? 'ink' : 'grey'},
  }[state] as {icon: IconName; tone: 'green'};
  return (
    <View accessible accessibilityLabel={`${t(title)}: ${t(tag.spoken)}`} style={styles.row}>
      <IconBadge size={40} {...badge} />
      <View style={styles.words}>
        <View style={styles.head}>
          <Txt variant="strong" style={styles.words}>
            {t(title)}
          </Txt>
          <Pill label={t(tag.label)} tone={tag.tone} />
        </View>
        <Txt variant="bodyS" color={state === 'failed' ? color.signalDeep : color.slate}>
          {line}
        </Txt>
      </View>
    </View>
  );
}

interface NoteProps {
  icon: IconName;
  tone: 'green' | 'coral';
  title: string;
  body: string;
}

const Note = ({icon, tone, title, body}: NoteProps) => (
  <View style={styles.row}>
    <IconBadge size={40} radius={14} icon={icon} tone={tone} />
    <Txt style={styles.words}>
      <Txt variant="strong">{title}</Txt> {body}
    </Txt>
  </View>
);

const styles = StyleSheet.create({
  rows: {gap: space.l},
  row: {flexDirection: 'row', alignItems: 'flex-start', gap: space.m},
  words: {flex: 1, minWidth: 0},
  head: {flexDirection: 'row', alignItems: 'center', gap: space.s},
});
