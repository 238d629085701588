import {StyleSheet, Text, View} from 'react-native';
import {Circle, Svg} from 'react-native-svg';
import {amountChoices, appealProgress, defaultAmount, type MemberAppeals} from '../../giving';
import {type Translate, useT} from '../../i18n';
import {fmtKes, shortKes} from '../../i18n/numbers';
import {color, font, ListRow, size, type} from '../../ui';
import '../texts/home';

/** The first appeal of the organisation, and how much has been given. */
export function GiveRow({giving, onPress}: {giving: MemberAppeals; onPress: () => void}) {
  const {t} = useT();
  const [appeal, ...others] = giving.appeals;
  if (!appeal) return null;
  const isDemo = giving.mode === 'DEMO';
  const progress = appealProgress(appeal);
  const line = raisedLine(appeal, others.length, t);
  const amount = fmtKes(defaultAmount(amountChoices(appeal.suggestedAmounts)));
  const spoken = [
    t('home.give.a11yTo', {title: appeal.title}),
    isDemo && t('home.give.a11yDemo'),
    line,
    t('home.give.a11yStarts', {amount}),
  ];
  return (
    <ListRow
      size="large"
      chevron={false}
      glyph="give"
      leading={progress === null ? undefined : <Ring value={progress} />}
      eyebrow={isDemo ? t('home.give.demo') : undefined}
      eyebrowColor={color.amberInk}
      title={appeal.title}
      subtitle={line ?? (isDemo ? t('home.give.noMoney') : undefined)}
      trailing={
        <View style={styles.amount}>
          <Text style={styles.amountText}>{amount}</Text>
        </View>
      }
      accessibilityLabel={spoken.filter(Boolean).join('. ')}
      onPress={onPress}
    />
  );
}

function raisedLine(
  {raisedKes, targetKes}: MemberAppeals['appeals'][number],
  others: number,
  t: Translate,
): string | undefined {
  if (raisedKes !== null && targetKes !== null && targetKes > 0) {
    return t('home.give.ofTarget', {raised: shortKes(raisedKes), target: shortKes(targetKes)});
  }
  if (raisedKes !== null) return t('home.give.raised', {raised: shortKes(raisedKes)});
  return others > 0 ? t('home.give.more', {count: others}) : undefined;
}

const STROKE = 6;

/** Shows a percentage, with a ring around it that is filled accordingly. */
function Ring({value}: {value: number}) {
  const radius = (size.tileIcon - STROKE) / 2;
  const length = 2 * Math.PI * radius;
  const middle = size.tileIcon / 2;
  const circle = {cx: middle, cy: middle, r: radius, strokeWidth: STROKE, fill: 'none'};
  return (
    <View aria-hidden style={styles.ring}>
      <Svg width={size.tileIcon} height={size.tileIcon} style={StyleSheet.absoluteFill}>
        <Circle {...circle} stroke={color.tileAmber} />
        {value > 0 && (
          <Circle
            {...circle}
            stroke={color.orgAccent}
            strokeLinecap="round"
            strokeDasharray={length}
            strokeDashoffset={length * (1 - value)}
            transform={`rotate(-90 ${middle} ${middle})`}
          />
        )}
      </Svg>
      <Text style={styles.percent}>{Math.round(value * 100)}%</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  ring: {width: size.tileIcon, height: size.tileIcon, alignItems: 'center', justifyContent: 'center'},
  percent: {fontFamily: font.extrabold, fontSize: 14, fontVariant: ['tabular-nums'], color: color.ink},
  amount: {
    minHeight: 48,
    justifyContent: 'center',
    paddingHorizontal: 14,
    borderRadius: 24,
    backgroundColor: color.brand,
  },
  amountText: {...type.strongS, color: color.ink},
});
