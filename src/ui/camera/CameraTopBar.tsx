import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {HIDDEN_WHEN_ENLARGED, ONE_LINE_WHEN_ENLARGED, useIsEnlarged} from '../enlarged';
import {Guilloche} from '../Guilloche';
import {Icon, type IconName} from '../Icon';
import {imageAccessibility} from '../imageAccessibility';
import {color, size, type} from '../theme';
import {StepSegments} from './StepSegments';

const GAP = 10;

export interface CameraTopBarProps {
  title?: string;
  /** The step being taken, counted from 1. */
  step?: {current: number; total?: number};
  left?: 'close' | 'back';
  onLeft?: () => void;
  leftLabel?: string;
  /** Tells the member that the camera works without its flash. */
  flashOff?: boolean;
  onHelp?: () => void;
  background?: string;
  style?: StyleProp<ViewStyle>;
}

export function CameraTopBar({
  title,
  step,
  left = 'close',
  onLeft,
  leftLabel,
  flashOff: isFlashOff = false,
  onHelp,
  background = color.camera,
  style,
}: CameraTopBarProps) {
  const {t} = useT();
  // On an enlarged page, the flash icon is left out: the title needs its space.
  const isEnlarged = useIsEnlarged();
  const flashOff = !isEnlarged && isFlashOff;
  const total = step?.total ?? 6;
  const buttonsRight = Number(flashOff) + Number(!!onHelp);
  // Both sides are as wide as the wider one, which keeps the title in the middle.
  const side = {width: buttonsRight === 2 ? 2 * size.cameraButton + GAP : size.cameraButton};
  return (
    <View style={[styles.bar, {backgroundColor: background}, style]}>
      <Guilloche center={{x: 0.87, y: 0.1}} rx={170} ry={40} stroke={color.guillocheGreen} />
      <View {...ONE_LINE_WHEN_ENLARGED} style={[styles.row, isEnlarged && styles.tight]}>
        <View style={[side, styles.left]}>
          <RoundButton
            icon={left === 'close' ? 'close' : 'chevron-left'}
            label={leftLabel ?? t(left === 'close' ? 'nav.kit.close' : 'nav.kit.back')}
            onPress={onLeft}
          />
        </View>
        <View style={styles.titles}>
          {title ? (
            <Text
              accessibilityRole="header"
              numberOfLines={2}
              adjustsFontSizeToFit
              minimumFontScale={0.75}
              style={[styles.title, isEnlarged && styles.small]}
            >
              {title}
            </Text>
          ) : null}
          {step && (
            <View {...HIDDEN_WHEN_ENLARGED}>
              <Text style={styles.step}>{t('nav.kit.stepOf', {current: step.current, total})}</Text>
            </View>
          )}
        </View>
        <View style={[styles.right, side]}>
          {flashOff && (
            <View {...imageAccessibility(t('nav.kit.flashOff'))} style={styles.disc}>
              <Icon name="flash-off" size={20} color={color.onInk74} />
            </View>
          )}
          {onHelp && <RoundButton icon="help" label={t('nav.kit.help')} onPress={onHelp} />}
        </View>
      </View>
      {step && <StepSegments current={step.current} total={total} style={styles.segments} />}
    </View>
  );
}

function RoundButton({icon, label, onPress}: {icon: IconName; label: string; onPress?: () => void}) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={label}
      onPress={onPress}
      hitSlop={4}
      android_ripple={{color: color.rippleOnInk, borderless: true, radius: 24}}
      style={({pressed}) => [styles.disc, pressed && {opacity: 0.7}]}
    >
      <Icon name={icon} size={22} color={color.white} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  bar: {paddingTop: 8, paddingBottom: 12, overflow: 'hidden'},
  row: {flexDirection: 'row', alignItems: 'center', gap: GAP, paddingHorizontal: 14},
  tight: {gap: 4, paddingHorizontal: 6},
  // On the narrowest phones this side shrinks. The title is then not in the middle, but complete.
  left: {flexShrink: 1, minWidth: size.cameraButton},
  // At least as wide as the title's longest word, so that no word is broken.
  titles: {flex: 1, minWidth: 'min-content' as unknown as number, alignItems: 'center'},
  title: {...type.cameraTitle, color: color.white, textAlign: 'center'},
  small: {fontSize: 12, lineHeight: 15},
  step: {...type.cameraStep, color: color.onInk74, textAlign: 'center'},
  right: {flexDirection: 'row', justifyContent: 'flex-end', gap: GAP},
  disc: {
    width: size.cameraButton,
    height: size.cameraButton,
    borderRadius: size.cameraButton / 2,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.cameraButton,
  },
  segments: {marginTop: 10, marginHorizontal: 16},
});
