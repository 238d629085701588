import {StyleSheet, Text, View} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {ActionButton, BottomSheet, color, font, IconBadge, type IconName, space, type} from '../../ui';
import './texts';

/** The texts of a help sheet, by their keys. */
export interface HelpTexts {
  title: TextKey;
  rows: readonly {icon: IconName; strong: TextKey; text: TextKey}[];
}

interface InfoSheetProps extends HelpTexts {
  visible: boolean;
  onClose: () => void;
}

/** Shows the help of a camera screen, as a sheet over its lower part. */
export function InfoSheet({visible, title, rows, onClose}: InfoSheetProps) {
  const {t} = useT();
  return (
    <BottomSheet
      visible={visible}
      title={t(title)}
      tone="fog"
      onClose={onClose}
      footer={<ActionButton variant="line" title={t('kyc.ui.gotIt')} onPress={onClose} />}
    >
      {rows.map(({icon, strong, text}, place) => (
        <View key={strong} style={styles.row}>
          <IconBadge size={44} icon={icon} tone={place === 0 ? 'green' : 'fog'} />
          <Text style={[type.body, styles.text]}>
            <Text style={{fontFamily: font.bold, color: color.ink}}>{t(strong)}</Text> {t(text)}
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
