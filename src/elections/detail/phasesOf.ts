import {tr} from '../../i18n';
import {fmtDayTime, validDate} from '../../i18n/dates';
import type {Election} from '../records';
import {COUNTING_STATUSES, FINAL_STATUSES, RESULT_STATUSES, statusOf} from '../statuses';
import {timelineOf, votingClosesOf, votingOpensOf} from '../votingTimes';
import '../texts/detail';
import '../texts/elections';
import '../texts/records';

export type PhaseState = 'done' | 'now' | 'next';

export interface Phase {
  name: string;
  when: string;
  state: PhaseState;
}

type Moment = string | null | undefined;

/** Returns whether a phase is over, going on or to come, by its dates alone. */
function stateAt(now: number, start: Moment, end: Moment): PhaseState {
  const [from, to] = [start, end].map(moment => validDate(moment)?.getTime());
  if (to !== undefined && to < now) return 'done';
  return from !== undefined && from <= now ? 'now' : 'next';
}

/** Returns a period such as "Thu 5 Mar · 08:00 – Fri 6 Mar · 17:00", or the one date that is known. */
function periodText(from: Moment, to: Moment) {
  const [start, end] = [fmtDayTime(from), fmtDayTime(to)];
  if (start && end) return `${start} – ${end}`;
  if (end) return tr('elections.detail.until', {when: end});
  return start ? tr('elections.detail.from', {when: start}) : tr('elections.detail.dateNotSet');
}

/**
 * Returns an election's phases, from nominations to appeals. Voting and count follow its status, the others their
 * dates.
 */
export function phasesOf(election: Election, now: number): Phase[] {
  const timeline = timelineOf(election);
  const status = election.status ?? '';
  const {nominationCloses, gazettingDate, campaignOpens, certificationDate, disputePeriodEnds} = timeline;
  const nominationOpens = timeline.nominationOpens || timeline.nominationStart;
  const [opens, closes] = [votingOpensOf(timeline), votingClosesOf(timeline)];
  const phases: (Phase | false)[] = [
    Boolean(nominationOpens || nominationCloses) && {
      name: tr('elections.detail.phase.nominations'),
      when: periodText(nominationOpens, nominationCloses),
      state: stateAt(now, nominationOpens, nominationCloses),
    },
    Boolean(gazettingDate) && {
      name: tr('elections.detail.phase.gazetted'),
      when: fmtDayTime(gazettingDate) ?? '',
      state: stateAt(now, gazettingDate, gazettingDate),
    },
    Boolean(campaignOpens) && {
      name: tr('elections.detail.phase.campaign'),
      when: periodText(campaignOpens, opens),
      state: stateAt(now, campaignOpens, opens),
    },
    {name: tr('elections.detail.phase.voting'), when: periodText(opens, closes), state: votingState(status)},
    {
      name: tr('elections.detail.phase.count'),
      when: certificationDate
        ? (fmtDayTime(certificationDate) ?? '')
        : tr('elections.detail.phase.countWhen'),
      state: COUNTING_STATUSES.includes(status) ? 'now' : RESULT_STATUSES.includes(status) ? 'done' : 'next',
    },
    (Boolean(disputePeriodEnds) || status === 'DISPUTE_PERIOD') && {
      name: tr('elections.status.DISPUTE_PERIOD'),
      when: disputePeriodEnds ? periodText(null, disputePeriodEnds) : tr('elections.openNow'),
      state:
        status === 'DISPUTE_PERIOD'
          ? 'now'
          : FINAL_STATUSES.includes(status)
            ? 'done'
            : stateAt(now, null, disputePeriodEnds),
    },
  ];
  return phases.filter(phase => phase !== false);
}

function votingState(status: string): PhaseState {
  if (status === 'VOTING_OPEN') return 'now';
  return statusOf(status).group === 'closed' ? 'done' : 'next';
}
