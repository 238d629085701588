import type {ReactNode} from 'react';
import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {Card} from './Card';
import {Icon} from './Icon';
import {color, font, radius, size, space, type} from './theme';

export interface Choice<Value> {
  value: Value;
  label: string;
}

interface ChoiceProps<Value, Row = Choice<Value>> {
  /** What is being chosen, for screen readers. */
  label: string;
  choices: readonly Row[];
  /** Null while nothing is chosen. */
  value: Value | null;
  onChange: (value: Value) => void;
  disabled?: boolean;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

interface ListedChoice<Value> extends Choice<Value> {
  line?: string;
  /** Shown before the label. When the choice is selected, a tick replaces it. */
  leading?: ReactNode;
}

/** A list of choices, each on a row of its own, of which the member selects one. */
export function ChoiceList<Value extends string | number>({
  label,
  choices,
  value,
  onChange,
  disabled,
  testID,
  style,
}: ChoiceProps<Value, ListedChoice<Value>>) {
  return (
    <Card
      accessibilityRole="radiogroup"
      accessibilityLabel={label}
      padding={0}
      testID={testID}
      style={[styles.list, style]}
    >
      {choices.map(choice => {
        const isChosen = choice.value === value;
        return (
          <Pressable
            key={choice.value}
            accessibilityRole="radio"
            accessibilityLabel={[choice.label, choice.line].filter(Boolean).join(', ')}
            accessibilityState={{checked: isChosen, disabled}}
            disabled={disabled}
            onPress={() => onChange(choice.value)}
            style={({pressed}) => [styles.row, pressed && styles.pressed]}
          >
            {choice.leading && (isChosen ? <ChosenBadge /> : choice.leading)}
            <View style={styles.texts}>
              <Text style={[type.strong, {color: color.ink}]}>{choice.label}</Text>
              {choice.line ? <Text style={[type.small, {color: color.ink3}]}>{choice.line}</Text> : null}
            </View>
            <View style={[styles.radio, isChosen && styles.radioOn]}>
              {isChosen && <View style={styles.dot} />}
            </View>
          </Pressable>
        );
      })}
    </Card>
  );
}

const ChosenBadge = () => (
  <View style={styles.chosenBadge}>
    <Icon name="check" strokeWidth={3} color={color.ink} />
  </View>
);

interface ChoicePillsProps<Value> extends ChoiceProps<Value> {
  onInk?: boolean;
  /** Makes each pill as wide as its word, instead of sharing out the row. */
  compact?: boolean;
}

/** A few choices side by side, a word each, of which the member selects one. */
export function ChoicePills<Value extends string>({
  label,
  choices,
  value,
  onChange,
  disabled,
  testID,
  style,
  onInk = false,
  compact = false,
}: ChoicePillsProps<Value>) {
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={label}
      testID={testID}
      style={[styles.pills, style]}
    >
      {choices.map(choice => {
        const isChosen = choice.value === value;
        const look = isChosen ? styles.chosenPill : onInk ? styles.pillOnInk : styles.pillOnLight;
        return (
          <Pressable
            key={choice.value}
            accessibilityRole="radio"
            accessibilityLabel={choice.label}
            accessibilityState={{checked: isChosen, disabled}}
            disabled={disabled}
            onPress={() => isChosen || onChange(choice.value)}
            testID={testID && `${testID}-${choice.value}`}
            style={[compact ? styles.compact : styles.wide, look]}
          >
            <Text
              style={[
                compact ? styles.compactLabel : styles.wideLabel,
                {
                  fontFamily: isChosen ? font.extrabold : font.bold,
                  color: onInk && !isChosen ? color.white : color.ink,
                },
              ]}
            >
              {choice.label}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const pill = {borderRadius: radius.pill, alignItems: 'center', justifyContent: 'center'} as const;

const styles = StyleSheet.create({
  list: {overflow: 'hidden'},
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 60,
    padding: space.card,
    // Hides the line under the last row, which would double the card's border.
    marginBottom: -1,
    borderBottomWidth: 1,
    borderBottomColor: color.divider,
  },
  pressed: {opacity: 0.7},
  chosenBadge: {
    width: 40,
    height: 40,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 11,
    backgroundColor: color.brand,
  },
  texts: {flex: 1, minWidth: 0},
  radio: {
    width: 24,
    height: 24,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 2,
    borderRadius: radius.full,
    borderColor: color.accentGrey,
  },
  radioOn: {borderColor: color.brandDeep},
  dot: {width: 12, height: 12, borderRadius: radius.full, backgroundColor: color.brandDeep},
  pills: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  // Pills that need more than their share of the row wrap onto the next line.
  wide: {
    ...pill,
    flexGrow: 1,
    flexBasis: 0,
    minWidth: 'min-content' as '0%',
    minHeight: size.button,
    paddingHorizontal: space.s,
  },
  compact: {
    ...pill,
    maxWidth: '100%',
    minHeight: size.touch,
    paddingVertical: space.xs,
    paddingHorizontal: space.l,
  },
  wideLabel: {fontSize: 17, lineHeight: 22},
  compactLabel: {fontSize: 15, lineHeight: 20},
  chosenPill: {backgroundColor: color.brand},
  pillOnLight: {backgroundColor: color.white, borderWidth: 2, borderColor: color.ink},
  pillOnInk: {borderWidth: 1, borderColor: color.onInkLine},
});
