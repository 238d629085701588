import {useLayoutEffect, useRef} from 'react';
import {Pressable, StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {guardFromDoubleTap, SHORT_GUARD_MS} from '../../../platform/doubleTapGuard';
import {elementOf} from '../../../platform/elementOf';
import {color} from '../../../ui';
import '../texts/frame';

interface ShutterProps {
  onPress: () => void;
  busy?: boolean;
  recording?: boolean;
  label?: string;
}

export function Shutter({onPress, busy = false, recording = false, label}: ShutterProps) {
  const {t} = useT();
  const ring = useRef<View>(null);
  // A second tap would end the recording that the first one has begun.
  useLayoutEffect(() => guardFromDoubleTap(elementOf(ring.current), SHORT_GUARD_MS), [recording]);
  return (
    <Pressable
      ref={ring}
      accessibilityRole="button"
      accessibilityLabel={label ?? t('agent.ui.takePhoto')}
      disabled={busy}
      onPress={onPress}
      style={({pressed}) => [styles.ring, pressed && {opacity: 0.8}, busy && {opacity: 0.5}]}
    >
      <View style={recording ? styles.square : styles.disc} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  ring: {
    alignSelf: 'center',
    width: 84,
    height: 84,
    borderRadius: 42,
    borderWidth: 5,
    borderColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  disc: {width: 64, height: 64, borderRadius: 32, backgroundColor: color.white},
  square: {width: 32, height: 32, borderRadius: 8, backgroundColor: color.rec},
});
