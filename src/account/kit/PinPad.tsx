import {useContext, useEffect, useLayoutEffect, useRef, useState} from 'react';
import {
  AccessibilityInfo,
  Pressable,
  StyleSheet,
  Text,
  useWindowDimensions,
  View,
  type ViewStyle,
} from 'react-native';
import {useT} from '../../i18n';
import {comeIntoView} from '../../platform/comeIntoView';
import {elementOf} from '../../platform/elementOf';
import {plainDigits} from '../../platform/plainDigits';
import {SEEN_SOON_MS, takesItsPlace} from '../../platform/secondPress';
import {color, font, Icon, InFrontContext, radius, space, type, useAnnounced, useShortWindow} from '../../ui';
import {cleanPin, PIN_MAX} from '../rules/pinRules';
import '../texts/signIn';

/** What a heading and the pad take on a short phone. The button below comes into view as far as there's room. */
const HEADING_AND_PAD = 480;
const BUTTON = 90;

/** What most messages take. */
const TWO_LINES = 40;

const DOT = 18;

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
  const {height} = useWindowDimensions();
  const isShort = useShortWindow();
  const pad = useRef<View>(null);
  const dots = useRef<View>(null);
  const isInFront = useContext(InFrontContext);
  useEffect(() => {
    if (!isInFront) return;
    // A real keyboard types here at once, and a screen reader goes on reading from here.
    elementOf(dots.current).focus({preventScroll: true});
    comeIntoView(pad.current);
    // A second tap on the button that led here would else be the first number.
    for (const key of elementOf(pad.current).querySelectorAll('button')) {
      takesItsPlace(key, SEEN_SOON_MS);
    }
  }, [isInFront]);

  // Often the pad comes up anew with it, and a live region isn't read for what it comes with.
  useAnnounced(error || null);

  // The keys would else move under the finger, once more when the next number takes a long message away.
  const message = useRef<View>(null);
  const [room, setRoom] = useState(TWO_LINES);
  useLayoutEffect(() => {
    const {offsetHeight} = elementOf(message.current);
    if (error) setRoom(taken => Math.max(taken, offsetHeight));
  }, [error]);

  const press = (key: string) => {
    if (disabled) return;
    const typed = key === DELETE ? value.slice(0, -1) : cleanPin(value + key);
    onChange(typed);
    // Who can't see the dots hears how many there are, and nobody around her which numbers.
    AccessibilityInfo.announceForAccessibility(t('nav.kit.countOf', {current: typed.length, total: PIN_MAX}));
  };
  const onKeyboard = {
    onKeyDown: ({key: typed}: {key: string}) => {
      const key = plainDigits(typed);
      if (/^\d$/.test(key)) press(key);
      else if (key === 'Backspace') press(DELETE);
    },
  };
  // On one of the keys, Enter presses it.
  const onDots = {onKeyDown: ({key}: {key: string}) => key === 'Enter' && onSubmit?.()};

  return (
    <View
      ref={pad}
      role="group"
      accessibilityLabel={accessibilityLabel}
      {...onKeyboard}
      style={[
        styles.pad,
        isShort && styles.short,
        {scrollMarginBottom: Math.min(BUTTON, Math.max(0, height - HEADING_AND_PAD))} as ViewStyle,
      ]}
    >
      <View
        ref={dots}
        tabIndex={-1}
        {...onDots}
        accessibilityRole="image"
        accessibilityLabel={t('pin.pad.typedA11y', {n: value.length, max: PIN_MAX})}
        style={[styles.dots, isShort && styles.shortDots]}
      >
        {Array.from({length: PIN_MAX}, (_, at) => dotLook(at < value.length, !!error)).map((look, at) => (
          <View key={at} style={[styles.dot, look]} />
        ))}
      </View>
      <View ref={message} style={[styles.message, {minHeight: room}]}>
        {error ? <Text style={styles.error}>{error}</Text> : null}
        {!error && hint ? <Text style={styles.hint}>{hint}</Text> : null}
      </View>
      <View style={[styles.keys, isShort && styles.short, disabled && styles.disabled]}>
        {KEYS.map(key =>
          key ? (
            <Pressable
              key={key}
              accessibilityRole="button"
              accessibilityLabel={key === DELETE ? t('common.delete') : key}
              accessibilityState={{disabled}}
              disabled={disabled}
              onPress={() => press(key)}
              style={({pressed}) => [
                styles.place,
                isShort && styles.shortKey,
                key !== DELETE && styles.digit,
                pressed && styles.pressed,
              ]}
            >
              {key === DELETE ? <Icon name="back" size={26} /> : <Text style={styles.label}>{key}</Text>}
            </Pressable>
          ) : (
            <View key="empty" style={[styles.place, isShort && styles.shortKey]} />
          ),
        )}
      </View>
    </View>
  );
}

function dotLook(filled: boolean, wrong: boolean) {
  const ring = wrong ? color.neg : filled ? color.ink : color.accentGrey;
  // With colours of the member's own, only lines are drawn: a thick one fills the dot.
  return {borderColor: ring, borderWidth: filled ? DOT / 2 : 2};
}

const styles = StyleSheet.create({
  pad: {gap: space.m},
  // The dots move closer together where the page is enlarged.
  dots: {
    flexDirection: 'row',
    justifyContent: 'space-between',
    alignSelf: 'center',
    width: '100%',
    maxWidth: 202,
    padding: space.m,
    borderRadius: radius.pill,
  },
  short: {gap: 6},
  shortDots: {paddingVertical: space.xs},
  dot: {width: DOT, height: DOT, borderRadius: DOT / 2, backgroundColor: color.white},
  message: {justifyContent: 'center'},
  error: {fontFamily: font.bold, fontSize: 15, lineHeight: 20, textAlign: 'center', color: color.signalDeep},
  hint: {...type.bodyS, textAlign: 'center', color: color.slate},
  keys: {flexDirection: 'row', flexWrap: 'wrap', gap: 10},
  disabled: {opacity: 0.5},
  place: {
    // Three in a row, whatever the width.
    flexBasis: 'calc((100% - 21px) / 3)' as '30%',
    flexGrow: 1,
    minHeight: 60,
    borderRadius: 18,
    alignItems: 'center',
    justifyContent: 'center',
  },
  shortKey: {minHeight: 44, borderRadius: 14},
  digit: {backgroundColor: color.fog, borderWidth: 1, borderColor: color.cardLine},
  pressed: {backgroundColor: color.fog2},
  label: {fontFamily: font.bold, fontSize: 26, lineHeight: 32, color: color.ink},
});
