import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {color, Icon, type IconName, space, Txt} from '../../ui';
import '../texts/checks';

/** Says that an officer decides in the end. */
export function OfficerLine() {
  const {t} = useT();
  return <IconNote icon="officer" text={t('kyc.officerLine')} />;
}

/** A remark under a section, with its icon. */
export function IconNote({icon, text}: {icon: IconName; text: string}) {
  return (
    <View style={styles.row}>
      <Icon name={icon} size={20} color={color.slate} />
      <Txt variant="bodyS" color={color.slate} style={styles.text}>
        {text}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: 10, paddingHorizontal: space.xs},
  text: {flex: 1},
});
