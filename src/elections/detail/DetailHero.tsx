import {useNavigation} from '@react-navigation/native';
import {StyleSheet, View} from 'react-native';
import {useClock} from '../../core/useClock';
import {type Translate, useT} from '../../i18n';
import {fmtDayTime, fmtTime, isSameDay, validDate} from '../../i18n/dates';
import {ActionButton, ActionHero, color, Pill, space, Txt} from '../../ui';
import {typeTextOf} from '../list/facts';
import {StatBox, StatRow} from '../pieces/StatBoxes';
import type {Election} from '../records';
import {COUNTING_STATUSES, RESULT_STATUSES, statusOf} from '../statuses';
import {isToday, timeLeft, timelineOf, votingClosesOf, votingOpensOf} from '../votingTimes';
import type {VoteOffer} from './voteOffer';
import '../texts/detail';
import '../texts/elections';
import '../texts/records';

interface DetailHeroProps {
  election: Election;
  /** Null while unknown. */
  raceCount: number | null;
  candidateCount: number | null;
  offer: VoteOffer;
  /** True if the server says that the member isn't on the roll. */
  isNotOnRoll: boolean;
}

/** Shows what the election is, when it opens or closes, and what the member can do in it now. */
export function DetailHero({election, raceCount, candidateCount, offer, isNotOnRoll}: DetailHeroProps) {
  const {t} = useT();
  const now = useClock();
  const timeline = timelineOf(election);
  const [opens, closes] = [votingOpensOf(timeline), votingClosesOf(timeline)];
  const isOpen = election.status === 'VOTING_OPEN';
  const isComing = statusOf(election.status).group === 'upcoming';
  const left = isOpen ? timeLeft(closes, now) : isComing ? timeLeft(opens, now) : null;
  const lines = [windowLine(opens, closes, t), stateLine(election.status, t)].filter(Boolean);
  return (
    <ActionHero
      chip={isOpen ? openChip(closes, t) : statusOf(election.status).label}
      chipDot={isOpen}
      tags={isOpen && isToday(closes) && <Pill tone="warm" label={t('elections.closesToday')} />}
      title={election.title ?? ''}
      line={[election.organization?.name, typeTextOf(election)].filter(Boolean).join(' · ') || undefined}
    >
      <View style={styles.facts}>
        <StatRow>
          {left && <StatBox label={t(isOpen ? 'elections.closesIn' : 'elections.opensIn')} value={left} />}
          <StatBox label={t('elections.positions')} value={String(raceCount ?? '—')} />
          <StatBox label={t('elections.candidates')} value={String(candidateCount ?? '—')} />
        </StatRow>
        {lines.map(line => (
          <Txt key={line} variant="bodyS" color={color.onBrandMuted}>
            {line}
          </Txt>
        ))}
        {isNotOnRoll && <Txt variant="strongS">{t('elections.detail.notOnRoll')}</Txt>}
        <VoteAction electionId={election.id} offer={offer} />
      </View>
    </ActionHero>
  );
}

function VoteAction({electionId, offer}: {electionId: string; offer: VoteOffer}) {
  const {t} = useT();
  const navigation = useNavigation();
  if (offer === null) return null;
  if (offer === 'cannotCast') return <Txt variant="strongS">{t('elections.cannotCast')}</Txt>;
  const actions = {
    vote: {
      title: t('elections.detail.recheckAndVote'),
      leadingIcon: 'face-scan',
      onPress: () => navigation.navigate('ReVerification', {electionId}),
    },
    verify: {
      title: t('elections.detail.verifyIdentity'),
      leadingIcon: 'id-card',
      onPress: () => navigation.navigate('Identity', {screen: 'KYCHome', pop: true}),
    },
    receipt: {
      title: t('elections.detail.viewYourReceipt'),
      leadingIcon: 'receipt',
      onPress: () => navigation.navigate('Receipts'),
    },
  } as const;
  return <ActionButton height={56} {...actions[offer]} />;
}

function openChip(closes: string | null, t: Translate) {
  const when = isToday(closes) ? t('elections.todayAt', {time: fmtTime(closes)}) : fmtDayTime(closes);
  return when ? t('elections.detail.chipCloses', {when}) : t('elections.openNow');
}

function windowLine(opens: string | null, closes: string | null, t: Translate) {
  const from = validDate(opens);
  if (!from) return null;
  const to = validDate(closes);
  const isOneDay = isSameDay(from, to);
  const ends = [fmtDayTime(from), isOneDay ? fmtTime(to) : fmtDayTime(to)];
  return t('elections.detail.window', {when: ends.filter(Boolean).join(' – ')});
}

function stateLine(status = '', t: Translate) {
  if (status === 'VOTING_OPEN') return t('elections.sealed');
  if (COUNTING_STATUSES.includes(status)) return t('elections.receipt.countingLine');
  if (!RESULT_STATUSES.includes(status)) return null;
  return t(
    status === 'CERTIFIED' ? 'elections.detail.resultsCertified' : 'elections.detail.resultsProvisional',
  );
}

const styles = StyleSheet.create({facts: {gap: space.m}});
