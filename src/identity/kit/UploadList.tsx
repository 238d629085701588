import {ActivityIndicator, Pressable, StyleSheet, Text, View} from 'react-native';
import {StayOpenWhile} from '../../core/queue/StayOpenNote';
import {useDateNow} from '../../core/useClock';
import {useT} from '../../i18n';
import {isStoredOnPhone} from '../../platform/Files';
import {Button, Card, color, Icon, type IconName, space, Txt, type} from '../../ui';
import type {IdentityStepKey} from '../identitySteps';
import {useKYCStore} from '../kycStore';
import '../texts/uploads';
import {type ShownStatus, shownStatusOf, uploadStatusText} from '../uploads/shownStatus';
import {stepOfUpload} from '../uploads/summariseUploads';
import type {UploadJob} from '../uploads/uploadQueue';
import {eyebrow12, MIN_TOUCH_SIZE} from './styles';

interface UploadListProps {
  jobs: UploadJob[];
  title?: string;
  onRetry?: () => void;
  /** Called to repeat the step whose upload failed. */
  onRedo?: (step: IdentityStepKey) => void;
  hideSent?: boolean;
}

/** Lists the uploads, each with its status; with `hideSent`, only those that haven't arrived. */
export function UploadList({jobs, title, onRetry, onRedo, hideSent = false}: UploadListProps) {
  const {t} = useT();
  const now = useDateNow(jobs.some(({status, attempts}) => status === 'queued' && attempts > 0));
  const waitsInMemory = useKYCStore(({unsent}) =>
    Object.values(unsent).some(({file}) => file && !isStoredOnPhone(file)),
  );
  const shown = hideSent ? jobs.filter(({status}) => status !== 'done') : jobs;
  if (shown.length === 0) return null;
  const sent = jobs.filter(({status}) => status === 'done').length;
  // A retry doesn't help if the server has refused an upload or the phone has lost its file: the step must be
  // repeated.
  const toRetry = jobs.filter(({status, refused}) => status === 'failed' && !refused).length;
  return (
    <>
      <StayOpenWhile hasUnstoredWork={waitsInMemory} />
      <Card padding={0}>
        <View style={styles.heading}>
          <Text accessibilityRole="header" style={styles.title}>
            {title ?? t('kyc.up.listTitle')}
          </Text>
          <Txt variant="caption" color={color.ink3}>
            {t('kyc.up.countSent', {sent, total: jobs.length})}
          </Txt>
        </View>
        {shown.map((job, index) => (
          <UploadRow key={job.id} job={job} now={now} onRedo={onRedo} last={index === shown.length - 1} />
        ))}
        {toRetry > 0 && onRetry && (
          <Button
            variant="secondary"
            size="m"
            leadingIcon="retry"
            title={toRetry === 1 ? t('kyc.up.retryOne') : t('kyc.up.retryMany', {count: toRetry})}
            onPress={onRetry}
            style={styles.retry}
          />
        )}
      </Card>
    </>
  );
}

interface UploadRowProps extends Pick<UploadListProps, 'onRedo'> {
  job: UploadJob;
  now: number;
  last: boolean;
}

function UploadRow({job, now, onRedo, last}: UploadRowProps) {
  const {t} = useT();
  const line = uploadStatusText(job, now);
  const status = shownStatusOf(job, now);
  const step = status === 'failed' ? stepOfUpload(job) : undefined;
  return (
    <View style={[styles.row, !last && styles.divided]}>
      <View
        accessible
        accessibilityLabel={`${job.label}: ${line}`}
        accessibilityLiveRegion={status === 'failed' ? 'polite' : 'none'}
        style={styles.upload}
      >
        <StateDisc status={status} />
        <View style={styles.words}>
          <Txt variant="strongS">{job.label}</Txt>
          <Txt variant="small" color={status === 'failed' ? color.signalDeep : color.slate}>
            {line}
          </Txt>
        </View>
      </View>
      {step && onRedo && (
        <Pressable
          accessibilityRole="button"
          accessibilityLabel={t('kyc.redoWhat', {what: job.label})}
          onPress={() => onRedo(step)}
          style={styles.redo}
        >
          <Text style={styles.redoText}>{t('kyc.up.redo')}</Text>
        </Pressable>
      )}
    </View>
  );
}

const DISCS: Record<ShownStatus, {background: string; icon?: IconName; iconColor: string}> = {
  sent: {background: color.brand, icon: 'check', iconColor: color.ink},
  sending: {background: color.mintSoft, iconColor: color.brandDeep},
  retrying: {background: color.signalSoft, icon: 'retry', iconColor: color.signalDeep},
  failed: {background: color.signal, icon: 'alert', iconColor: color.ink},
  waiting: {background: color.fog, icon: 'clock', iconColor: color.ink3},
};

function StateDisc({status}: {status: ShownStatus}) {
  const {background, icon, iconColor} = DISCS[status];
  return (
    <View style={[styles.disc, {backgroundColor: background}, status === 'waiting' && styles.ringed]}>
      {icon ? (
        <Icon name={icon} size={14} strokeWidth={status === 'sent' ? 3.2 : 2.2} color={iconColor} />
      ) : (
        <ActivityIndicator size={14} color={iconColor} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: 44,
    paddingHorizontal: space.l,
  },
  title: {...eyebrow12, flex: 1, color: color.ink3},
  row: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    paddingHorizontal: space.l,
  },
  divided: {borderBottomWidth: 1, borderBottomColor: color.divider},
  upload: {flex: 1, flexDirection: 'row', alignItems: 'center', gap: space.m, paddingVertical: space.s},
  words: {flex: 1, minWidth: 0},
  disc: {width: 28, height: 28, borderRadius: 14, alignItems: 'center', justifyContent: 'center'},
  ringed: {borderWidth: 1, borderColor: color.cardLine},
  redo: {minWidth: MIN_TOUCH_SIZE, minHeight: MIN_TOUCH_SIZE, alignItems: 'center', justifyContent: 'center'},
  redoText: {...type.link, color: color.ink, textDecorationLine: 'underline'},
  retry: {margin: space.m},
});
