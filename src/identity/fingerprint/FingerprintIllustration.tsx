import {StyleSheet, View} from 'react-native';
import {Path, Svg} from 'react-native-svg';
import {useT} from '../../i18n';
import {color, Icon, radius} from '../../ui';
import '../texts/fingerprint';

const RIDGES =
  'M12 3.5a8.5 8.5 0 0 0-8.5 8.5 M12 3.5a8.5 8.5 0 0 1 8.5 8.5v1.5 M7 20c-1.3-2.2-2-4.6-2-7a7 7 0 0 1 14 0 M9.5 21c-1-2.4-1.5-5-1.5-8a4 4 0 0 1 8 0c0 2.5-.3 4.8-1 7 M12 13c0 3-.4 5.6-1.2 8 M15.5 21.3c.4-1 .7-2 .9-3';

interface FingerprintIllustrationProps {
  state?: 'idle' | 'busy' | 'done' | 'error';
  size?: number;
}

export function FingerprintIllustration({state = 'idle', size = 150}: FingerprintIllustrationProps) {
  const {t} = useT();
  const width = size * 1.4;
  const isDone = state === 'done';
  const [glow, halo] = state === 'error' ? [color.signal, color.signalHalo] : [color.brand, color.brandHalo];
  const ridges = state === 'error' ? color.signal : isDone ? color.brand : color.mint;
  return (
    <View
      accessible
      accessibilityRole="image"
      accessibilityLabel={t(isDone ? 'kyc.ui.fingerDone' : 'kyc.ui.finger')}
      style={[styles.disc, {width, height: width, backgroundColor: halo}]}
    >
      <View style={[styles.inner, {width: width * 0.36, height: width * 0.36, backgroundColor: glow}]} />
      <Svg aria-hidden width={size} height={size} viewBox="0 0 24 24">
        <Path d={RIDGES} fill="none" stroke={ridges} strokeWidth={0.9} strokeLinecap="round" />
      </Svg>
      {isDone && (
        <View style={[styles.badge, {right: width * 0.16, bottom: width * 0.16}]}>
          <Icon name="check" size={20} strokeWidth={3.2} color={color.ink} />
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  disc: {alignItems: 'center', justifyContent: 'center', borderRadius: radius.full},
  inner: {position: 'absolute', borderRadius: radius.full, opacity: 0.12},
  badge: {
    position: 'absolute',
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 3,
    borderRadius: radius.full,
    borderColor: color.cameraInk,
    backgroundColor: color.brand,
  },
});
