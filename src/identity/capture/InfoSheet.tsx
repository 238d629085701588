import {Modal, StyleSheet, Text, View} from 'react-native';
import {useSafeAreaInsets} from 'react-native-safe-area-context';
import {useT} from '../../i18n';
import {
  ActionButton,
  color,
  font,
  IconBadge,
  IconButton,
  type IconName,
  radius,
  space,
  Txt,
  type,
} from '../../ui';
import '../texts/capture';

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
  const {bottom} = useSafeAreaInsets();
  return (
    <Modal transparent visible={visible} animationType="slide" onRequestClose={onClose}>
      <View style={styles.dim}>
        <View style={[styles.sheet, {paddingBottom: space.gutter + bottom}]}>
          <View style={styles.header}>
            <Txt accessibilityRole="header" variant="h1" style={{flex: 1}}>
              {title}
            </Txt>
            <IconButton icon="close" accessibilityLabel={t('common.close')} onPress={onClose} />
          </View>
          {rows.map(({icon, strong, text}, place) => (
            <View key={strong} style={styles.row}>
              <IconBadge size={44} icon={icon} tone={place === 0 ? 'green' : 'fog'} />
              <Text style={[type.body, styles.text]}>
                <Text style={{fontFamily: font.bold, color: color.ink}}>{strong}</Text> {text}
              </Text>
            </View>
          ))}
          <ActionButton variant="line" title={t('kyc.ui.gotIt')} onPress={onClose} />
        </View>
      </View>
    </Modal>
  );
}

const styles = StyleSheet.create({
  dim: {flex: 1, justifyContent: 'flex-end', backgroundColor: 'rgba(16,24,32,0.62)'},
  sheet: {
    gap: space.l,
    paddingHorizontal: space.gutter,
    borderTopLeftRadius: radius.sheet,
    borderTopRightRadius: radius.sheet,
    backgroundColor: color.fog,
  },
  header: {minHeight: 56, flexDirection: 'row', alignItems: 'center'},
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  text: {flex: 1, color: color.ink2},
});
