import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, Icon, IconBadge, type IconName, SectionHeader, Spoken, space, Txt} from '../../ui';
import '../texts/detail';

interface ChecksProps {
  isVerified: boolean;
  /** Null while unknown. */
  hasVoted: boolean | null;
  /** True if voting is open and the member hasn't voted yet. */
  mayVoteNow: boolean;
  notes: string[];
}

/** Shows the member's steps to the ballot: what is done, and what comes next. */
export function Checks({isVerified, hasVoted, mayVoteNow, notes}: ChecksProps) {
  const {t} = useT();
  const title = hasVoted
    ? 'elections.detail.ballotIsIn'
    : !isVerified
      ? 'elections.detail.verifyToVote'
      : hasVoted === null
        ? 'elections.detail.yourBallot'
        : 'elections.detail.youCanVote';
  const todo = hasVoted === null ? 'unknown' : 'later';
  return (
    <>
      <SectionHeader variant="title" title={t(title)} />
      <Card padding={18} style={styles.card}>
        <Check
          icon="id-card"
          state={isVerified ? 'done' : 'next'}
          title={t('elections.detail.check.identity')}
          body={t(isVerified ? 'elections.detail.check.identityDone' : 'elections.detail.check.identityTodo')}
        />
        <Check
          icon="face-scan"
          state={hasVoted ? 'done' : mayVoteNow && isVerified ? 'next' : todo}
          title={t('elections.detail.check.face')}
          body={t('elections.detail.check.faceBody')}
        />
        <Check
          icon="ballot-box"
          state={hasVoted ? 'done' : todo}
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

interface CheckProps {
  icon: IconName;
  state: keyof typeof TONES;
  title: string;
  body: string;
}

function Check({icon, state, title, body}: CheckProps) {
  const {t} = useT();
  const isDone = state === 'done';
  const spoken = t(SPOKEN[state], {title, body});
  return (
    <Spoken label={spoken} style={styles.check}>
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
  check: {flexDirection: 'row', alignItems: 'center', gap: space.m},
  texts: {flex: 1, minWidth: 0, gap: 2},
  note: {borderTopWidth: 1, borderTopColor: color.divider, paddingTop: space.m},
});
