import {StackActions, useNavigation} from '@react-navigation/native';
import {StyleSheet, View} from 'react-native';
import type {HelpTexts} from '../../core/camera/InfoSheet';
import {InkNote} from '../../core/camera/InkNote';
import {useParams} from '../../core/navigation/useParams';
import {type TextKey, useT} from '../../i18n';
import {ActionButton, color, LiveChip, ProgressBar, space, Txt} from '../../ui';
import {InkHeading, InkPage} from '../kit/InkPage';
import '../texts/checks';
import '../texts/chip';
import {ChipFacts} from './ChipFacts';
import {ChipIllustration} from './ChipIllustration';
import {type ChipReadResult, NO_DATA, READ_STAGES, type ReadStage} from './QMChipService';
import {ReadRows} from './ReadRows';
import {type ChipPhase, useChipRead} from './useChipRead';

const TITLES: Record<ChipPhase, TextKey> = {
  starting: 'kyc.nfc.title.starting',
  unavailable: 'kyc.nfc.title.unavailable',
  disabled: 'kyc.nfc.title.disabled',
  noDetails: 'kyc.nfc.title.noDetails',
  waiting: 'kyc.nfc.title.waiting',
  reading: 'kyc.nfc.title.reading',
  done: 'kyc.check.chip.title',
  failed: 'kyc.nfc.title.failed',
};
const BODIES: Partial<Record<ChipPhase, TextKey>> = {
  unavailable: 'kyc.nfc.body.unavailable',
  disabled: 'kyc.nfc.body.disabled',
  noDetails: 'kyc.nfc.body.noDetails',
  waiting: 'kyc.nfc.body.waiting',
  reading: 'kyc.nfc.body.reading',
  done: 'kyc.nfc.body.done',
};
const STATUS_LINES: Partial<Record<ChipPhase, TextKey>> = {
  starting: 'kyc.nfc.live.starting',
  disabled: 'kyc.nfc.live.disabled',
  waiting: 'kyc.nfc.live.waiting',
  reading: 'kyc.nfc.live.data',
  done: 'kyc.nfc.live.done',
  failed: 'kyc.nfc.live.stopped',
};
const STATUS_LINES_BY_STAGE: Partial<Record<string, TextKey>> = {
  authenticating: 'kyc.nfc.live.opening',
  reading_dg2: 'kyc.nfc.live.photo',
};

const HELP: HelpTexts = {
  title: 'kyc.nfc.help.title',
  rows: [
    {icon: 'chip', strong: 'kyc.nfc.help.1s', text: 'kyc.nfc.help.1t'},
    {icon: 'phone', strong: 'kyc.nfc.help.2s', text: 'kyc.nfc.help.2t'},
    {icon: 'nfc', strong: 'kyc.nfc.help.3s', text: 'kyc.nfc.help.3t'},
  ],
};

/** Returns the text for a failed read. `QMChipService` gives the reason only as an English sentence. */
function failureText(error = ''): TextKey {
  if (error === NO_DATA) return 'kyc.nfc.fail.noData';
  if (/BAC|MRZ data/i.test(error)) return 'kyc.nfc.fail.bac';
  return /select e-ID|ICAO/i.test(error) ? 'kyc.nfc.fail.notMaisha' : 'kyc.nfc.fail.lost';
}

const STAGES = Object.keys(READ_STAGES) as ReadStage[];
const RUNNING_PHASES: ChipPhase[] = ['waiting', 'reading'];

/**
 * Reads the chip of the member's card. This is optional, no step of the verification, and sends nothing to
 * the server.
 */
export function NFCChipScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {mrzData = {}} = useParams('NFCChip');
  const {phase, stage, result, detail, read, openSettings, stop} = useChipRead(mrzData);
  const leave = () => {
    stop();
    if (navigation.canGoBack()) navigation.goBack();
    else navigation.dispatch(StackActions.popToTop());
  };

  const reached = STAGES.indexOf(stage as ReadStage);
  const isRunning = RUNNING_PHASES.includes(phase);
  const isDone = phase === 'done';
  const progress = isDone ? 1 : reached < 0 ? 0 : READ_STAGES[stage as ReadStage][1];
  const body = phase === 'failed' ? failureText(result?.error) : BODIES[phase];
  const live = (phase === 'reading' && STATUS_LINES_BY_STAGE[stage]) || STATUS_LINES[phase];
  const isTrouble = phase === 'failed' || phase === 'disabled';

  return (
    <InkPage
      title={t('kyc.nfc.screenTitle')}
      onClose={leave}
      help={HELP}
      actions={<Actions phase={phase} onRead={read} onOpenSettings={openSettings} onLeave={leave} />}
    >
      <LiveChip label={t('kyc.nfc.optionalChip')} tone="mint" style={styles.centred} />
      <ChipIllustration success={isDone} failed={phase === 'failed'} />
      <InkHeading title={t(TITLES[phase])} body={body && t(body)} />
      {live && (
        <View accessibilityLiveRegion="polite" style={styles.live}>
          <LiveChip
            size="m"
            label={t(live)}
            tone={isTrouble ? 'hint' : 'mint'}
            passed={isDone}
            dot={isTrouble ? color.signal : undefined}
            style={styles.centred}
          />
        </View>
      )}
      {(isRunning || isDone) && (
        <ProgressBar
          onInk
          value={progress}
          color={color.brand}
          accessibilityLabel={t('kyc.nfc.progressA11y', {pct: Math.round(progress * 100)})}
          style={styles.bar}
        />
      )}
      {/* The rows are also shown if the card was found but its chip didn't open. */}
      {(isRunning || isDone || (phase === 'failed' && reached > 0)) && (
        <ReadRows
          done={isDone ? STAGES.length - 1 : Math.max(0, reached)}
          isBusy={isRunning}
          gaveNoPhoto={isDone && !result?.dg2}
        />
      )}
      {isDone && <ChipFacts {...(result as ChipReadResult)} />}
      {phase === 'failed' && detail !== '' && (
        <Txt variant="small" color={color.onInk64} align="center">
          {t('kyc.nfc.detail', {detail})}
        </Txt>
      )}
      {phase === 'disabled' && detail !== '' && <InkNote>{detail}</InkNote>}
    </InkPage>
  );
}

interface ActionsProps {
  phase: ChipPhase;
  onRead: () => void;
  onOpenSettings: () => void;
  onLeave: () => void;
}

function Actions({phase, onRead, onOpenSettings, onLeave}: ActionsProps) {
  const {t} = useT();
  if (phase === 'done') {
    return <ActionButton variant="green" icon="forward" title={t('common.continue')} onPress={onLeave} />;
  }
  if (phase === 'unavailable' || phase === 'noDetails') {
    return (
      <ActionButton
        variant="lineOnInk"
        icon="forward"
        title={t('kyc.nfc.continueWithout')}
        onPress={onLeave}
      />
    );
  }
  return (
    <>
      {phase === 'disabled' && (
        <ActionButton
          variant="green"
          leadingIcon="nfc"
          title={t('kyc.nfc.openSettings')}
          onPress={onOpenSettings}
        />
      )}
      {phase === 'failed' && (
        <ActionButton variant="green" leadingIcon="retry" title={t('common.retry')} onPress={onRead} />
      )}
      <ActionButton
        variant="lineOnInk"
        title={t('kyc.nfc.skip')}
        accessibilityHint={t('kyc.nfc.skipHint')}
        onPress={onLeave}
      />
    </>
  );
}

const styles = StyleSheet.create({
  live: {maxWidth: '100%'},
  centred: {alignSelf: 'center'},
  bar: {alignSelf: 'stretch', marginVertical: -space.s},
});
