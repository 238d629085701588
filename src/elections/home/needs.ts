import type {UpdateInfo} from '../../core/update/updateInfo';
import {tr, trPlural} from '../../i18n';
import {fmtDayTime, fmtTime, validDate} from '../../i18n/dates';
import type {UnreadCounts} from '../../messaging';
import {by, closesAt} from '../order';
import type {Election} from '../records';
import {couldNotCheck, type VoterRecord, type VoterRecords} from '../voterStatuses';
import {isToday, timelineOf, votingClosesOf} from '../votingTimes';
import type {HomeLinks} from './useHomeLinks';
import '../texts/home';

/** One thing that the member should do or read, shown as a row. */
export interface NeedItem {
  key: string;
  badge: Badge;
  title: string;
  subtitle: string | null;
  onPress: () => void;
}

type Badge =
  | {glyph: 'elections' | 'identity' | 'messages'}
  | {icon: 'shield-check' | 'ticket' | 'download'; tone: 'violet' | 'coral' | 'blue'};

/** How urgent something is; the lowest comes first. */
const RANK = {today: 0, soon: 1, unread: 2, inReview: 3, whenever: 4};

interface Ranked extends NeedItem {
  rank: number;
  deadline?: number;
}

/** All that the list of needs depends on. */
export interface MemberState {
  elections: readonly Election[];
  records: VoterRecords;
  kycStatus: string | undefined;
  unread: UnreadCounts | null;
  /** How many of the unread messages are surely from the organisation. Others may be from members. */
  unreadFromDesk: number;
  organisation: string | null;
  update: UpdateInfo | null;
}

/** Returns what the member should do or read, the most urgent first. */
export function needsOf(member: MemberState, links: HomeLinks): NeedItem[] {
  const items = [
    ...ballotNeeds(member, links),
    ...identityNeeds(member, links),
    ...unreadNeeds(member, links),
    ...updateNeeds(member, links),
  ];
  return items.sort(
    by(
      ({rank}) => rank,
      ({deadline}) => deadline ?? Number.POSITIVE_INFINITY,
    ),
  );
}

function ballotNeeds({elections, records}: MemberState, links: HomeLinks): Ranked[] {
  // Elections whose voter status is still loading are listed too: if one were missing, the member would think that she
  // has voted in it.
  const open = elections.filter(
    ({id, status}) =>
      status === 'VOTING_OPEN' && !['voted', 'notOnRoll'].includes(records[id]?.participation ?? 'unknown'),
  );
  return open.map(election => {
    const closes = votingClosesOf(timelineOf(election));
    return {
      key: `vote-${election.id}`,
      rank: isToday(closes) ? RANK.today : RANK.soon,
      deadline: closesAt(election),
      badge: {glyph: 'elections'},
      ...ballotWords(election, records[election.id], closes),
      onPress: () => links.election(election.id),
    };
  });
}

function ballotWords({title}: Election, record: VoterRecord | undefined, closes: string | null) {
  const [time, when] = [fmtTime(closes), fmtDayTime(closes)];
  // A member who may have voted already isn't told to vote.
  const isUnknown = !record || record.participation === 'unknown';
  const races = record?.status?.totalPositions;
  const note = !record
    ? tr('home.needs.checking')
    : couldNotCheck(record)
      ? tr('home.needs.unchecked')
      : races && trPlural('home.positions', races);
  return {
    title: isToday(closes)
      ? tr(isUnknown ? 'home.hero.closesToday' : 'home.needs.voteBefore', {time})
      : validDate(closes)
        ? tr(isUnknown ? 'home.hero.closesAt' : 'home.needs.voteBy', {when})
        : tr(isUnknown ? 'home.hero.openElection' : 'home.hero.voteNow'),
    subtitle: [title, note].filter(Boolean).join(' · '),
  };
}

function identityNeeds({kycStatus}: MemberState, links: HomeLinks): Ranked[] {
  const toDo = {key: 'kyc', rank: RANK.soon, badge: {glyph: 'identity'}, onPress: links.identity} as const;
  switch (kycStatus) {
    case 'VERIFIED':
    case 'APPROVED':
      return [];
    case 'PENDING_REVIEW':
    case 'PENDING':
      return [
        {
          key: 'kyc',
          rank: RANK.inReview,
          badge: {icon: 'shield-check', tone: 'violet'},
          title: tr('home.needs.kycReviewTitle'),
          subtitle: tr('home.needs.kycReviewSub'),
          onPress: links.identityStatus,
        },
      ];
    case 'REJECTED':
      return [{...toDo, title: tr('home.needs.kycRedoTitle'), subtitle: tr('home.needs.kycRedoSub')}];
    default:
      return [{...toDo, title: tr('home.hero.verifyTitle'), subtitle: tr('home.needs.kycSub')}];
  }
}

function unreadNeeds({unread, unreadFromDesk, organisation}: MemberState, links: HomeLinks): Ranked[] {
  const messages = unread?.messages.mine ?? 0;
  const tickets = unread?.tickets.mine ?? 0;
  const items: Ranked[] = [];
  if (messages > 0) {
    items.push({
      key: 'messages',
      rank: RANK.unread,
      badge: {glyph: 'messages'},
      title: trPlural('home.needs.messages', messages),
      subtitle:
        organisation && messages <= unreadFromDesk ? tr('home.needs.from', {name: organisation}) : null,
      onPress: links.messages,
    });
  }
  if (tickets > 0) {
    items.push({
      key: 'tickets',
      rank: RANK.unread,
      badge: {icon: 'ticket', tone: 'coral'},
      title: tickets === 1 ? tr('home.needs.ticketReply') : tr('home.needs.ticketReplies', {count: tickets}),
      subtitle: tr('home.needs.support'),
      onPress: links.tickets,
    });
  }
  return items;
}

/** A required update isn't listed: it has its own place at the top of the page. */
function updateNeeds({update}: MemberState, links: HomeLinks): Ranked[] {
  if (!update || update.updateRequired) return [];
  const {latestVersionName, latestVersionCode} = update;
  const version =
    latestVersionName ?? (latestVersionCode && tr('home.needs.build', {code: latestVersionCode}));
  return [
    {
      key: 'update',
      rank: RANK.whenever,
      badge: {icon: 'download', tone: 'blue'},
      title: version ? tr('home.needs.versionReady', {version}) : tr('home.needs.newVersionReady'),
      subtitle: tr('home.needs.updateOptional'),
      onPress: links.update,
    },
  ];
}
