import {Pressable, type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {type Translate, useT} from '../../i18n';
import {color, font, Icon, LiveStatus, size, space, Txt} from '../../ui';
import {inSentence} from '../kit/stepLabels';
import '../texts/uploads';
import {summariseUploads, type UploadSummary, uploadsOf} from './summariseUploads';
import {uploadQueue} from './uploadQueue';
import {useUploadJobs} from './useUploads';

function lineText(t: Translate, {jobs, busy, sent, failed}: UploadSummary) {
  if (failed.length) {
    const labels = failed.map(({label}) => inSentence(label));
    const last = labels.pop()!;
    const what = labels.length ? t('kyc.line.and', {list: labels.join(', '), last}) : last;
    return t('kyc.line.notSent', {what});
  }
  const total = jobs.length;
  if (busy.length) return t('kyc.line.sending', {sent: sent.length, total});
  return total === 1 ? t('kyc.up.sent') : t('kyc.line.allSent', {total});
}

interface UploadLineProps {
  sessionId: string | null;
  onInk?: boolean;
  style?: StyleProp<ViewStyle>;
}

/** One line on how far the uploads of a verification session have come; a tap tries failed ones again. */
export function UploadLine({sessionId, onInk = true, style}: UploadLineProps) {
  const {t} = useT();
  const summary = summariseUploads(uploadsOf(useUploadJobs(), sessionId));
  if (summary.jobs.length === 0) return null;
  const text = lineText(t, summary);
  if (!summary.failed.length) {
    return (
      <View accessibilityLiveRegion="polite" style={style}>
        <LiveStatus label={text} onInk={onInk} dot={summary.busy.length ? color.mint : color.brand} />
      </View>
    );
  }
  const ink = onInk ? color.white : color.ink;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={text}
      onPress={() => uploadQueue.retryFailed()}
      style={({pressed}) => [styles.failed, onInk && styles.onInk, pressed && styles.pressed, style]}
    >
      <Icon name="alert" size={16} color={color.signal} />
      <Txt variant="bodyS" color={ink} style={styles.text}>
        {text}
      </Txt>
      <Icon name="retry" size={16} color={ink} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  failed: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    minHeight: size.touch,
    paddingVertical: space.s,
    paddingHorizontal: space.m,
    borderLeftWidth: 4,
    borderLeftColor: color.signal,
    backgroundColor: color.signalSoft,
  },
  onInk: {backgroundColor: color.onInkFill},
  pressed: {opacity: 0.8},
  text: {flex: 1, fontFamily: font.semibold},
});
