import type {ComponentProps} from 'react';
import {usePreloadedFaceDetection} from '../../core/camera/usePreloadedFaceDetection';
import {useClock} from '../../core/useClock';
import {type Translate, useT} from '../../i18n';
import {fmtDayTime, fmtTime, validDate} from '../../i18n/dates';
import {ActionHero, BallotBoxIllustration, Pill} from '../../ui';
import {appCanCast} from '../ballotRules';
import type {Election} from '../records';
import type {Participation} from '../voterStatuses';
import {isToday, timeLeft, timelineOf, votingClosesOf, votingOpensOf} from '../votingTimes';
import type {HomeLinks} from './useHomeLinks';
import '../texts/home';

interface HeroCardProps {
  election: Election | null;
  /** Null until the server has answered, or if there is no election. */
  participation: Participation | null;
  /** The number of races, loaded only if the election has no closing time. */
  raceCount: number | null;
  isVerifiedToVote: boolean;
  /** True if the member's identity is verified or in review. */
  identitySent: boolean;
  links: HomeLinks;
}

/** The card that says what the member should do now. */
export function HeroCard(card: HeroCardProps) {
  const {t, tPlural} = useT();
  const now = useClock();
  const {election, participation, raceCount, links} = card;
  // The face check comes before the ballot.
  usePreloadedFaceDetection(canVoteNow(card));
  if (!election) return <NoElection {...card} />;
  if (election.status !== 'VOTING_OPEN') {
    return (
      <ActionHero
        chip={t(election.status === 'REGISTRATION_OPEN' ? 'home.hero.nominationsOpen' : 'home.hero.comingUp')}
        chipDot={false}
        title={election.title ?? ''}
        line={opensLine(election, now, t)}
        illustration={<BallotBoxIllustration />}
        action={{label: t('home.hero.readElection'), onPress: () => links.election(election.id)}}
      />
    );
  }
  const line =
    participation === 'unknown'
      ? t('home.hero.statusUnknown')
      : (closesLine(election, now, t) ?? (raceCount ? tPlural('home.positions', raceCount) : undefined));
  return (
    <ActionHero
      chip={t('home.hero.votingOpen')}
      tags={participation === 'voted' && <Pill tone="white" icon="check" label={t('home.hero.youVoted')} />}
      title={election.title ?? ''}
      line={line}
      illustration={<BallotBoxIllustration />}
      action={votingAction(election, card, t)}
    />
  );
}

function NoElection({identitySent, links}: HeroCardProps) {
  const {t} = useT();
  if (identitySent) {
    return (
      <ActionHero
        title={t('home.hero.noneTitle')}
        line={t('home.hero.noneLine')}
        illustration={<BallotBoxIllustration />}
        action={{label: t('home.hero.seeElections'), onPress: links.elections}}
      />
    );
  }
  return (
    <ActionHero
      chip={t('nav.identity')}
      chipDot={false}
      title={t('home.hero.verifyTitle')}
      line={t('home.hero.verifyLine')}
      action={{label: t('home.hero.verifyToVote'), onPress: links.identity}}
    />
  );
}

function opensLine(election: Election, now: number, t: Translate) {
  const opens = votingOpensOf(timelineOf(election));
  const left = timeLeft(opens, now);
  if (left) return t('home.hero.opensIn', {left});
  return validDate(opens) ? t('home.hero.opensAt', {when: fmtDayTime(opens)}) : t('home.hero.dateNotSet');
}

function closesLine(election: Election, now: number, t: Translate) {
  const closes = votingClosesOf(timelineOf(election));
  const left = timeLeft(closes, now);
  if (left) return t('home.hero.closesIn', {left});
  if (!validDate(closes)) return null;
  return isToday(closes)
    ? t('home.hero.closesToday', {time: fmtTime(closes)})
    : t('home.hero.closesAt', {when: fmtDayTime(closes)});
}

const canVoteNow = ({election, participation, isVerifiedToVote}: HeroCardProps) =>
  election?.status === 'VOTING_OPEN' &&
  participation === 'notVoted' &&
  isVerifiedToVote &&
  appCanCast(election);

function votingAction(
  election: Election,
  card: HeroCardProps,
  t: Translate,
): ComponentProps<typeof ActionHero>['action'] {
  const {participation, isVerifiedToVote, links} = card;
  if (participation === 'voted') return {label: t('home.hero.viewReceipt'), onPress: links.receipts};
  if (canVoteNow(card)) {
    return {
      label: t('home.hero.voteNow'),
      accessibilityHint: t('home.hero.voteNowHint'),
      onPress: () => links.vote(election.id),
    };
  }
  // If a verified member can't vote, the election's page says why: she isn't on the roll, or this app doesn't know the
  // voting method.
  if (participation === null || participation === 'unknown' || isVerifiedToVote) {
    return {label: t('home.hero.openElection'), onPress: () => links.election(election.id)};
  }
  return {
    label: t('home.hero.verifyToVote'),
    accessibilityHint: t('home.hero.verifyHint'),
    onPress: links.identity,
  };
}
