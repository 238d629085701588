import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {color, radius, Skeleton, space} from '../../ui';
import '../texts/chat';

/** Shown instead of a list of conversations or tickets while it loads. */
export function ListSkeleton() {
  const {t} = useT();
  return (
    <View
      accessible
      accessibilityRole="progressbar"
      accessibilityLabel={t('chat.loading')}
      style={styles.list}
    >
      {[1, 2, 3].map(row => (
        <View key={row} style={styles.row}>
          <Skeleton width={52} height={52} radius={26} />
          <View style={styles.lines}>
            <Skeleton width="60%" height={17} />
            <Skeleton width="90%" height={13} />
          </View>
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  list: {gap: space.s},
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.card,
    backgroundColor: color.white,
  },
  lines: {flex: 1, gap: space.s},
});
