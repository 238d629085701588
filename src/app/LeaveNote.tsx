import {StyleSheet, View} from 'react-native';
import {useT} from '../i18n';
import {color, radius, space, Txt, useAnnounced} from '../ui';
import './texts';

/** Says, for a moment, that the next press on the back button leaves the app. */
export function LeaveNote() {
  const {t} = useT();
  useAnnounced(t('app.leave'));
  return (
    <View pointerEvents="none" style={styles.note}>
      <Txt variant="bodyS" color={color.white}>
        {t('app.leave')}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  note: {
    position: 'absolute',
    bottom: 96,
    alignSelf: 'center',
    paddingHorizontal: space.l,
    paddingVertical: space.m,
    borderRadius: radius.pill,
    backgroundColor: color.ink,
  },
});
