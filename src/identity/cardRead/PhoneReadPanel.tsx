import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, DetailRow, Eyebrow, Icon, radius, space, Txt} from '../../ui';
import '../texts/cardRead';
import {displayDate} from './cardWords';
import type {MrzRead} from './readMrz';

interface PhoneReadPanelProps {
  read: MrzRead;
  /** How long the reading took, when that is known. */
  ms?: number | null;
  /** Shown after the sentence that says where the card was read. */
  note?: string;
  style?: StyleProp<ViewStyle>;
}

/** Shows what the phone has read from the member's card; for the dark camera screens. */
export function PhoneReadPanel({read, ms, note = '', style}: PhoneReadPanelProps) {
  const {t} = useT();
  const readAt = ms == null ? t('kyc.panel.readHere') : t('kyc.panel.readIn', {s: (ms / 1000).toFixed(1)});
  return (
    <Card tone="inkSoft" style={style}>
      <View style={styles.header}>
        <View style={styles.badge}>
          <Icon name="check" size={13} color={color.ink} strokeWidth={3.4} />
        </View>
        <Eyebrow onInk accessibilityRole="header" style={styles.title}>
          {t('kyc.panel.title')}
        </Eyebrow>
      </View>
      {read.full_name ? (
        <Txt variant="lead" color={color.white} style={styles.name}>
          {read.full_name}
        </Txt>
      ) : null}
      <DetailRow onInk divider mono label={t('kyc.field.idNumber')} value={read.id_number || '—'} />
      <DetailRow onInk divider label={t('kyc.field.dob')} value={displayDate(read.date_of_birth) || '—'} />
      <DetailRow onInk label={t('kyc.panel.expires')} value={displayDate(read.date_of_expiry) || '—'} />
      <Txt variant="caption" color={color.onInk64} style={styles.note}>
        {readAt + note}
      </Txt>
    </Card>
  );
}

const styles = StyleSheet.create({
  header: {flexDirection: 'row', alignItems: 'center', gap: space.s},
  badge: {
    width: 22,
    height: 22,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.brand,
  },
  title: {flex: 1},
  name: {marginTop: space.s},
  note: {marginTop: space.xs},
});
