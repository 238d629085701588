import type {ReactNode} from 'react';
import {StyleSheet, View} from 'react-native';
import {useStepBack} from '../../core/navigation/useStepBack';
import {candidateNameOf, candidateNumberOf, type Election, isSharedName, nameSuffixOf} from '../../elections';
import {useT} from '../../i18n';
import {
  ActionButton,
  Button,
  Callout,
  Card,
  CardHeader,
  color,
  Eyebrow,
  Screen,
  space,
  TextLink,
  TopBar,
  Txt,
  type,
  useAnnounced,
  WhiteFooter,
} from '../../ui';
import {LockNote} from './LockNote';
import type {BallotRace} from './races';
import type {OpenBallot} from './useBallot';
import '../texts/ballot';
import '../../elections/texts/elections';
import '../../elections/texts/records';

interface ReviewPageProps {
  ballot: OpenBallot;
  election: Election;
  note?: ReactNode;
  onLeave: () => void;
}

/** Shows all marks, and casts them. Nothing can be changed while the ballot is being sent or its outcome is unknown. */
export function ReviewPage({ballot, election, note, onLeave}: ReviewPageProps) {
  const {t, tPlural} = useT();
  const {races, marks, isCasting, isOutcomeUnknown, isUpToDate, cast, checkAgain, isChecking, backToBallot} =
    ballot;
  const isLocked = isCasting || isOutcomeUnknown;
  const stepBack = () => {
    if (!isLocked) backToBallot();
  };
  // A ballot that is being sent or may have been recorded can't be changed, so going back leaves the page instead.
  useStepBack(!isLocked, stepBack);
  useAnnounced(isCasting ? t('common.sending') : null);
  // Announced after each "Check again": if the outcome is still unknown, nothing on the page changes. When the
  // voter returns from another page, the server is asked first: the ballot may have been recorded while she was away.
  useAnnounced(isOutcomeUnknown && isUpToDate && !isChecking ? t('elections.ballot.notKnownBody') : null);
  const marked = races.flatMap((race, index) => (marks[race.id]?.length ? {race, index} : []));

  return (
    <Screen
      // A new key scrolls to the top: after a long ballot, "Not known yet" would be out of sight.
      key={isOutcomeUnknown ? 'unknown' : 'review'}
      header={
        <TopBar
          variant="stack"
          title={t('elections.ballot.review')}
          hasHeadingBelow
          subtitle={election.title}
          onBack={isOutcomeUnknown ? onLeave : stepBack}
          backLabel={isOutcomeUnknown ? undefined : t('elections.ballot.backToBallot')}
        />
      }
      footer={
        <WhiteFooter>
          {!isLocked && note}
          {isOutcomeUnknown ? (
            <ActionButton
              key="look"
              leadingIcon="retry"
              title={t('elections.ballot.lookAgain')}
              loading={isChecking}
              onPress={checkAgain}
            />
          ) : (
            <>
              <ActionButton
                key="cast"
                variant="green"
                leadingIcon="ballot-box"
                title={t('elections.ballot.cast')}
                loading={isCasting}
                onPress={cast}
              />
              <Button
                variant="text"
                title={t('elections.ballot.goBackChange')}
                disabled={isCasting}
                onPress={stepBack}
              />
            </>
          )}
        </WhiteFooter>
      }
    >
      <View style={styles.heading}>
        <Eyebrow>{tPlural('elections.ballot.allChoices', marked.length)}</Eyebrow>
        <Txt variant="h1" accessibilityRole="header">
          {t(isOutcomeUnknown ? 'elections.ballot.notKnown' : 'elections.ballot.review')}
        </Txt>
        {!isOutcomeUnknown && <Txt color={color.slate}>{t('elections.ballot.checkEvery')}</Txt>}
      </View>
      {isOutcomeUnknown && <Callout tone="signal">{t('elections.ballot.notKnownBody')}</Callout>}
      <Card padding={18} style={styles.card}>
        <CardHeader title={t('elections.ballot.title')} note={t('elections.ballot.onlyYou')} />
        {marked.map(({race, index}) => (
          <RaceChoices
            key={race.id}
            race={race}
            marked={marks[race.id] ?? []}
            isRanked={ballot.kind === 'ranked'}
            onChange={isLocked ? undefined : () => backToBallot(index)}
          />
        ))}
      </Card>
      <LockNote lead={t('elections.ballot.secrecyLead')}>{t('elections.ballot.secrecyReview')}</LockNote>
    </Screen>
  );
}

interface RaceChoicesProps {
  race: BallotRace;
  marked: string[];
  isRanked: boolean;
  onChange?: () => void;
}

function RaceChoices({race, marked, isRanked, onChange}: RaceChoicesProps) {
  const {t} = useT();
  const title = race.title || t('elections.position');
  return (
    <View style={styles.race}>
      <View style={styles.choices}>
        <Txt variant="small" color={color.slate}>
          {isRanked ? t('elections.ballot.inOrder', {title}) : title}
        </Txt>
        {marked.map((id, index) => {
          const candidate = race.candidates.find(one => one.id === id);
          const name = candidate ? candidateNameOf(candidate) : t('elections.unknown');
          const isShared = isSharedName(name, race.candidates.map(candidateNameOf));
          const suffix = candidate && (isShared || candidateNumberOf(candidate)) && nameSuffixOf(candidate);
          return (
            <Txt key={id} variant="strong">
              {`${isRanked ? `${index + 1}.  ` : ''}${name}`}
              {suffix && (
                <Txt variant="bodyS" color={color.slate}>
                  {`  ${suffix.replace(' ', '\u00a0')}`}
                </Txt>
              )}
            </Txt>
          );
        })}
      </View>
      {onChange && (
        <TextLink
          label={t('elections.ballot.change')}
          accessibilityLabel={t('elections.ballot.changeTitle', {title})}
          onPress={onChange}
          textStyle={[type.link, {color: color.brandDeep}]}
        />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  heading: {gap: space.xs},
  card: {gap: space.m},
  race: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingTop: space.m,
    borderTopWidth: 1,
    borderTopColor: color.divider,
  },
  choices: {flex: 1, minWidth: 0, gap: 2},
});
