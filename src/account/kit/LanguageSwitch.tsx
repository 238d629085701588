import {Pressable, type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {chooseLanguage} from '../../core/session/profileLanguage';
import {type Lang, useT} from '../../i18n';
import {color, font, radius, size, space} from '../../ui';

interface LanguageSwitchProps {
  onInk?: boolean;
  /** Each option as wide as its word, instead of both sharing the row. */
  compact?: boolean;
  onChanged?: (lang: Lang) => void;
  testID?: string;
  style?: StyleProp<ViewStyle>;
}

export function LanguageSwitch({
  onInk = false,
  compact = false,
  onChanged,
  testID,
  style,
}: LanguageSwitchProps) {
  const {t, lang: current} = useT();
  const choose = (lang: Lang) => {
    if (lang === current) return;
    void chooseLanguage(lang);
    onChanged?.(lang);
  };
  return (
    <View
      accessibilityRole="radiogroup"
      accessibilityLabel={t('lang.title')}
      testID={testID}
      style={[styles.row, style]}
    >
      {(['en', 'sw'] as const).map(lang => {
        const selected = lang === current;
        return (
          <Pressable
            key={lang}
            accessibilityRole="radio"
            accessibilityLabel={t(`lang.${lang}`)}
            accessibilityState={{checked: selected}}
            onPress={() => choose(lang)}
            testID={testID && `${testID}-${lang}`}
            style={[
              compact ? styles.compact : styles.wide,
              selected ? styles.selected : onInk ? styles.onInk : styles.onLight,
            ]}
          >
            <Text
              style={[
                compact ? styles.compactLabel : styles.wideLabel,
                {
                  fontFamily: selected ? font.extrabold : font.bold,
                  color: onInk && !selected ? color.white : color.ink,
                },
              ]}
            >
              {t(`lang.${lang}`)}
            </Text>
          </Pressable>
        );
      })}
    </View>
  );
}

const option = {borderRadius: radius.pill, alignItems: 'center', justifyContent: 'center'} as const;

const styles = StyleSheet.create({
  row: {flexDirection: 'row', gap: space.s},
  wide: {...option, flex: 1, minHeight: size.button, paddingHorizontal: space.m},
  compact: {...option, minHeight: size.touch, paddingHorizontal: space.l},
  wideLabel: {fontSize: 17, lineHeight: 22},
  compactLabel: {fontSize: 15, lineHeight: 20},
  selected: {backgroundColor: color.brand},
  onLight: {backgroundColor: color.white, borderWidth: 2, borderColor: color.ink},
  onInk: {borderWidth: 1, borderColor: color.onInkLine},
});
