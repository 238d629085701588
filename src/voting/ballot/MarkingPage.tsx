import {type ReactNode, useCallback, useEffect, useLayoutEffect, useRef, useState} from 'react';
import {type ScrollView, StyleSheet, Text, View} from 'react-native';
import {selectMandatoryUpdate, useUpdateStore} from '../../core/update/useUpdateStore';
import {
  approvalMaxOf,
  approvalMinOf,
  type Candidate,
  CandidateProfileSheet,
  candidateNameOf,
  type Election,
  rankOf,
} from '../../elections';
import {type Translate, useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {
  ActionButton,
  Button,
  Callout,
  Card,
  color,
  Eyebrow,
  GuardedSlot,
  HIDDEN_WHEN_ENLARGED,
  Screen,
  size,
  space,
  TopBar,
  Txt,
  useAnnounced,
  useIsEnlarged,
  useTopFirst,
  WhiteFooter,
} from '../../ui';
import {CandidateRow} from './CandidateRow';
import {LockNote} from './LockNote';
import {RaceProgress} from './RaceProgress';
import type {OpenBallot} from './useBallot';
import '../texts/ballot';

interface MarkingPageProps {
  ballot: OpenBallot;
  election: Election;
  pill?: ReactNode;
  note?: ReactNode;
  onLeave: () => void;
}

/** Shows one race of the ballot at a time, for marking. */
export function MarkingPage({ballot, election, pill, note, onLeave}: MarkingPageProps) {
  const {t, tPlural} = useT();
  const {kind, race, races, raceIndex, marks} = ballot;
  const update = useUpdateStore(selectMandatoryUpdate);
  const isEnlarged = useIsEnlarged();
  const [shownCandidate, setShownCandidate] = useState<Candidate | null>(null);
  const list = useRef<ScrollView>(null);
  useEffect(() => list.current?.scrollTo({y: 0, animated: false}), [raceIndex]);

  const marked = (race && marks[race.id]) ?? [];
  const max = approvalMaxOf(race);
  const missing = stillMissing(ballot, t);
  const notes = (
    <>
      {note}
      {/* This line stays, even without a text. Otherwise, the last tick that is needed would move the candidates at the end of
          the page, and they would ignore the next tick. */}
      {(missing || (kind === 'approval' && approvalMinOf(race) > 1)) && (
        <Txt variant="bodyS" align="center">
          {missing ?? '\u00a0'}
        </Txt>
      )}
    </>
  );
  // Announces the whole ranking, because removing one choice moves the others up.
  useAnnounced(kind === 'ranked' ? rankingText(race?.candidates ?? [], marked) : null);
  return (
    <Screen
      page={race?.id}
      scrollRef={list}
      header={
        <TopBar
          variant="stack"
          title={t('elections.ballot.title')}
          hasHeadingBelow
          subtitle={election.title}
          onBack={onLeave}
          right={pill && <View {...HIDDEN_WHEN_ENLARGED}>{pill}</View>}
          below={races.length > 1 && <RaceProgress ballot={ballot} />}
        />
      }
      footerStays
      footer={<Footer ballot={ballot} note={!isEnlarged && notes} mustUpdate={update !== null} />}
    >
      {/* Below a long list, the voter would see this message only after marking. */}
      {update && <Callout tone="signal">{t('elections.ballot.updateRequired')}</Callout>}
      {/* On a zoomed page, notes in the footer would leave no room for the candidates. */}
      {isEnlarged && notes}
      <View style={styles.heading}>
        <Eyebrow>
          {t('elections.ballot.positionKicker', {n: raceIndex + 1, instruction: instructionOf(ballot, t)})}
          {/* Without this number, a voter may overlook candidates below the end of a small screen. */}
          {race && (
            <Text>{`\u00a0· ${tPlural('elections.ballot.candidateCount', race.candidates.length)}`}</Text>
          )}
        </Eyebrow>
        <Txt variant="h1" accessibilityRole="header">
          {race?.title || t('elections.ballot.selectOne')}
        </Txt>
        {kind !== 'single' && (
          <Txt variant="bodyS" color={color.slate}>
            {kind === 'ranked' ? t('elections.ballot.rankHelp') : tickedLine(t, marked.length, max)}
          </Txt>
        )}
      </View>
      <GuardedSlot
        key={ballot.chosenIndex}
        contentKey={race?.candidates.map(({id}) => id).join()}
        style={styles.slot}
      >
        <Candidates ballot={ballot} marked={marked} onProfile={setShownCandidate} />
      </GuardedSlot>
      <LockNote lead={t('elections.ballot.secrecyLead')}>{t('elections.ballot.secrecyBallot')}</LockNote>
      <CandidateProfileSheet candidate={shownCandidate} onClose={() => setShownCandidate(null)} />
    </Screen>
  );
}

/** More candidates than a phone shows at once. */
const FIRST_ROWS = 8;

interface CandidatesProps {
  ballot: OpenBallot;
  marked: readonly string[];
  onProfile: (candidate: Candidate) => void;
}

function Candidates({ballot, marked, onProfile}: CandidatesProps) {
  const {t} = useT();
  const {kind, race} = ballot;
  const all = race?.candidates ?? [];
  const shown = useTopFirst(all, FIRST_ROWS);
  const latestBallot = useRef(ballot);
  useLayoutEffect(() => {
    latestBallot.current = ballot;
  });
  // This function stays the same, so a mark renders only the rows that it changes.
  const tap = useCallback((candidateId: string) => latestBallot.current.tap(candidateId), []);
  const rows = useMoveGuard();
  return (
    <>
      <View
        ref={rows}
        accessibilityRole={kind === 'single' ? 'radiogroup' : 'list'}
        accessibilityLabel={race?.title}
        style={styles.candidates}
      >
        {shown.map((candidate, index) => (
          <CandidateRow
            key={candidate.id}
            kind={kind}
            candidate={candidate}
            index={index}
            rank={rankOf(marked, candidate.id)}
            onTap={tap}
            onProfile={onProfile}
          />
        ))}
        {!all.length && (
          <Card>
            <Txt>{t('elections.ballot.noCandidates')}</Txt>
          </Card>
        )}
      </View>
      {/* Shown before the last candidates, these buttons would move away under the finger. */}
      {shown === all && kind === 'ranked' && (
        <View style={styles.rankButtons}>
          {marked.length > 0 && <RankButtons ballot={ballot} lastId={marked.at(-1)} />}
        </View>
      )}
    </>
  );
}

/** Returns the ranked candidates as a text such as "1. Zainab Chelimo, 2. Mutiso Rotich". */
const rankingText = (candidates: Candidate[], marked: readonly string[]) =>
  marked
    .map(id => candidates.find(candidate => candidate.id === id))
    .map((candidate, index) => `${index + 1}. ${candidate ? candidateNameOf(candidate) : ''}`)
    .join(', ');

/** Returns how the voter marks this race, such as "tick up to 3". */
function instructionOf({kind, race}: OpenBallot, t: Translate) {
  if (kind === 'single') return t('elections.ballot.instr.chooseOne');
  if (kind === 'ranked') return t('elections.ballot.instr.rank');
  const max = approvalMaxOf(race);
  if (max === null) return t('elections.ballot.instr.tickAny');
  return max === 1 ? t('elections.ballot.instr.tickOne') : t('elections.ballot.instr.tickUpTo', {max});
}

const tickedLine = (t: Translate, count: number, max: number | null) =>
  [
    max === null ? t('elections.ballot.ticked', {count}) : t('elections.ballot.tickedOf', {count, max}),
    t('elections.ballot.untickHelp'),
  ].join(' ');

/**
 * Returns what the voter must still do before the next step, or null. If a race just has no mark yet, she sees that
 * without a text.
 */
function stillMissing({kind, race, races, raceIndex, isComplete}: OpenBallot, t: Translate) {
  if (!isComplete[raceIndex]) {
    const min = approvalMinOf(race);
    return kind === 'approval' && min > 1 ? t('elections.ballot.tickAtLeast', {min}) : null;
  }
  // An earlier race is incomplete if the voter skipped it, or if her candidate has left the ballot.
  const incomplete = isComplete.indexOf(false);
  if (incomplete < 0 || raceIndex < races.length - 1) return null;
  const state = t('elections.ballot.segNotChosen');
  return t('elections.ballot.segmentA11y', {title: races[incomplete]!.title, n: incomplete + 1, state});
}

function RankButtons({ballot, lastId}: {ballot: OpenBallot; lastId: string | undefined}) {
  const {t} = useT();
  const {race, undoLast, startAgain} = ballot;
  const last = race?.candidates.find(({id}) => id === lastId);
  return (
    <View style={styles.buttons}>
      <Button
        size="m"
        variant="secondary"
        full={false}
        title={t('elections.ballot.undoLast')}
        accessibilityLabel={t('elections.ballot.undoLastA11y', {name: last ? candidateNameOf(last) : ''})}
        onPress={undoLast}
        style={styles.button}
      />
      <Button
        size="m"
        variant="secondary"
        full={false}
        title={t('elections.ballot.startAgain')}
        accessibilityLabel={t('elections.ballot.startAgainA11y', {
          title: race?.title || t('elections.ballot.thisRace'),
        })}
        onPress={startAgain}
        style={styles.button}
      />
    </View>
  );
}

function Footer({ballot, note, mustUpdate}: {ballot: OpenBallot; note: ReactNode; mustUpdate: boolean}) {
  const {t} = useT();
  const {kind, race, races, raceIndex, isComplete, isFull, goToRace, review} = ballot;
  const isEnlarged = useIsEnlarged();
  const max = approvalMaxOf(race);
  const [previousRace, nextRace] = [races[raceIndex - 1], races[raceIndex + 1]];
  const unfinished = races[isComplete.indexOf(false)];
  const reviewTitle = t(mustUpdate ? 'elections.ballot.updateToCast' : 'elections.ballot.review');
  const finishFirstLabel = () =>
    t(kind === 'single' ? 'elections.ballot.reviewChooseFirst' : 'elections.ballot.reviewFinishFirst', {
      title: unfinished?.title || t('elections.ballot.candidate'),
    });
  return (
    <WhiteFooter>
      {note}
      {/* In the footer, this note is in view wherever the refused tick is in a long list. */}
      <View style={!isFull && styles.away}>
        {isFull && max !== null && <Callout tone="signal">{t('elections.ballot.tickFull', {max})}</Callout>}
      </View>
      <View style={styles.buttons}>
        {previousRace && (
          <ActionButton
            variant="line"
            height={56}
            title={t('common.back')}
            accessibilityLabel={
              previousRace.title
                ? t('elections.ballot.backTo', {title: previousRace.title})
                : t('elections.ballot.prevPosition')
            }
            onPress={() => goToRace(raceIndex - 1)}
          />
        )}
        {nextRace ? (
          <ActionButton
            key="next"
            variant="green"
            height={56}
            icon="forward"
            title={t('elections.ballot.nextRace')}
            accessibilityLabel={
              nextRace.title
                ? t('elections.ballot.nextTo', {title: nextRace.title})
                : t('elections.ballot.nextPosition')
            }
            disabled={!isComplete[raceIndex]}
            onPress={() => goToRace(raceIndex + 1)}
            style={[styles.button, isEnlarged && {paddingHorizontal: 0}]}
          />
        ) : (
          <ActionButton
            key="review"
            height={56}
            icon="forward"
            title={reviewTitle}
            accessibilityLabel={mustUpdate || !unfinished ? reviewTitle : finishFirstLabel()}
            disabled={mustUpdate || unfinished !== undefined}
            onPress={review}
            style={styles.button}
          />
        )}
      </View>
    </WhiteFooter>
  );
}

const styles = StyleSheet.create({
  heading: {gap: space.xs},
  slot: {gap: space.sheetGap},
  candidates: {gap: 10},
  /** Keeps the room for "Undo last": when it disappears, the last candidates would move down under the finger. */
  rankButtons: {minHeight: size.buttonS},
  buttons: {flexDirection: 'row', gap: space.s},
  button: {flex: 1, paddingHorizontal: space.m},
  /** Cancels the gap below the empty view. */
  away: {marginBottom: -space.s},
});
