import {StyleSheet, View} from 'react-native';
import {Path, Svg} from 'react-native-svg';
import {color} from '../theme';
import {useMeasuredSize} from '../useMeasuredSize';
import {ovalPath, overlayPath} from './guideGeometry';
import {LiveChip} from './LiveChip';

interface FaceOvalProps {
  /** A face is in the oval. */
  found?: boolean;
  label?: string;
  width?: number;
  height?: number;
  /** As fractions of the overlay. */
  center?: {x: number; y: number};
  dim?: boolean;
}

const EDGE = 8;

/** Lies over a preview and shows where to hold the face. */
export function FaceOval({
  found = false,
  label,
  width = 230,
  height = 296,
  center = {x: 0.5, y: 0.5},
  dim = true,
}: FaceOvalProps) {
  const {onLayout, ...overlay} = useMeasuredSize();
  const cx = overlay.width * center.x;
  const cy = overlay.height * center.y;
  // On a short phone, the oval shrinks to fit into the preview.
  const room = 2 * Math.min(cy, overlay.height - cy) - EDGE;
  const shrink = Math.min(1, room / height);
  const [halfWidth, halfHeight] = [(shrink * width) / 2, (shrink * height) / 2];
  const oval = ovalPath(cx, cy, halfWidth, halfHeight);
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill} onLayout={onLayout}>
      {overlay.width > 0 && (
        <>
          <Svg aria-hidden {...overlay} style={StyleSheet.absoluteFill}>
            {dim && <Path d={overlayPath(overlay) + oval} fill={color.cameraDim} fillRule="evenodd" />}
            <Path d={oval} fill="none" stroke={found ? color.brand : color.white} strokeWidth={4} />
          </Svg>
          {label ? (
            <View style={[styles.label, {left: cx - 100, top: cy - halfHeight - 34}]}>
              <LiveChip label={label} passed={found} style={styles.centred} />
            </View>
          ) : null}
        </>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  label: {position: 'absolute', width: 200},
  centred: {alignSelf: 'center'},
});
