import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, Icon, IconBadge, type IconName, SectionHeader, Spoken, space, Txt} from '../../ui';
import '../texts/detail';

interface StepsToVoteProps {
  isVerified: boolean;
  /** Null while unknown. */
  hasVoted: boolean | null;
  /** True if voting is open and the member hasn't voted yet, even if she must verify her identity first. */
  isBallotOpen: boolean;
  notes: string[];
}

/** Shows the member's steps to the ballot: what is done, and what comes next. */
export function StepsToVote({isVerified, hasVoted, isBallotOpen, notes}: StepsToVoteProps) {
  const {t} = useT();
  const title = hasVoted
    ? 'elections.detail.ballotIsIn'
    : !isVerified
      ? 'elections.detail.verifyToVote'
      : hasVoted === null
        ? 'elections.detail.yourBallot'
        : 'elections.detail.youCanVote';
  const stateBeforeVoting = hasVoted === null ? 'unknown' : 'later';
  return (
    <>
      <SectionHeader variant="title" title={t(title)} />
      <Card padding={18} style={styles.card}>
        <Step
          icon="id-card"
          state={isVerified ? 'done' : 'next'}
          title={t('elections.detail.check.identity')}
          body={t(isVerified ? 'elections.detail.check.identityDone' : 'elections.detail.check.identityTodo')}
        />
        <Step
          icon="face-scan"
          state={hasVoted ? 'done' : isBallotOpen && isVerified ? 'next' : stateBeforeVoting}
          title={t('elections.detail.check.face')}
          body={t('elections.detail.check.faceBody')}
        />
        <Step
          icon="ballot-box"
          state={hasVoted ? 'done' : stateBeforeVoting}
          title={t('elections.detail.check.ballot')}
          body={t(
            hasVoted
              ? 'elections.detail.check.ballotDone'
              : hasVoted === null
                ? 'elections.detail.check.ballotUnknown'
                : 'elections.detail.check.ballotTodo',
          )}
        />
        {notes.map(note => (
          <Txt key={note} variant="bodyS" color={color.slate} style={styles.note}>
            {note}
          </Txt>
        ))}
      </Card>
    </>
  );
}

const TONES = {done: 'green', next: 'ink', later: 'fog', unknown: 'fog'} as const;
const SPOKEN = {
  done: 'elections.detail.check.doneA11y',
  next: 'elections.detail.check.todoA11y',
  later: 'elections.detail.check.todoA11y',
  unknown: 'elections.detail.check.unknownA11y',
} as const;

interface StepProps {
  icon: IconName;
  state: keyof typeof TONES;
  title: string;
  body: string;
}

function Step({icon, state, title, body}: StepProps) {
  const {t} = useT();
  const isDone = state === 'done';
  const spoken = t(SPOKEN[state], {title, body});
  return (
    <Spoken label={spoken} style={styles.step}>
      <IconBadge
        size={48}
        icon={icon}
        tone={TONES[state]}
        iconColor={TONES[state] === 'fog' ? color.ink : undefined}
      />
      <View style={styles.texts}>
        <Txt variant="strong">{title}</Txt>
        <Txt variant="bodyS" color={color.slate}>
          {body}
        </Txt>
      </View>
      {isDone && <Icon name="check" color={color.brandDeep} strokeWidth={2.8} />}
    </Spoken>
  );
}

const styles = StyleSheet.create({
  card: {gap: space.l},
  step: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  texts: {flex: 1, minWidth: 0, gap: 2},
  note: {borderTopWidth: 1, borderTopColor: color.divider, paddingTop: space.m},
});
