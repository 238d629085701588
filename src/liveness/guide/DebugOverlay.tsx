import {StyleSheet, Text, View} from 'react-native';
import {color, font} from '../../ui';
import {type LiveStore, useLive} from '../liveStore';
import type {LiveFrame} from '../onPhone/PhoneCheck';

const rounded = (value: number | null | undefined, digits: number) => value?.toFixed(digits) ?? '–';

/** Shows what this phone measures, to find out why nobody passes the check on it. */
export function DebugOverlay({store}: {store: LiveStore<LiveFrame>}) {
  const {view, fps, snapMs, detectMs} = useLive(store);
  const {yaw, pitch, roll, userYaw, relPitch, leftEye, rightEye, trackingId, faces} = view?.debug ?? {};
  const lines = [
    `${fps.toFixed(1)} fps · snap ${Math.round(snapMs)} · detect ${Math.round(detectMs)} ms`,
    `yaw ${rounded(yaw, 1)} (you ${rounded(userYaw, 1)}) · pitch ${rounded(pitch, 1)} (rel ${rounded(relPitch, 1)})`,
    `eyes ${rounded(leftEye, 2)}/${rounded(rightEye, 2)} · roll ${rounded(roll, 1)} · fill ${rounded(view?.fill, 2)}`,
    `sign ${view?.yawSign ?? 1} · id ${trackingId ?? '–'} · faces ${faces ?? 0} · ${view?.phase}/${view?.status}`,
  ];
  return (
    <View aria-hidden pointerEvents="none" style={styles.overlay}>
      {lines.map(line => (
        <Text key={line.split(' ')[0]} style={styles.line}>
          {line}
        </Text>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: {position: 'absolute', top: 0, left: 0, padding: 6, backgroundColor: color.cameraHint},
  line: {fontFamily: font.mono, fontSize: 10, lineHeight: 14, color: color.mint},
});
