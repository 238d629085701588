import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {color, font, radius, Txt, type} from '../../ui';
import {Spoken} from '../../ui/Spoken';
import '../texts/checks';

const STAGES = ['kyc.track.captured', 'kyc.track.review', 'kyc.track.verified'] as const;

/** Shows how far a verification has come; for the green card of a screen. */
export function StatusTrack({index}: {index: 0 | 1 | 2}) {
  const {t} = useT();
  const spoken = t('kyc.track.a11y', {stage: t(STAGES[index]).toLowerCase()});
  return (
    <Spoken label={spoken} style={styles.track}>
      {STAGES.map((stage, position) => (
        <View key={stage} style={styles.stage}>
          <View style={[styles.bar, {opacity: position === index ? 1 : position < index ? 0.45 : 0.15}]} />
          <Txt
            numberOfLines={1}
            adjustsFontSizeToFit
            minimumFontScale={0.8}
            style={[styles.label, position <= index && styles.reached]}
          >
            {t(stage)}
          </Txt>
        </View>
      ))}
    </Spoken>
  );
}

const styles = StyleSheet.create({
  track: {flexDirection: 'row', gap: 6},
  // On an enlarged page, `minWidth` makes `enlarged.css` wrap stages without room to the next line.
  stage: {flex: 1, minWidth: 0, gap: 6},
  bar: {height: 6, borderRadius: radius.full, backgroundColor: color.ink},
  label: {...type.caption, color: color.onBrandMuted},
  reached: {fontFamily: font.bold, color: color.ink},
});
