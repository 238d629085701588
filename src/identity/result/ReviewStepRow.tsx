import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {color, font, Icon, space, Txt, type} from '../../ui';
import {Spoken} from '../../ui/Spoken';
import type {IdentityStepKey} from '../identitySteps';
import {ReviewChip} from '../kit/ReviewChip';
import {stepTitle} from '../kit/stepLabels';
import type {MissingItem} from '../review/missingEvidence';
import '../texts/checks';
import '../texts/home';
import '../texts/result';
import '../texts/uploads';
import type {StepRow} from '../verification/summariseSteps';
import {DoneDisc} from './DoneDisc';
import {RowLink} from './RowLink';

interface ReviewStepRowProps {
  row: StepRow;
  missing: MissingItem | undefined;
  /** Why the server refused the liveness recording, in sentences; undefined if it didn't. */
  livenessRedoReasons: string[] | undefined;
  onRedo: (step: IdentityStepKey) => void;
  divided: boolean;
}

/** Returns what the member has to do for this step, as a text and a link; null if nothing. */
function useRequiredAction({row, missing, livenessRedoReasons, onRedo}: ReviewStepRowProps) {
  const {t} = useT();
  const {key} = row.step;
  const step = stepTitle(t, row.step);
  const onPress = () => onRedo(key);
  const isInUploadList = row.state === 'sending' || row.state === 'notSent';
  if ((missing || row.needsRescan) && !isInUploadList) {
    if (key === 'document_capture') {
      const link = {label: t('kyc.res.scan'), accessibilityLabel: t('kyc.scanAgain'), onPress};
      return {line: t('kyc.res.scanCardAgain'), link};
    }
    const link = {label: t('kyc.res.doIt'), accessibilityLabel: t('kyc.res.doItA11y', {step}), onPress};
    return {line: t('kyc.res.notWithQM', {what: missing?.what ?? t('kyc.res.it')}), link};
  }
  if (key !== 'liveness' || !row.done || !livenessRedoReasons) return null;
  const why = livenessRedoReasons.join(' ');
  const link = {
    label: t('kyc.up.redo'),
    accessibilityLabel: t('kyc.res.redoLiveA11y', {why}),
    onPress,
  };
  return {line: why, link};
}

/** Shows one step, and whether the server has it. */
export function ReviewStepRow(props: ReviewStepRowProps) {
  const {row, divided} = props;
  const {t} = useT();
  const action = useRequiredAction(props);
  const title = stepTitle(t, row.step);
  const isSettled = row.done && !action;
  return (
    <Spoken
      label={action ? undefined : `${title}: ${t(rowWords(row))}`}
      style={[styles.row, divided && styles.divided]}
    >
      <Text style={[styles.number, {color: isSettled ? color.brandDeep : color.ink3}]}>
        {String(row.step.number).padStart(2, '0')}
      </Text>
      <View style={styles.words}>
        <Txt numberOfLines={1} variant={row.done ? 'strongS' : 'bodyS'}>
          {title}
        </Txt>
        {action && (
          <Txt variant="small" color={color.signalDeep}>
            {action.line}
          </Txt>
        )}
      </View>
      {action ? <RowLink {...action.link} /> : <StepChip row={row} />}
    </Spoken>
  );
}

function rowWords({officerFallback, done, state, step}: StepRow) {
  if (officerFallback) return 'kyc.res.row.officer';
  if (done) return 'kyc.res.row.has';
  if (state === 'sending') return 'kyc.res.row.sending';
  if (state === 'notSent') return 'kyc.res.row.notSent';
  return step.key === 'biometric_attestation' ? 'kyc.res.row.optional' : 'kyc.res.row.notDone';
}

function StepChip({row: {officerFallback, done, state, step}}: {row: StepRow}) {
  const {t} = useT();
  if (officerFallback) {
    return (
      <ReviewChip
        label={t('kyc.res.chip.officer')}
        tone="outline"
        style={styles.chip}
        accessibilityLabel={t('kyc.res.row.officer')}
      />
    );
  }
  if (done) return <DoneDisc />;
  if (state === 'sending')
    return <ReviewChip label={t('kyc.res.chip.sending')} tone="soft" style={styles.chip} dot={color.brand} />;
  if (state === 'notSent')
    return <ReviewChip label={t('kyc.res.chip.notSent')} tone="danger" style={styles.chip} />;
  return step.key === 'biometric_attestation' ? (
    <ReviewChip label={t('kyc.res.chip.optional')} tone="soft" style={styles.chip} />
  ) : (
    <ReviewChip label={t('kyc.res.chip.missing')} tone="dashed" style={styles.chip} />
  );
}

/** Shows whether the server has the face from the liveness check, for the quick check before a ballot. */
export function FaceForVotingDay({state}: {state: 'done' | 'pending'}) {
  const {t} = useT();
  const isKept = state === 'done';
  const spoken = t('kyc.res.faceDayA11y', {state: t(isKept ? 'kyc.res.row.has' : 'kyc.state.waiting')});
  return (
    <Spoken label={spoken} style={[styles.row, styles.divided]}>
      <View style={styles.icon}>
        <Icon name="face-scan" size={20} color={color.ink3} />
      </View>
      <Txt variant="bodyS" numberOfLines={3} style={styles.words}>
        {t('kyc.check.faceDay.title')}
        <Text style={styles.muted}>{t('kyc.res.faceDayFrom')}</Text>
      </Txt>
      {isKept ? <DoneDisc /> : <ReviewChip label={t('kyc.chip.waiting')} tone="soft" style={styles.chip} />}
    </Spoken>
  );
}

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.s,
    paddingHorizontal: space.l,
  },
  divided: {borderTopWidth: 1, borderTopColor: color.divider},
  number: {...type.code, fontFamily: font.monoSemibold, width: 24},
  icon: {width: 24, alignItems: 'center'},
  words: {flex: 1, minWidth: 0},
  muted: {color: color.ink3},
  chip: {alignSelf: 'center'},
});
