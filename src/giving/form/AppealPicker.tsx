import {Pressable, ScrollView, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {color, radius, size, space, type, useIsEnlarged} from '../../ui';
import type {Appeal} from '../appeals';
import '../texts/form';

interface AppealPickerProps {
  appeals: Appeal[];
  selectedId: string | undefined;
  onSelect: (appeal: Appeal) => void;
  disabled: boolean;
}

/** Lets the member choose which appeal the gift is for. */
export function AppealPicker({appeals, selectedId, onSelect, disabled}: AppealPickerProps) {
  const {t} = useT();
  const isEnlarged = useIsEnlarged();
  return (
    <View style={{gap: space.s}}>
      <Text style={[type.strong, {color: color.ink}]}>{t('give.chooseAppeal')}</Text>
      <ScrollView horizontal showsHorizontalScrollIndicator={false} style={styles.bleed}>
        <View accessibilityRole="radiogroup" accessibilityLabel={t('give.appeal')} style={styles.chips}>
          {appeals.map(appeal => {
            const isChosen = appeal.id === selectedId;
            return (
              <Pressable
                key={appeal.id}
                accessibilityRole="radio"
                accessibilityState={{checked: isChosen, disabled}}
                disabled={disabled}
                onPress={() => !isChosen && onSelect(appeal)}
                style={[
                  styles.chip,
                  isEnlarged && styles.narrow,
                  isChosen && styles.chosen,
                  disabled && !isChosen && {opacity: 0.5},
                ]}
              >
                <Text numberOfLines={1} style={[type.strongS, {color: isChosen ? color.white : color.ink}]}>
                  {appeal.title}
                </Text>
              </Pressable>
            );
          })}
        </View>
      </ScrollView>
    </View>
  );
}

const styles = StyleSheet.create({
  // The row scrolls to the phone's edges, not only to the page's margins.
  bleed: {marginHorizontal: -space.gutter},
  chips: {flexDirection: 'row', gap: space.s, paddingHorizontal: space.gutter},
  chip: {
    maxWidth: 280,
    minHeight: size.touch,
    justifyContent: 'center',
    paddingHorizontal: space.l,
    borderRadius: radius.pill,
    borderWidth: 1.5,
    borderColor: color.lineStrong,
    backgroundColor: color.white,
  },
  // On a zoomed page the chip is as wide as the page, and its title wraps.
  narrow: {maxWidth: 148, paddingVertical: space.xs, borderRadius: radius.card},
  chosen: {backgroundColor: color.ink, borderColor: color.ink},
});
