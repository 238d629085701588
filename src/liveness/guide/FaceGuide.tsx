import {StyleSheet, View, type ViewStyle} from 'react-native';
import {Circle, Path, Svg} from 'react-native-svg';
import {type Translate, useT} from '../../i18n';
import {color, Icon, radius} from '../../ui';
import type {EngineView} from '../engine/records';
import {type LiveStore, useLive} from '../liveStore';
import {spokenName} from '../onPhone/moveTexts';
import type {LiveFrame} from '../onPhone/PhoneCheck';
import '../texts/moves';
import {ANGLES, arcPath, blinkCue, type MoveState, onCircle, type RingArc, ringArcs} from './ring';

/** `intro` shows no moves yet. `still` shows which moves were made, once no more frames are analysed. */
export type GuideMode = 'intro' | 'live' | 'still';

interface FaceGuideProps {
  size: number;
  /** Radius of the circle for the face. */
  faceR: number;
  view: EngineView | null;
  mode: GuideMode;
  reduceMotion: boolean;
}

const RING_GAP = 17;
const HALF_ARC = 31;
const MARK_GAP = 21;
/** The statuses in which the blink's icon is a closed eye. */
const EYES_SHUT = ['keepClosed', 'nowOpen', 'holdOpen'];

/** Reads the view from the live store, so that each frame re-renders only the guide. */
export function LiveGuide({store, ...guide}: Omit<FaceGuideProps, 'view'> & {store: LiveStore<LiveFrame>}) {
  return <FaceGuide {...guide} view={useLive(store).view} />;
}

/** The circle for the face, with an arc for each way to move the head and a badge for the blink. */
export function FaceGuide({size, faceR, view, mode, reduceMotion}: FaceGuideProps) {
  const {t} = useT();
  const isLive = mode === 'live';
  const shown = mode === 'intro' ? null : view;
  const arcs = ringArcs(shown, isLive);
  const blink = blinkCue(shown, isLive);
  const active = arcs.find(({state}) => state === 'active');
  const isBlinking = blink === 'active';
  const isWarning = isLive && (view?.faceCount === 'none' || view?.faceCount === 'many');
  const pulse = reduceMotion ? null : styles.pulse;

  const c = size / 2;
  const ring = faceR + RING_GAP;
  const fullArc = ({dir}: RingArc) => arcPath(c, c, ring, ANGLES[dir] - HALF_ARC, ANGLES[dir] + HALF_ARC);
  const arcColours = {done: color.brand, active: color.mintOnInkStrong, todo: color.onInkLine};
  const circle = isWarning ? color.signal : isBlinking ? color.mint : color.white;
  const isMoving = active !== undefined || isBlinking;
  const percent = Math.round((view?.fill ?? 0) * 100);

  return (
    <View
      accessible
      pointerEvents="none"
      accessibilityRole={isMoving ? 'progressbar' : 'image'}
      accessibilityLabel={guideLabel(view, mode, t)}
      aria-valuemin={isMoving ? 0 : undefined}
      aria-valuemax={isMoving ? 100 : undefined}
      aria-valuenow={isMoving ? percent : undefined}
      style={{width: size, height: size}}
    >
      <Svg aria-hidden width={size} height={size} style={[StyleSheet.absoluteFill, styles.drawing]}>
        <Path d={maskPath(c, faceR)} fill={color.camera} fillRule="evenodd" />
        <Circle
          cx={c}
          cy={c}
          r={faceR}
          fill="none"
          stroke={circle}
          strokeWidth={isBlinking && !isWarning ? 3.5 : 2.5}
        />
        {arcs.map(arc => (
          <Path
            key={arc.dir}
            d={fullArc(arc)}
            fill="none"
            stroke={arcColours[arc.state]}
            strokeWidth={9}
            strokeLinecap="round"
          />
        ))}
        {arcs.map(
          ({dir, state}) =>
            state === 'done' && <Tick key={dir} at={onCircle(c, c, ring + MARK_GAP, ANGLES[dir])} />,
        )}
      </Svg>
      {active && (
        <>
          <View key={active.dir} style={[StyleSheet.absoluteFill, pulse]}>
            <Svg aria-hidden width={size} height={size}>
              <Path
                d={fullArc(active)}
                fill="none"
                stroke={color.mint}
                strokeOpacity={0.42}
                strokeWidth={18}
                strokeLinecap="round"
              />
            </Svg>
          </View>
          <Svg aria-hidden width={size} height={size} style={[StyleSheet.absoluteFill, styles.drawing]}>
            <Path
              d={progressPath(active, c, ring)}
              fill="none"
              stroke={view?.holding || active.fill >= 1 ? color.brand : color.mint}
              strokeWidth={9}
              strokeLinecap="round"
            />
            <Path
              d={arrowPath(onCircle(c, c, ring + MARK_GAP, ANGLES[active.dir]), ANGLES[active.dir])}
              fill="none"
              stroke={color.mint}
              strokeWidth={3}
              strokeLinecap="round"
              strokeLinejoin="round"
            />
          </Svg>
        </>
      )}
      {blink && <BlinkBadge state={blink} isShut={EYES_SHUT.includes(view?.status ?? '')} pulse={pulse} />}
    </View>
  );
}

/** Covers everything around the face's circle, so that the preview shows only inside. */
function maskPath(c: number, r: number) {
  const [from, side] = [c - r - 3, 2 * r + 6];
  const hole = `M ${c - r} ${c} a ${r} ${r} 0 1 0 ${2 * r} 0 a ${r} ${r} 0 1 0 ${-2 * r} 0 Z`;
  return `M ${from} ${from} h ${side} v ${side} h ${-side} Z ${hole}`;
}

function progressPath({dir, fill}: RingArc, c: number, ring: number) {
  const half = Math.max(2, fill > 0.02 ? HALF_ARC * fill : 0);
  return arcPath(c, c, ring, ANGLES[dir] - half, ANGLES[dir] + half);
}

function arrowPath(middle: [number, number], degrees: number) {
  const at = (outward: number, aside: number) => {
    const [x, y] = onCircle(...middle, outward, degrees);
    return onCircle(x, y, aside, degrees + 90)
      .map(value => value.toFixed(2))
      .join(' ');
  };
  return `M ${at(-3.85, -7)} L ${at(3.85, 0)} L ${at(-3.85, 7)}`;
}

function Tick({at: [x, y]}: {at: [number, number]}) {
  return (
    <>
      <Circle cx={x} cy={y} r={10} fill={color.brand} />
      <Path
        d={`M ${x - 4.2} ${y + 0.3} l 3 3 l 5.6 -6`}
        fill="none"
        stroke={color.ink}
        strokeWidth={2.4}
        strokeLinecap="round"
        strokeLinejoin="round"
      />
    </>
  );
}

function BlinkBadge({state, isShut, pulse}: {state: MoveState; isShut: boolean; pulse: ViewStyle | null}) {
  if (state === 'done') {
    return (
      <View style={[styles.badge, {backgroundColor: color.brand, borderColor: color.brand}]}>
        <Icon name="check" size={20} strokeWidth={3} color={color.ink} />
      </View>
    );
  }
  if (state === 'todo') {
    return (
      <View style={[styles.badge, styles.todo]}>
        <Icon name="eye" size={20} color={color.onInk55} />
      </View>
    );
  }
  const backgroundColor = isShut ? color.mintOnInkStrong : color.mintOnInk;
  return (
    <View style={[styles.badge, {backgroundColor, borderColor: color.mint}, pulse]}>
      <Icon name={isShut ? 'eye-off' : 'eye'} size={20} color={color.mint} />
    </View>
  );
}

function guideLabel(view: EngineView | null, mode: GuideMode, t: Translate) {
  if (!view || mode === 'intro') {
    const state = t(view?.faceCount === 'one' ? 'liveness.guide.faceFound' : 'liveness.guide.looking');
    return t('liveness.guide.intro', {state});
  }
  const {current, index, total, fill, phase, challenges, passed} = view;
  const parts: string[] = [];
  if (current) {
    const pct = Math.round(fill * 100);
    parts.push(t('liveness.guide.move', {n: index + 1, total, move: spokenName(current), pct}));
  } else if (phase === 'baseline') parts.push(t('liveness.guide.lookStraight'));
  const done = challenges.filter((_, i) => passed[i]).map(spokenName);
  if (done.length) parts.push(t('liveness.guide.done', {list: done.join(', ')}));
  return t('liveness.guide.label', {parts: parts.join(' ')});
}

/** Makes the guide for the current move pulse. */
const PULSE = {
  animationKeyframes: {from: {opacity: 1}, to: {opacity: 0.3}},
  animationDuration: '620ms',
  animationDirection: 'alternate',
  animationIterationCount: 'infinite',
  animationTimingFunction: 'ease-in-out',
} as ViewStyle;

const styles = StyleSheet.create({
  pulse: PULSE,
  // On a small guide, the ticks lie outside the drawing and would be cut off.
  drawing: {overflow: 'visible'},
  badge: {
    position: 'absolute',
    top: 6,
    right: 6,
    width: 40,
    height: 40,
    borderWidth: 2,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
  },
  todo: {backgroundColor: color.onInkFill, borderColor: color.onInkLine},
});
