import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {ActionButton, BottomSheet, color, font, IconBadge, type IconName, space, type} from '../../ui';
import './texts';

export interface InfoRow {
  icon: IconName;
  strong: string;
  text: string;
}

interface InfoSheetProps {
  visible: boolean;
  title: string;
  rows: readonly InfoRow[];
  onClose: () => void;
}

/** The help of a camera screen, over its lower part. */
export function InfoSheet({visible, title, rows, onClose}: InfoSheetProps) {
  const {t} = useT();
  return (
    <BottomSheet
      visible={visible}
      title={title}
      tone="fog"
      onClose={onClose}
      footer={<ActionButton variant="line" title={t('kyc.ui.gotIt')} onPress={onClose} />}
    >
      {rows.map(({icon, strong, text}, place) => (
        <View key={strong} style={styles.row}>
          <IconBadge size={44} icon={icon} tone={place === 0 ? 'green' : 'fog'} />
          <Text style={[type.body, styles.text]}>
            <Text style={{fontFamily: font.bold, color: color.ink}}>{strong}</Text> {text}
          </Text>
        </View>
      ))}
    </BottomSheet>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  text: {flex: 1, color: color.ink2},
});
