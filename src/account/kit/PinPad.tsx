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
import {guardFromDoubleTap, SHORT_GUARD_MS} from '../../platform/doubleTapGuard';
import {elementOf} from '../../platform/elementOf';
import {letThumbsOverlap} from '../../platform/letThumbsOverlap';
import {plainDigits} from '../../platform/plainDigits';
import {color, font, Icon, InFrontContext, radius, space, type, useAnnounced, useShortWindow} from '../../ui';
import {cleanPin, PIN_MAX} from '../rules/pinRules';
import '../texts/signIn';

/**
 * The height that a heading and the pad need on a short phone. In a taller window, the page scrolls a little further,
 * to show the button below the pad, too.
 */
const HEADING_AND_PAD = 480;
const BUTTON = 90;

/** The height of most messages. */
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
  /** What the PIN is for. Screen readers read it first. */
  accessibilityLabel?: string;
  /** Called by Enter on a hardware keyboard. */
  onSubmit?: () => void;
}

/** The keypad for every PIN. The screen keeps what was typed. */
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
    // With the focus on the dots, a hardware keyboard types at once, and a screen reader reads on from here.
    elementOf(dots.current).focus({preventScroll: true});
    comeIntoView(pad.current);
    // Without this, a double tap on the button that led here would type the first number.
    for (const key of elementOf(pad.current).querySelectorAll('button')) {
      guardFromDoubleTap(key, SHORT_GUARD_MS);
    }
  }, [isInFront]);

  useEffect(() => letThumbsOverlap(elementOf(pad.current)), []);

  // Announce the error: the pad often appears together with it, and a live region wouldn't help, because screen readers
  // read only its later changes.
  useAnnounced(error || null);

  // The space for the message stays as high as the tallest one so far. Otherwise the keys would move under the finger
  // when a message comes or goes.
  const message = useRef<View>(null);
  const [messageHeight, setMessageHeight] = useState(TWO_LINES);
  useLayoutEffect(() => {
    const {offsetHeight} = elementOf(message.current);
    if (error) setMessageHeight(height => Math.max(height, offsetHeight));
  }, [error]);

  const press = (key: string) => {
    if (disabled) return;
    const typed = key === DELETE ? value.slice(0, -1) : cleanPin(value + key);
    onChange(typed);
    // Screen readers say how many numbers are typed, but not which: others may be listening.
    AccessibilityInfo.announceForAccessibility(t('nav.kit.countOf', {current: typed.length, total: PIN_MAX}));
  };
  const numberKeys = {
    onKeyDown: ({key: typed}: {key: string}) => {
      const key = plainDigits(typed);
      if (/^\d$/.test(key)) press(key);
      else if (key === 'Backspace') press(DELETE);
    },
  };
  // Used only while the dots have the focus: on one of the keys, Enter presses that key.
  const enterKey = {onKeyDown: ({key}: {key: string}) => key === 'Enter' && onSubmit?.()};

  return (
    <View
      ref={pad}
      role="group"
      accessibilityLabel={accessibilityLabel}
      {...numberKeys}
      style={[
        styles.pad,
        isShort && styles.short,
        {scrollMarginBottom: Math.min(BUTTON, Math.max(0, height - HEADING_AND_PAD))} as ViewStyle,
      ]}
    >
      <View
        ref={dots}
        tabIndex={-1}
        {...enterKey}
        accessibilityRole="image"
        accessibilityLabel={t('pin.pad.typedA11y', {n: value.length, max: PIN_MAX})}
        style={[styles.dots, isShort && styles.shortDots]}
      >
        {Array.from({length: PIN_MAX}, (_, index) => dotStyle(index < value.length, !!error)).map(
          (style, index) => (
            <View key={index} style={[styles.dot, style]} />
          ),
        )}
      </View>
      <View ref={message} style={[styles.message, {minHeight: messageHeight}]}>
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
                styles.key,
                isShort && styles.shortKey,
                key !== DELETE && styles.digit,
                pressed && styles.pressed,
              ]}
            >
              {key === DELETE ? <Icon name="back" size={26} /> : <Text style={styles.label}>{key}</Text>}
            </Pressable>
          ) : (
            <View key="empty" style={[styles.key, isShort && styles.shortKey]} />
          ),
        )}
      </View>
    </View>
  );
}

function dotStyle(filled: boolean, wrong: boolean) {
  const ring = wrong ? color.neg : filled ? color.ink : color.accentGrey;
  // In forced-colours mode only borders are visible, so a thick border fills the dot.
  return {borderColor: ring, borderWidth: filled ? DOT / 2 : 2};
}

const styles = StyleSheet.create({
  pad: {gap: space.m},
  // On an enlarged page the dots move closer together.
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
  key: {
    // Three keys in a row, whatever the width.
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
