import {useEffect, useRef} from 'react';
import {StyleSheet, View} from 'react-native';
import {Path, Rect, Svg} from 'react-native-svg';
import {useT} from '../../i18n';
import {color} from '../theme';
import {useMeasuredSize} from '../useMeasuredSize';
import {cardRectangle, cornerArms, overlayPath, type Rectangle, roundedPath} from './guideGeometry';
import {LiveChip} from './LiveChip';

interface CardFrameProps {
  /** A card is in the frame. */
  found?: boolean;
  label?: string;
  live?: boolean;
  /** Marks where the machine-readable lines are on the card's back. */
  mrz?: boolean;
  dim?: boolean;
  frameWidth?: number;
  /** The height that stays free above and below the frame for other things over the preview. */
  room?: number;
  /** Where the frame's centre lies, as a fraction of the height. */
  centerY?: number;
  /** Called with the frame's position, and again whenever it changes. */
  onFrameLayout?: (frame: Rectangle) => void;
}

/** Lies over a preview and shows where to hold the ID card. */
export function CardFrame({
  found = false,
  label,
  live = true,
  mrz = false,
  dim = true,
  frameWidth,
  room,
  centerY,
  onFrameLayout,
}: CardFrameProps) {
  const {t} = useT();
  const {onLayout, ...overlay} = useMeasuredSize();
  const frame = cardRectangle(overlay, centerY, frameWidth, room);
  useFrameReport(overlay.width > 0 ? frame : null, onFrameLayout);
  return (
    <View pointerEvents="none" style={StyleSheet.absoluteFill} onLayout={onLayout}>
      {overlay.width > 0 && (
        <>
          <Svg aria-hidden {...overlay} style={StyleSheet.absoluteFill}>
            {dim && (
              <Path
                d={overlayPath(overlay) + roundedPath(frame, 12)}
                fill={color.cameraDim}
                fillRule="evenodd"
              />
            )}
            {mrz && (
              <Rect
                x={frame.x + 6}
                y={frame.y + frame.height - 60}
                width={Math.max(0, frame.width - 12)}
                height={54}
                rx={6}
                fill={color.mintOnInk}
                stroke={color.mint}
                strokeWidth={2}
              />
            )}
            <Path
              d={cornerArms(frame)}
              fill="none"
              stroke={found ? color.brand : color.white}
              strokeWidth={5}
              strokeLinecap="round"
            />
          </Svg>
          {label ? (
            <View style={[styles.label, {top: frame.y - 38}]}>
              <LiveChip label={label} passed={found} style={styles.centred} />
            </View>
          ) : null}
          {live && (
            <View style={{position: 'absolute', left: frame.x + 10, top: frame.y + frame.height + 10}}>
              <LiveChip label={t('nav.kit.live')} dot={color.liveDot} />
            </View>
          )}
        </>
      )}
    </View>
  );
}

/** Reports only changes: a screen that keeps the rectangle in its state would otherwise re-render without end. */
function useFrameReport(frame: Rectangle | null, report?: (frame: Rectangle) => void) {
  const reported = useRef('');
  useEffect(() => {
    if (!frame || !report) return;
    const place = [frame.x, frame.y, frame.width, frame.height].join();
    if (place === reported.current) return;
    reported.current = place;
    report(frame);
  });
}

const styles = StyleSheet.create({
  label: {position: 'absolute', left: 0, right: 0},
  centred: {alignSelf: 'center'},
});
