import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {color, space, Txt} from '../../ui';
import {Spoken} from '../../ui/Spoken';
import '../texts/fingerprint';
import {SETUP_STAGES, type SetupDots} from './setupRules';

function dotColor(index: number, {done, current, attention}: SetupDots) {
  if (index < done) return color.brand;
  if (index === current) return color.white;
  return attention && index === done ? color.signal : color.onInkUnfilled;
}

/** Shows how far the set-up has come. */
export function SetupDotsRow({dots}: {dots: SetupDots}) {
  const {t} = useT();
  const {done, current} = dots;
  const now =
    current === undefined ? '' : t('liveness.fp.dots.now', {stage: t(SETUP_STAGES[current]!.spoken)});
  const spoken = t('liveness.fp.dots.a11y', {done, total: SETUP_STAGES.length}) + now;
  return (
    <Spoken label={spoken} style={styles.row}>
      {SETUP_STAGES.map(({caption}, index) => (
        <View key={caption} style={styles.stage}>
          <View style={[styles.dot, {backgroundColor: dotColor(index, dots)}]} />
          <Txt variant="caption" align="center" color={index < done ? color.white : color.onInk64}>
            {t(caption)}
          </Txt>
        </View>
      ))}
    </Spoken>
  );
}

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignSelf: 'stretch', gap: space.s},
  stage: {flex: 1, alignItems: 'center', gap: 6},
  dot: {width: 12, height: 12, borderRadius: 6},
});
