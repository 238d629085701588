import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../i18n';
import {BELOW_WHEN_ENLARGED} from './enlarged';
import {IconButton} from './IconButton';
import {useOnInk} from './OnInkContext';
import {Spoken} from './Spoken';
import {type Step, StepChip} from './StepChip';
import {color, size, space, type} from './theme';

interface Bell {
  onPress: () => void;
  unread?: number;
  /** Shows the count in place of a plain dot. */
  badge?: boolean;
}

interface TopBarProps {
  title: string;
  /** Set this if the content has the page's heading. Otherwise screen readers would read this title instead. */
  hasHeadingBelow?: boolean;
  subtitle?: string;
  /** `tab` for the first screen of a tab, `stack` for one opened from there. */
  variant?: 'tab' | 'stack';
  large?: boolean;
  leading?: ReactNode;
  /** Shows a back button, in place of `leading`. */
  onBack?: () => void;
  backLabel?: string;
  step?: Step;
  right?: ReactNode;
  bell?: Bell;
  below?: ReactNode;
  onInk?: boolean;
  background?: string;
  style?: StyleProp<ViewStyle>;
}

/** The header of nearly every screen. */
export function TopBar({
  title,
  hasHeadingBelow,
  subtitle,
  variant = 'tab',
  leading,
  onBack,
  large = variant === 'tab' && !leading && !onBack,
  backLabel,
  step,
  right,
  bell,
  below,
  onInk: explicitOnInk,
  background,
  style,
}: TopBarProps) {
  const {t} = useT();
  const onInk = useOnInk(explicitOnInk);
  return (
    <View style={[styles.bar, {paddingBottom: large ? 14 : 16, backgroundColor: background}, style]}>
      <View style={[styles.row, step && styles.withStep]}>
        {onBack ? (
          <IconButton
            icon="chevron-left"
            accessibilityLabel={backLabel ?? t('nav.kit.back')}
            onPress={onBack}
            onInk={onInk}
          />
        ) : (
          leading
        )}
        <View {...BELOW_WHEN_ENLARGED} style={[styles.titles, step && styles.besideStep]}>
          <Text
            accessibilityRole={hasHeadingBelow ? undefined : 'header'}
            numberOfLines={large ? 2 : 1}
            style={[large ? styles.large : type.barTitle, {color: onInk ? color.white : color.ink}]}
          >
            {title}
          </Text>
          {subtitle && (
            <Text
              numberOfLines={1}
              style={[
                type.barSubtitle,
                {color: onInk ? color.onInk74 : color.ink3, marginTop: large ? 1 : 0},
              ]}
            >
              {subtitle}
            </Text>
          )}
        </View>
        {right && <View style={styles.right}>{right}</View>}
        {bell && <BellButton {...bell} onInk={onInk} ring={background} />}
        {step && (onInk && !step.suffix ? <StepFigure {...step} /> : <StepChip {...step} onInk={onInk} />)}
      </View>
      {below && <View style={styles.below}>{below}</View>}
    </View>
  );
}

function StepFigure({current, total}: Step) {
  const {t} = useT();
  return (
    <Spoken label={t('nav.kit.stepOf', {current, total})}>
      <Text style={styles.stepFigure}>{t('nav.kit.countOf', {current, total})}</Text>
    </Spoken>
  );
}

function BellButton({onPress, unread = 0, badge, onInk, ring}: Bell & {onInk: boolean; ring?: string}) {
  const {t} = useT();
  return (
    <IconButton
      icon="bell"
      accessibilityLabel={
        unread > 0 ? t('nav.kit.notificationsUnread', {count: unread}) : t('nav.kit.notifications')
      }
      onPress={onPress}
      onInk={onInk}
      dot={unread > 0}
      badge={badge ? unread : undefined}
      dotRing={ring}
    />
  );
}

const styles = StyleSheet.create({
  bar: {paddingHorizontal: space.gutter, paddingTop: 6},
  row: {minHeight: size.touch, flexDirection: 'row', alignItems: 'center', gap: 10},
  // On narrow phones, a step that would take the title's room wraps below it.
  withStep: {flexWrap: 'wrap', rowGap: 6},
  titles: {flex: 1},
  besideStep: {minWidth: 120},
  // Letters such as g reach a little below this tight line, and `numberOfLines` would cut them off.
  large: {...type.displayBar, paddingBottom: 2, marginBottom: -2},
  right: {flexDirection: 'row', alignItems: 'center', gap: 10, maxWidth: '100%'},
  below: {marginTop: 12},
  stepFigure: {...type.displayCount, fontSize: 22, lineHeight: 24, color: color.mint},
});
