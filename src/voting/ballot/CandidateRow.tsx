import {memo} from 'react';
import {Pressable, StyleSheet, Text, View} from 'react-native';
import {
  type BallotKind,
  type Candidate,
  CandidatePhoto,
  candidateNameOf,
  candidateNumberOf,
  candidatePartyOf,
  spokenCandidate,
} from '../../elections';
import {useT} from '../../i18n';
import {ordinal} from '../../i18n/numbers';
import {
  color,
  font,
  HIDDEN_WHEN_ENLARGED,
  Icon,
  IconButton,
  OWN_LINE_WHEN_ENLARGED,
  radius,
  space,
  TILE_TONES,
  Txt,
  type,
} from '../../ui';
import '../texts/ballot';
import '../../elections/texts/elections';

interface CandidateRowProps {
  kind: BallotKind;
  candidate: Candidate;
  /** The candidate's index in the list, which sets the colour behind her photo. */
  index: number;
  /** 1 for the first mark; null if this candidate isn't marked. */
  rank: number | null;
  onTap: (candidateId: string) => void;
  onProfile: (candidate: Candidate) => void;
}

const PHOTO_TONES = [TILE_TONES.violet, TILE_TONES.blue, TILE_TONES.amber, TILE_TONES.coral];
const ROLES = {single: 'radio', approval: 'checkbox', ranked: 'button'} as const;

export const CandidateRow = memo(function CandidateRow({
  kind,
  candidate,
  index,
  rank,
  onTap,
  onProfile,
}: CandidateRowProps) {
  const {t} = useT();
  const name = candidateNameOf(candidate);
  const ballotNumber = candidateNumberOf(candidate);
  const isMarked = rank !== null;
  const nth = rank === null ? '' : ordinal(rank);
  const rankText = isMarked ? t('elections.ballot.nthChoice', {nth}) : t('elections.ballot.notRanked');
  const markText = {
    single: t('elections.ballot.yourChoice'),
    approval: t('elections.ballot.tickedMark'),
    ranked: t('elections.ballot.yourNthChoice', {nth}),
  };
  const line = isMarked ? markText[kind] : candidatePartyOf(candidate);
  return (
    <View role={kind === 'single' ? undefined : 'listitem'} style={[styles.row, isMarked && styles.marked]}>
      <Pressable
        accessibilityRole={ROLES[kind]}
        accessibilityLabel={spokenCandidate(candidate) + (kind === 'ranked' ? `, ${rankText}` : '')}
        accessibilityState={kind === 'ranked' ? undefined : {checked: isMarked}}
        onPress={() => onTap(candidate.id)}
        {...OWN_LINE_WHEN_ENLARGED}
        style={styles.choice}
      >
        <View {...HIDDEN_WHEN_ENLARGED}>
          <CandidatePhoto
            candidate={candidate}
            size={48}
            background={PHOTO_TONES[index % PHOTO_TONES.length]!.tint}
            color={color.ink}
          />
        </View>
        <View style={styles.texts}>
          <Txt variant="strong">{name}</Txt>
          {ballotNumber && (
            <Txt variant="small" color={color.slate}>
              {t('elections.ballotNo', {no: ballotNumber})}
            </Txt>
          )}
          {line !== '' && (
            <Txt
              variant="small"
              numberOfLines={isMarked ? 2 : 1}
              color={isMarked ? color.brandDeep : color.slate}
              style={isMarked && {fontFamily: font.bold}}
            >
              {line}
            </Txt>
          )}
        </View>
        <Mark kind={kind} rank={rank} />
      </Pressable>
      <IconButton
        icon="info"
        onInk={false}
        accessibilityLabel={t('elections.ballot.profileOf', {name})}
        onPress={() => onProfile(candidate)}
      />
    </View>
  );
});

const Mark = ({kind, rank}: {kind: BallotKind; rank: number | null}) => (
  <View
    aria-hidden
    style={[styles.mark, kind === 'approval' && {borderRadius: 8}, rank !== null && styles.markOn]}
  >
    {rank !== null &&
      (kind === 'ranked' ? (
        <Text style={styles.rank}>{rank}</Text>
      ) : (
        <Icon name="check" size={20} strokeWidth={3} color={color.ink} />
      ))}
  </View>
);

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingRight: space.s,
    borderWidth: 2,
    borderRadius: radius.card,
    borderColor: color.cardLine,
    backgroundColor: color.white,
  },
  marked: {borderColor: color.brand, backgroundColor: color.mintSoft},
  choice: {
    flex: 1,
    minWidth: 0,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 76,
    paddingVertical: 10,
    paddingLeft: 14,
    paddingRight: space.xs,
  },
  texts: {flex: 1, minWidth: 0},
  mark: {
    width: 32,
    height: 32,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: color.accentGrey,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  markOn: {borderColor: color.brand, backgroundColor: color.brand},
  rank: {...type.strongS, fontFamily: font.extrabold, color: color.ink},
});
