import {useEffect, useRef} from 'react';
import {Pressable, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {useT} from '../../i18n';
import {color, font, Icon, radius, space, type} from '../../ui';
import {cleanPin, PIN_MAX} from '../rules/pinRules';
import '../texts/signIn';

const DELETE = 'delete';
const KEYS = ['1', '2', '3', '4', '5', '6', '7', '8', '9', null, '0', DELETE];

interface PinPadProps {
  value: string;
  onChange: (pin: string) => void;
  error?: string | null;
  /** Shown while there is no error. */
  hint?: string | null;
  disabled?: boolean;
  /** What the PIN is for, said when the pad comes up. */
  accessibilityLabel?: string;
  /** Enter on a real keyboard. */
  onSubmit?: () => void;
}

/** The keypad on which every PIN is typed. It holds nothing: the screen keeps the PIN. */
export function PinPad({
  value,
  onChange,
  error,
  hint,
  disabled = false,
  accessibilityLabel,
  onSubmit,
}: PinPadProps) {
  const {t} = useT();
  const dots = useRef<View>(null);
  // A real keyboard types here at once, and a screen reader goes on reading from here.
  useEffect(() => dots.current?.focus(), []);

  const press = (key: string) => {
    if (!disabled) onChange(key === DELETE ? value.slice(0, -1) : cleanPin(value + key));
  };
  const onKeyboard = {
    onKeyDown: ({key}: {key: string}) => {
      if (/^\d$/.test(key)) press(key);
      else if (key === 'Backspace') press(DELETE);
    },
  };
  // On one of the keys, Enter presses it.
  const onDots = {onKeyDown: ({key}: {key: string}) => key === 'Enter' && onSubmit?.()};

  return (
    <View role="group" accessibilityLabel={accessibilityLabel} {...onKeyboard} style={styles.pad}>
      <View
        ref={dots}
        tabIndex={-1}
        {...onDots}
        accessibilityRole="image"
        accessibilityLabel={t('pin.pad.typedA11y', {n: value.length, max: PIN_MAX})}
        style={styles.dots}
      >
        {Array.from({length: PIN_MAX}, (_, at) => dotLook(at < value.length, !!error)).map((look, at) => (
          <View key={at} style={[styles.dot, look]} />
        ))}
      </View>
      <View accessibilityLiveRegion="polite">{error ? <Text style={styles.error}>{error}</Text> : null}</View>
      {!error && hint ? <Text style={styles.hint}>{hint}</Text> : null}
      <View style={[styles.keys, disabled && styles.disabled]}>
        {KEYS.map(key =>
          key ? (
            <Pressable
              key={key}
              accessibilityRole="button"
              accessibilityLabel={key === DELETE ? t('common.delete') : key}
              accessibilityState={{disabled}}
              disabled={disabled}
              onPress={() => press(key)}
              style={({pressed}) => [styles.place, key !== DELETE && styles.digit, pressed && styles.pressed]}
            >
              {key === DELETE ? <Icon name="back" size={26} /> : <Text style={styles.label}>{key}</Text>}
            </Pressable>
          ) : (
            <View key="empty" style={styles.place} />
          ),
        )}
      </View>
    </View>
  );
}

function dotLook(filled: boolean, wrong: boolean) {
  const ring = wrong ? color.neg : filled ? color.ink : color.accentGrey;
  return {borderColor: ring, backgroundColor: filled ? ring : color.white};
}

const styles = StyleSheet.create({
  pad: {gap: space.m},
  dots: {
    flexDirection: 'row',
    alignSelf: 'center',
    gap: 14,
    padding: space.m,
    borderRadius: radius.pill,
    // When the pad comes up, its keys and the button below them come into view too.
    scrollMarginBottom: 410,
  } as ViewStyle,
  dot: {width: 18, height: 18, borderRadius: 9, borderWidth: 2},
  error: {fontFamily: font.bold, fontSize: 15, lineHeight: 20, textAlign: 'center', color: color.signalDeep},
  hint: {...type.bodyS, textAlign: 'center', color: color.slate},
  keys: {flexDirection: 'row', flexWrap: 'wrap', gap: 10},
  disabled: {opacity: 0.5},
  place: {
    // Three in a row, whatever the width.
    flexBasis: '30%',
    flexGrow: 1,
    minHeight: 60,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  digit: {backgroundColor: color.fog, borderWidth: 1, borderColor: color.cardLine},
  pressed: {backgroundColor: color.fog2},
  label: {fontFamily: font.bold, fontSize: 26, lineHeight: 32, color: color.ink},
});
