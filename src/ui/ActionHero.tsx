import type {ReactNode} from 'react';
import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {ActionButton} from './ActionButton';
import {HIDDEN_WHEN_ENLARGED, useIsEnlarged} from './enlarged';
import {Guilloche} from './Guilloche';
import type {IconName} from './Icon';
import {Pill} from './Pill';
import {color, radius, type} from './theme';

interface Action {
  label: string;
  onPress: () => void;
  /** An arrow by default; null for no icon. */
  icon?: IconName | null;
  loading?: boolean;
  disabled?: boolean;
  accessibilityLabel?: string;
  accessibilityHint?: string;
}

interface ActionHeroProps {
  title: string;
  /** The status above the title. */
  chip?: string;
  chipDot?: boolean;
  /** Further pills after the chip. */
  tags?: ReactNode;
  line?: string;
  children?: ReactNode;
  action?: Action;
  secondary?: Pick<Action, 'label' | 'onPress' | 'accessibilityLabel'>;
  note?: string;
  illustration?: ReactNode;
  illustrationWidth?: number;
  guilloche?: boolean;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

/** The green card at the top of a screen, which says what to do next. */
export function ActionHero({
  title,
  chip,
  chipDot = true,
  tags,
  line,
  children,
  action,
  secondary,
  note,
  illustration,
  illustrationWidth = 132,
  guilloche = true,
  testID,
  style,
}: ActionHeroProps) {
  const hasChips = Boolean(chip || tags);
  const isEnlarged = useIsEnlarged();
  const clearance = illustration && !isEnlarged ? Math.max(0, illustrationWidth - 34) : 0;
  return (
    <View testID={testID} style={[styles.card, style]}>
      {guilloche && (
        <Guilloche center={{x: 0.92, y: 0.04}} rx={150} ry={40} stroke={color.guillocheOnBrand} />
      )}
      {illustration && (
        <View aria-hidden {...HIDDEN_WHEN_ENLARGED} pointerEvents="none" style={styles.illustration}>
          {illustration}
        </View>
      )}
      <View style={{marginRight: clearance}}>
        {hasChips && (
          <View style={styles.chips}>
            {chip && <Pill label={chip} dot={chipDot} />}
            {tags}
          </View>
        )}
        <Text accessibilityRole="header" style={[styles.title, hasChips && {marginTop: 12}]}>
          {title}
        </Text>
        {line && <Text style={styles.line}>{line}</Text>}
      </View>
      {children && <View style={{marginTop: 14}}>{children}</View>}
      {action && (
        <ActionButton
          title={action.label}
          onPress={action.onPress}
          icon={action.icon === undefined ? 'forward' : (action.icon ?? undefined)}
          loading={action.loading}
          disabled={action.disabled}
          accessibilityLabel={action.accessibilityLabel}
          accessibilityHint={action.accessibilityHint}
          height={BUTTON_HEIGHT}
          style={{marginTop: 14}}
        />
      )}
      {secondary && (
        <ActionButton
          title={secondary.label}
          onPress={secondary.onPress}
          accessibilityLabel={secondary.accessibilityLabel}
          variant="lineOnGreen"
          height={BUTTON_HEIGHT}
          style={{marginTop: 10}}
        />
      )}
      {note && <Text style={styles.note}>{note}</Text>}
    </View>
  );
}

const BUTTON_HEIGHT = 56;

const styles = StyleSheet.create({
  card: {
    backgroundColor: color.brand,
    borderRadius: radius.action,
    paddingVertical: 18,
    paddingHorizontal: 20,
    overflow: 'hidden',
  },
  illustration: {position: 'absolute', top: 10, right: -6},
  chips: {flexDirection: 'row', flexWrap: 'wrap', gap: 8},
  title: {...type.actionTitle, color: color.ink},
  line: {...type.actionLine, color: color.onBrandMuted, marginTop: 6},
  note: {...type.bodyS, color: color.onBrandMuted, textAlign: 'center', marginTop: 10},
});
