import {StyleSheet, View} from 'react-native';
import {type TextKey, useT} from '../../i18n';
import {Card, color, space, Txt} from '../../ui';
import {Spoken} from '../../ui/Spoken';
import type {CheckState, ReviewCheck} from '../review/reviewChecks';
import '../texts/checks';
import {type ChipTone, ReviewChip} from './ReviewChip';

interface StateLook {
  chip: TextKey;
  tone: ChipTone;
  /** What a screen reader says for this state. */
  words: TextKey;
}

const STATES: Record<CheckState, StateLook> = {
  passed: {chip: 'kyc.chip.passed', tone: 'brand', words: 'kyc.state.passed'},
  agrees: {chip: 'kyc.chip.agrees', tone: 'brand', words: 'kyc.state.agrees'},
  done: {chip: 'kyc.chip.done', tone: 'brand', words: 'kyc.state.done'},
  setUp: {chip: 'kyc.chip.setUp', tone: 'brand', words: 'kyc.state.setUp'},
  officer: {chip: 'kyc.chip.officer', tone: 'outline', words: 'kyc.state.officer'},
  failed: {chip: 'kyc.chip.failed', tone: 'danger', words: 'kyc.state.failed'},
  checking: {chip: 'kyc.chip.checking', tone: 'amber', words: 'kyc.state.checking'},
  waiting: {chip: 'kyc.chip.waiting', tone: 'soft', words: 'kyc.state.waiting'},
  notRun: {chip: 'kyc.chip.notRun', tone: 'dashed', words: 'kyc.state.notRun'},
  readOnPhone: {chip: 'kyc.chip.readOnPhone', tone: 'soft', words: 'kyc.state.readOnPhone'},
};

/** Lists what the server has checked, each check with its outcome. */
export function CheckList({checks}: {checks: ReviewCheck[]}) {
  const {t} = useT();
  return (
    <Card padding={0}>
      {checks.map(({key, title, question, state, note}, index) => {
        const {chip, tone, words} = STATES[state];
        const spoken = `${title}: ${t(words)}. ${question}${note ? ` ${note}` : ''}`;
        return (
          <Spoken key={key} label={spoken} style={[styles.row, index > 0 && styles.divided]}>
            <View style={[styles.words, note && styles.noted]}>
              <Txt variant="strongS">{title}</Txt>
              {note && (
                <Txt variant="small" color={color.slate}>
                  {note}
                </Txt>
              )}
            </View>
            <ReviewChip label={t(chip)} tone={tone} style={styles.chip} />
          </Spoken>
        );
      })}
    </Card>
  );
}

const MIN_NOTE_WIDTH = 170;

const styles = StyleSheet.create({
  row: {
    minHeight: 56,
    flexDirection: 'row',
    // Beside a long chip, a note would become too narrow to read: the chip then wraps below it.
    flexWrap: 'wrap',
    alignContent: 'center',
    alignItems: 'center',
    columnGap: space.m,
    rowGap: 6,
    padding: 10,
    paddingHorizontal: space.l,
  },
  divided: {borderTopWidth: 1, borderTopColor: color.divider},
  words: {flex: 1, minWidth: 0, gap: 2},
  noted: {minWidth: MIN_NOTE_WIDTH},
  chip: {alignSelf: 'center'},
});
