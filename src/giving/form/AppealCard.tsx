import {StyleSheet, Text, View} from 'react-native';
import {
  AA_SMALL_TEXT,
  type CardPalette,
  contrastRatio,
  INK,
  mixHex,
  readableTextOn,
  WHITE,
} from '../../core/organisation/colours';
import {type Translate, useT} from '../../i18n';
import {fmtNum, shortKes} from '../../i18n/numbers';
import {noAutoDark} from '../../platform/noAutoDark';
import {
  color,
  font,
  Guilloche,
  OWN_LINE_WHEN_ENLARGED,
  ProgressRing,
  radius,
  Spoken,
  space,
  type,
} from '../../ui';
import {appealProgress} from '../amounts';
import type {Appeal} from '../appeals';
import {spokenKes} from '../giftRules';
import '../texts/form';

/** The least contrast between a shape and its background. */
const AA_SHAPE = 3;
const ABBREVIATED_FROM = 1_000_000;

/** Returns colours that can be read on the organisation's own colour, whichever that is. */
export function coloursOn({band, onBand, mainColour}: CardPalette) {
  const isMainColourVisible =
    contrastRatio(mainColour, band) >= AA_SHAPE && readableTextOn(mainColour) !== null;
  const chip = isMainColourVisible ? mainColour : onBand;
  const softened = mixHex(band, onBand, onBand === WHITE ? 0.88 : 0.8);
  return {
    chip,
    onChip: contrastRatio(chip, INK) >= AA_SMALL_TEXT ? INK : WHITE,
    secondaryText: contrastRatio(softened, band) >= AA_SMALL_TEXT ? softened : onBand,
    rosette: onBand === WHITE ? color.guillocheOnBrand : color.line,
  };
}

type Translator = ReturnType<typeof useT>;

const giversText = ({donors}: Appeal, tPlural: Translator['tPlural']) =>
  donors === null ? null : tPlural('give.givers', donors, {count: fmtNum(donors)});

const joined = (parts: (string | null | false)[], by: string) => parts.filter(Boolean).join(by);

function spokenCard(appeal: Appeal, percent: number | null, t: Translate, tPlural: Translator['tPlural']) {
  const {title, raisedKes, targetKes} = appeal;
  return joined(
    [
      t('give.appealA11y', {title}),
      raisedKes !== null && t('give.raisedA11y', {amount: spokenKes(raisedKes)}),
      raisedKes !== null && targetKes !== null && t('give.ofTarget', {amount: spokenKes(targetKes)}),
      percent !== null && t('give.percent', {pct: percent}),
      giversText(appeal, tPlural),
    ],
    ', ',
  );
}

/** Shows an appeal in the organisation's colours. No text is truncated, because no other page has it. */
export function AppealCard({appeal, palette}: {appeal: Appeal; palette: CardPalette}) {
  const {t, tPlural} = useT();
  const {title, description, raisedKes, targetKes} = appeal;
  const {chip, onChip, secondaryText, rosette} = coloursOn(palette);
  const progress = appealProgress(appeal);
  const percent = progress === null ? null : Math.round(progress * 100);
  const targetAndGivers = joined(
    [
      raisedKes !== null && targetKes !== null && t('give.ofTarget', {amount: shortKes(targetKes)}),
      giversText(appeal, tPlural),
    ],
    ' · ',
  );
  const raised =
    raisedKes === null
      ? null
      : `KES ${Math.abs(raisedKes) >= ABBREVIATED_FROM ? shortKes(raisedKes) : fmtNum(raisedKes)}`;
  return (
    <Spoken
      label={spokenCard(appeal, percent, t, tPlural)}
      style={[styles.card, {backgroundColor: palette.band}]}
    >
      <Guilloche center={{x: 0.82, y: 0.08}} rx={150} ry={40} stroke={rosette} />
      <View {...OWN_LINE_WHEN_ENLARGED} style={styles.texts}>
        <View style={[styles.chip, {backgroundColor: chip}]}>
          <Text style={[type.strongS, {color: onChip}]}>{title}</Text>
        </View>
        {description !== '' && <Text style={[type.bodyS, {color: secondaryText}]}>{description}</Text>}
        {(raised || targetAndGivers) && (
          <Text style={[type.bodyS, {color: secondaryText}]}>
            {raised && <Text style={[styles.raised, {color: palette.onBand}]}>{raised}</Text>}
            {raised && targetAndGivers ? ' ' : ''}
            {targetAndGivers}
          </Text>
        )}
      </View>
      {progress !== null && (
        <ProgressRing
          value={progress}
          size={76}
          stroke={8}
          color={chip}
          onInk={palette.onBand === WHITE}
          accessibilityLabel={t('give.percentOfTarget', {pct: percent ?? 0})}
        />
      )}
    </Spoken>
  );
}

const styles = StyleSheet.create({
  card: {
    ...noAutoDark,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.l,
    borderRadius: radius.cardL,
    overflow: 'hidden',
  },
  texts: {flex: 1, minWidth: 0, gap: space.s, alignItems: 'flex-start'},
  // With this radius, a chip of one line has round ends, and the corners of a higher chip don't cut into its text.
  chip: {maxWidth: '100%', paddingVertical: 5, paddingHorizontal: space.m, borderRadius: 15},
  raised: {fontFamily: font.extrabold, fontSize: 22, lineHeight: 28, color: color.white},
});
