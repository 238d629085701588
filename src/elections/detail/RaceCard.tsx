import {Pressable, StyleSheet, Text, View} from 'react-native';
import {useT} from '../../i18n';
import {Card, color, font, Icon, Monogram, Pill, size, space, Txt, type} from '../../ui';
import {
  candidateNameOf,
  candidateNumberOf,
  candidatePartyOf,
  spokenCandidate,
} from '../candidates/candidates';
import type {Candidate} from '../records';
import type {Race} from './races';
import '../texts/detail';
import '../texts/elections';

interface RaceCardProps {
  race: Race;
  /** The race's number on the ballot paper, from 1. */
  raceNumber: number;
  isOpen: boolean;
  onToggle: () => void;
  onCandidate: (candidate: Candidate) => void;
}

/** One race with its candidates, folded until the member opens it. */
export function RaceCard({race, raceNumber, isOpen, onToggle, onCandidate}: RaceCardProps) {
  const {t, tPlural} = useT();
  const {title, seats, candidates} = race;
  return (
    <Card padding={0} style={styles.card}>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={tPlural('elections.detail.posA11y', candidates.length, {
          n: raceNumber,
          title,
          seats,
        })}
        accessibilityState={{expanded: isOpen}}
        accessibilityHint={t(isOpen ? 'elections.detail.foldNames' : 'elections.detail.showNames')}
        onPress={onToggle}
        style={styles.header}
      >
        <RaceNumber number={raceNumber} open={isOpen} />
        <View style={styles.words}>
          <Txt variant="rowTitle" style={styles.title}>
            {title}
          </Txt>
          <Pill
            tone="grey"
            label={t('elections.detail.pickPill', {count: candidates.length, seats})}
            style={{alignSelf: 'center'}}
          />
        </View>
        {!isOpen && <Icon name="chevron" color={color.ink3} />}
      </Pressable>
      {isOpen &&
        candidates.map(candidate => (
          <CandidateRow key={candidate.id} candidate={candidate} onPress={() => onCandidate(candidate)} />
        ))}
    </Card>
  );
}

const RaceNumber = ({number, open}: {number: number; open: boolean}) => (
  <View aria-hidden style={[styles.number, {backgroundColor: open ? color.ink : color.fog}]}>
    <Text style={[styles.numberText, {color: open ? color.white : color.ink}]}>{number}</Text>
  </View>
);

function CandidateRow({candidate, onPress}: {candidate: Candidate; onPress: () => void}) {
  const {t} = useT();
  const name = candidateNameOf(candidate);
  const party = candidatePartyOf(candidate);
  const ballotNumber = candidateNumberOf(candidate);
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={spokenCandidate(candidate) + t('elections.detail.openProfileA11y')}
      onPress={onPress}
      style={({pressed}) => [styles.candidate, pressed && {opacity: 0.7}]}
    >
      <Monogram shape="round" size={44} name={name} />
      <View style={styles.grow}>
        <Txt variant="strong">{name}</Txt>
        {party !== '' && (
          <Txt variant="bodyS" color={color.slate}>
            {party}
          </Txt>
        )}
      </View>
      {ballotNumber && (
        <Txt variant="bodyS" color={color.slate} style={{fontVariant: ['tabular-nums']}}>
          {t('elections.no', {no: ballotNumber})}
        </Txt>
      )}
      <Icon name="chevron" size={18} color={color.ink3} />
    </Pressable>
  );
}

const styles = StyleSheet.create({
  card: {overflow: 'hidden'},
  header: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 68,
    paddingVertical: space.m,
    paddingHorizontal: space.l,
  },
  grow: {flex: 1, minWidth: 0},
  /** Wraps, so that the label moves below a long title instead of breaking its words. */
  words: {flex: 1, minWidth: 0, flexDirection: 'row', flexWrap: 'wrap', gap: space.xs},
  title: {flexGrow: 1, flexShrink: 1},
  number: {width: 36, height: 36, borderRadius: 12, alignItems: 'center', justifyContent: 'center'},
  numberText: {...type.strongS, fontFamily: font.extrabold, fontVariant: ['tabular-nums']},
  candidate: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: size.rowL - 8,
    paddingVertical: 10,
    paddingHorizontal: space.l,
    borderTopWidth: 1,
    borderTopColor: color.divider,
  },
});
