import {StyleSheet, View} from 'react-native';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {asNumber} from '../../../core/readers';
import {useT} from '../../../i18n';
import {fmtNum} from '../../../i18n/numbers';
import {color, space, Txt, type, useShortWindow} from '../../../ui';
import {jobWords} from '../../sending/jobWords';
import {useAnnouncedState} from '../../sending/useAnnouncedState';
import '../texts/day';
import '../texts/home';

/** Below this screen height, the box is flatter, so that all keys of the number pad fit above "Send". */
export const COMPACT_BOX_BELOW = 720;

interface TurnoutBoxProps {
  /** Null while nothing is typed. */
  voters: number | null;
  /** True if `voters` is more than are registered at the station. */
  isTooMany: boolean;
  /** The last turnout that was reported from this page. It may still wait for signal. */
  job: QueueJob | null;
  /** What else there is to say about the number, if there is no room for it below the box. */
  line: TurnoutLineProps | null;
}

/**
 * Shows the number that is being typed. Before the first digit, it shows the last reported number and whether that has
 * arrived, so that the agent needn't scroll to see it.
 */
export function TurnoutBox({voters, isTooMany, job, line}: TurnoutBoxProps) {
  const {t} = useT();
  const isShort = useShortWindow(COMPACT_BOX_BELOW);
  const shownJob = voters === null ? job : null;
  const shown = shownJob ? asNumber(shownJob.fields.votersSoFar) : voters;
  const number = shown === null ? t('agent.turnout.noNumber') : t('agent.post.voters', {n: shown});
  const state = shownJob && jobWords(shownJob).label;
  const spoken = state ? `${number}. ${state}` : number;
  useAnnouncedState(shownJob, spoken);
  return (
    <View
      accessible
      accessibilityLabel={state && line?.isWrong ? `${spoken}. ${line.text}` : spoken}
      style={[styles.box, isShort && styles.short, isTooMany && {borderColor: color.neg}]}
    >
      <View style={isShort && styles.shortWords}>
        {state && line?.isWrong ? (
          <TurnoutLine isWrong text={`${state}. ${line.text}`} />
        ) : state ? (
          <Txt variant="strong" color={shownJob?.rejected ? color.signalDeep : color.slate}>
            {state}
          </Txt>
        ) : line?.text ? (
          <TurnoutLine {...line} />
        ) : (
          <Txt color={color.slate} align="center">
            {t('agent.turnout.soFar')}
          </Txt>
        )}
      </View>
      <Txt
        variant="h1L"
        color={shown === null ? color.track : shownJob ? color.slate : color.ink}
        style={[styles.number, isShort && styles.shortNumber]}
      >
        {fmtNum(shown ?? 0)}
      </Txt>
    </View>
  );
}

interface TurnoutLineProps {
  text: string | null;
  /** True if the number was refused or is too high. */
  isWrong: boolean;
}

/** Says how many are registered at the station, or why the number is wrong. */
export const TurnoutLine = ({text, isWrong}: TurnoutLineProps) => (
  <Txt
    // In small letters, a long reason is hardly higher than the line that takes its place.
    variant={isWrong ? 'small' : 'body'}
    accessibilityRole={isWrong ? 'alert' : undefined}
    color={isWrong ? color.signalDeep : color.slate}
    style={{minHeight: type.body.lineHeight}}
  >
    {text}
  </Txt>
);

const styles = StyleSheet.create({
  box: {
    minHeight: 96,
    paddingVertical: 2,
    paddingHorizontal: space.s,
    borderRadius: 22,
    borderWidth: 2,
    borderColor: color.ink,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  short: {
    minHeight: 52,
    borderRadius: 16,
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignContent: 'center',
    justifyContent: 'flex-end',
    columnGap: space.s,
    paddingHorizontal: space.m,
  },
  // The text is beside the number if there is room, otherwise above it.
  shortWords: {flex: 1, minWidth: 100},
  number: {fontSize: 52, lineHeight: 62, fontVariant: ['tabular-nums']},
  shortNumber: {fontSize: 36, lineHeight: 42},
});
