import {StyleSheet, Text, View} from 'react-native';
import {useT} from '../../../i18n';
import {color, radius, type} from '../../../ui';
import '../../texts/idScan';

/** Says in a corner of a preview that the picture is live. */
export function LiveTag() {
  const {t} = useT();
  return (
    <View pointerEvents="none" style={styles.tag}>
      <View style={styles.dot} />
      <Text style={[type.chip, {color: color.onInk86}]}>{t('auth.reg.live')}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  tag: {position: 'absolute', left: 14, bottom: 12, flexDirection: 'row', alignItems: 'center', gap: 6},
  dot: {width: 8, height: 8, borderRadius: radius.full, backgroundColor: color.signal},
});
