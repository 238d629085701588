import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {fmtNum} from '../../i18n/numbers';
import {Card, color, font, OWN_LINE_WHEN_ENLARGED, radius, space, TextField} from '../../ui';
import {amountChoices} from '../amounts';
import {cleanAmountInput, spokenKes} from '../giftRules';
import '../texts/form';
import type {GiftForm} from './useGiftForm';

interface AmountProps {
  form: GiftForm;
  onChange: () => void;
}

/** The amounts to tap, and "Other". */
export function AmountGrid({form, onChange}: AmountProps) {
  const {t} = useT();
  const choose = (choice: number | 'other') => {
    form.setChoice(choice);
    onChange();
  };
  return (
    <View accessibilityRole="radiogroup" accessibilityLabel={t('give.amount')} style={styles.grid}>
      {amountChoices(form.appeal?.suggestedAmounts).map(amount => (
        <AmountButton
          key={amount}
          label={fmtNum(amount)}
          spoken={spokenKes(amount)}
          selected={form.choice === amount}
          onPress={() => choose(amount)}
        />
      ))}
      <AmountButton
        small
        label={t('give.other')}
        spoken={t('give.otherA11y')}
        selected={form.choice === 'other'}
        onPress={() => choose('other')}
      />
    </View>
  );
}

interface AmountButtonProps {
  label: string;
  spoken: string;
  selected: boolean;
  small?: boolean;
  onPress: () => void;
}

const AmountButton = ({label, spoken, selected, small, onPress}: AmountButtonProps) => (
  <View {...OWN_LINE_WHEN_ENLARGED} style={styles.cell}>
    <Pressable
      accessibilityRole="radio"
      accessibilityState={{checked: selected}}
      accessibilityLabel={spoken}
      onPress={onPress}
      style={({pressed}) => [styles.button, selected && styles.selected, pressed && {opacity: 0.8}]}
    >
      <Text numberOfLines={1} adjustsFontSizeToFit style={[styles.label, small && {fontSize: 17}]}>
        {label}
      </Text>
    </Pressable>
  </View>
);

export function OtherAmount({form, onChange, autoFocus}: AmountProps & {autoFocus: boolean}) {
  const {t} = useT();
  const showsAmountProblem = form.showsProblems || form.otherText.trim() !== '';
  return (
    <Card>
      <TextField
        label={t('give.otherLabel')}
        value={form.otherText}
        onChangeText={typed => {
          form.setOtherText(cleanAmountInput(typed));
          onChange();
        }}
        keyboardType="number-pad"
        placeholder={t('give.otherPlaceholder')}
        hint={t('give.otherHint')}
        error={showsAmountProblem ? form.amountProblem : null}
        autoFocus={autoFocus}
      />
    </Card>
  );
}

const styles = StyleSheet.create({
  grid: {flexDirection: 'row', flexWrap: 'wrap', margin: -space.xs},
  cell: {width: `${100 / 3}%`, padding: space.xs},
  button: {
    minHeight: 58,
    alignItems: 'center',
    justifyContent: 'center',
    paddingHorizontal: space.s,
    borderRadius: radius.tileL,
    borderWidth: 2,
    borderColor: color.cardLine,
    backgroundColor: color.white,
  },
  selected: {backgroundColor: color.brand, borderColor: color.brandDeep},
  label: {fontFamily: font.extrabold, fontSize: 20, lineHeight: 26, color: color.ink},
});
