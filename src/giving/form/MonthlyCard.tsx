import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {fmtKes, ordinal} from '../../i18n/numbers';
import {
  BELOW_WHEN_ENLARGED,
  Card,
  color,
  OWN_LINE_WHEN_ENLARGED,
  Spoken,
  size,
  space,
  Toggle,
  type,
} from '../../ui';
import {clampDay, LAST_GIVING_DAY, spokenKes} from '../giftRules';
import '../texts/form';
import type {GiftForm} from './useGiftForm';

/** Lets the member repeat the gift each month, on a day that she chooses. */
export function MonthlyCard({form}: {form: GiftForm}) {
  const {t} = useT();
  const {amountKes, monthly, setMonthly, day, setDay} = form;
  const titleWith = (format: (amount: number) => string) =>
    amountKes === null ? t('give.everyMonth') : t('give.everyMonthAmount', {amount: format(amountKes)});
  return (
    <Card>
      <Pressable
        accessibilityRole="switch"
        accessibilityState={{checked: monthly}}
        accessibilityLabel={titleWith(spokenKes)}
        accessibilityHint={t('give.monthlyNote')}
        onPress={() => setMonthly(!monthly)}
        style={styles.row}
      >
        <View {...OWN_LINE_WHEN_ENLARGED} style={styles.texts}>
          <Text style={[type.strong, {color: color.ink}]}>{titleWith(fmtKes)}</Text>
          <Text style={[type.bodyS, {color: color.slate}]}>{t('give.promptOn', {day: ordinal(day)})}</Text>
        </View>
        <Toggle on={monthly} />
      </Pressable>
      {monthly && <DayPicker day={day} onChange={setDay} />}
    </Card>
  );
}

function DayPicker({day, onChange}: {day: number; onChange: (day: number) => void}) {
  const {t} = useT();
  const move = (days: number) => onChange(clampDay(day + days));
  return (
    <View role="group" accessibilityLabel={t('give.dayA11y')} style={styles.picker}>
      <Text {...OWN_LINE_WHEN_ENLARGED} style={[type.body, styles.texts, {color: color.ink}]}>
        {t('give.promptOnThe')}
      </Text>
      <DayButton sign="−" label={t('give.earlierDay')} disabled={day <= 1} onPress={() => move(-1)} />
      <Spoken
        accessibilityLiveRegion="polite"
        label={t('give.dayValue', {day: ordinal(day)})}
        {...BELOW_WHEN_ENLARGED}
      >
        <Text style={[type.strong, styles.day]}>{ordinal(day)}</Text>
      </Spoken>
      <DayButton
        sign="+"
        label={t('give.laterDay')}
        disabled={day >= LAST_GIVING_DAY}
        onPress={() => move(1)}
      />
    </View>
  );
}

interface DayButtonProps {
  sign: string;
  label: string;
  disabled: boolean;
  onPress: () => void;
}

const DayButton = ({sign, label, disabled, onPress}: DayButtonProps) => (
  <Pressable
    accessibilityRole="button"
    accessibilityLabel={label}
    accessibilityState={{disabled}}
    disabled={disabled}
    onPress={onPress}
    style={({pressed}) => [styles.button, (disabled || pressed) && {opacity: 0.45}]}
  >
    <Text style={[type.section, {color: color.ink}]}>{sign}</Text>
  </Pressable>
);

const styles = StyleSheet.create({
  row: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  texts: {flex: 1, minWidth: 0},
  picker: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.s,
    marginTop: space.m,
    paddingTop: space.m,
    borderTopWidth: 1,
    borderTopColor: color.divider,
  },
  day: {minWidth: 44, textAlign: 'center', color: color.ink},
  button: {
    width: size.touch,
    height: size.touch,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: size.touch / 2,
    backgroundColor: color.fog,
  },
});
