import {useState} from 'react';
import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {BottomSheet, color, font, space, useIsEnlarged} from '../../ui';
import {clampDay, daysInMonth, parseIsoDay, toIsoDay, yearsDown} from './calendarDay';
import {MONTH_KEYS} from './localWords';
import {PickBox} from './PickBox';
import '../texts/cardWords';

const OLDEST_YEAR = 1900;

interface DateFieldProps {
  label: string;
  /** Such as 2000-03-05, or empty. */
  value: string;
  onChange: (day: string) => void;
  newestYear: number;
}

interface GridChoice {
  label: string;
  /** What a screen reader says: the date as far as it is chosen. By default the label. */
  spoken?: string;
  chosen: boolean;
  onPress: () => void;
}

interface Stage {
  title: string;
  kicker: string;
  onBack?: () => void;
  columns: number;
  choices: GridChoice[];
}

/** Lets the member pick a date by tapping the year, the month and the day. */
export function DateField({label, value, onChange, newestYear}: DateFieldProps) {
  const {t} = useT();
  const isEnlarged = useIsEnlarged();
  const stored = parseIsoDay(value);
  const [isOpen, setIsOpen] = useState(false);
  const [stage, setStage] = useState<'year' | 'month' | 'day'>('year');
  const [year, setYear] = useState(0);
  const [month, setMonth] = useState(0);

  const monthWord = (number: number) => t(MONTH_KEYS[number - 1]!);
  const shown = stored && `${stored.day} ${monthWord(stored.month)} ${stored.year}`;

  const stages: Record<typeof stage, () => Stage> = {
    year: () => ({
      title: t('auth.date.year'),
      kicker: label,
      columns: 4,
      choices: yearsDown(newestYear, OLDEST_YEAR).map(choice => ({
        label: String(choice),
        chosen: choice === year,
        onPress: () => {
          setYear(choice);
          setStage('month');
        },
      })),
    }),
    month: () => ({
      title: t('auth.date.month'),
      kicker: String(year),
      onBack: () => setStage('year'),
      columns: 2,
      choices: MONTH_KEYS.map((_, index) => ({
        label: monthWord(index + 1),
        spoken: `${monthWord(index + 1)} ${year}`,
        chosen: index + 1 === month,
        onPress: () => {
          setMonth(index + 1);
          setStage('day');
        },
      })),
    }),
    day: () => ({
      title: t('auth.date.day'),
      kicker: `${monthWord(month)} ${year}`,
      onBack: () => setStage('month'),
      columns: 5,
      choices: Array.from({length: daysInMonth(year, month)}, (_, index) => ({
        label: String(index + 1),
        spoken: `${index + 1} ${monthWord(month)} ${year}`,
        chosen: stored?.year === year && stored.month === month && stored.day === index + 1,
        onPress: () => {
          onChange(toIsoDay(clampDay({year, month, day: index + 1})));
          setIsOpen(false);
        },
      })),
    }),
  };

  const handleOpen = () => {
    setYear(stored?.year ?? 0);
    setMonth(stored?.month ?? 0);
    setStage('year');
    setIsOpen(true);
  };
  const {title, kicker, onBack, columns, choices} = stages[stage]();
  const width = `${100 / (isEnlarged ? Math.ceil(columns / 2) : columns)}%` as const;
  return (
    <>
      <PickBox label={label} value={shown ?? ''} placeholder={t('auth.date.choose')} onPress={handleOpen} />
      <BottomSheet
        visible={isOpen}
        title={title}
        kicker={kicker}
        onBack={onBack}
        onClose={() => setIsOpen(false)}
        closedBy="button"
      >
        <View style={styles.grid}>
          {choices.map(choice => (
            <View key={choice.label} style={{width, padding: space.xs}}>
              <GridButton {...choice} />
            </View>
          ))}
        </View>
      </BottomSheet>
    </>
  );
}

function GridButton({label, spoken = label, chosen, onPress}: GridChoice) {
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spoken}
      aria-pressed={chosen}
      onPress={onPress}
      style={({pressed}) => [styles.button, chosen && styles.chosen, pressed && styles.pressed]}
    >
      <Text style={styles.label}>{label}</Text>
    </Pressable>
  );
}

const styles = StyleSheet.create({
  grid: {flexDirection: 'row', flexWrap: 'wrap', margin: -space.xs},
  button: {
    minHeight: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: 18,
    backgroundColor: color.fog,
  },
  chosen: {backgroundColor: color.brand},
  pressed: {opacity: 0.7},
  label: {
    fontFamily: font.bold,
    fontSize: 18,
    lineHeight: 23,
    fontVariant: ['tabular-nums'],
    color: color.ink,
  },
});
