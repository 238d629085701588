import {useIsFocused} from '@react-navigation/native';
import {useEffect} from 'react';
import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../../i18n';
import {elementOf} from '../../../platform/elementOf';
import {onTypedKey} from '../../../platform/focus/typedKeys';
import {useMoveGuard} from '../../../platform/letPressesThrough';
import {letThumbsOverlap} from '../../../platform/letThumbsOverlap';
import {color, font, Icon, space, useIsEnlarged, useShortWindow} from '../../../ui';
import {padPress} from '../forms/figures';
import '../texts/frame';

const ROWS = [
  ['1', '2', '3'],
  ['4', '5', '6'],
  ['7', '8', '9'],
  ['clear', '0', 'back'],
];

interface NumberPadProps {
  value: string;
  onChange: (text: string) => void;
  /** Called for Enter on a physical keyboard. */
  onSubmit: () => void;
}

/** Shows twelve large keys. A physical keyboard works too. The page keeps the typed text and announces it. */
export function NumberPad({value, onChange, onSubmit}: NumberPadProps) {
  const {t} = useT();
  const isShort = useShortWindow();
  const isEnlarged = useIsEnlarged();
  const isFocused = useIsFocused();
  const pad = useMoveGuard();
  useEffect(() => letThumbsOverlap(elementOf(pad.current)), []);
  useEffect(() => {
    if (!isFocused) return;
    return onTypedKey(key => {
      if (key === 'Enter') onSubmit();
      else onChange(padPress(value, key === 'Backspace' ? 'back' : key));
    });
  });
  const words: Record<string, string> = {clear: t('agent.pad.clear'), back: t('common.delete')};
  return (
    <View ref={pad} style={styles.pad}>
      {ROWS.map(row => (
        <View key={row[0]} style={styles.row}>
          {row.map(key => (
            <Pressable
              key={key}
              accessibilityRole="button"
              accessibilityLabel={words[key] ?? key}
              onPress={() => onChange(padPress(value, key))}
              style={({pressed}) => [
                styles.key,
                isShort && styles.short,
                key in words && styles.other,
                pressed && {opacity: 0.7},
              ]}
            >
              {key === 'back' ? (
                <Icon name="back" size={26} color={color.ink} />
              ) : (
                <Text
                  style={[styles.digit, key === 'clear' && (isEnlarged ? styles.narrowWord : styles.word)]}
                >
                  {words[key] ?? key}
                </Text>
              )}
            </Pressable>
          ))}
        </View>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  pad: {gap: space.s},
  row: {flexDirection: 'row', gap: space.s},
  key: {
    flex: 1,
    height: 68,
    borderRadius: 18,
    borderWidth: 1,
    borderColor: color.cardLine,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  short: {height: 46},
  other: {backgroundColor: color.fog},
  digit: {fontFamily: font.extrabold, fontSize: 30, lineHeight: 36, color: color.ink},
  word: {fontSize: 18, lineHeight: 24, textAlign: 'center'},
  narrowWord: {fontSize: 15, lineHeight: 20, textAlign: 'center'},
});
