import type {QueueJob} from '../../core/queue/jobQueue';
import {asNumber, asText} from '../../core/readers';
import type {TextKey} from '../../i18n';
import type {IconName} from '../../ui';
import {formRowStatus, inCountingOrder} from './forms/formRules';
import {formOf} from './forms/ResultForm';
import {JOB, latestFormJob} from './jobs';
import type {AgentElection, AgentPosting, AgentRecord, CheckIn, StationRace} from './records';
import './texts/day';
import './texts/frame';

/** A posting with its election and the races at its station. Variables of this type are called `post`. */
export interface AgentPostEntry {
  electionId: string;
  posting: AgentPosting;
  /** The races counted at the station, in the order of counting. */
  races: StationRace[];
  election: AgentElection['election'];
}

export const CHECK_IN_KINDS: {kind: string; label: TextKey; line: TextKey; icon: IconName}[] = [
  {kind: 'ARRIVED', label: 'agent.checkin.arrived', line: 'agent.checkin.arrivedLine', icon: 'map-pin'},
  {kind: 'OPENED', label: 'agent.checkin.opened', line: 'agent.checkin.openedLine', icon: 'ballot-box'},
  {kind: 'CLOSED', label: 'agent.checkin.closed', line: 'agent.checkin.closedLine', icon: 'lock'},
  {kind: 'LEFT', label: 'agent.checkin.left', line: 'agent.checkin.leftLine', icon: 'sign-out'},
];
export const checkInLabel = (kind: string | null) =>
  CHECK_IN_KINDS.find(entry => entry.kind === kind)?.label ?? null;

export const POST_NAMES: Record<string, TextKey> = {
  STATION_MAIN: 'agent.postName.stationMain',
  STATION_RELIEF: 'agent.postName.stationRelief',
  WARD_SUPERVISOR: 'agent.postName.wardSupervisor',
  CONSTITUENCY_COORDINATOR: 'agent.postName.constCoordinator',
  COUNTY_COORDINATOR: 'agent.postName.countyCoordinator',
  CONSTITUENCY_TALLY_AGENT: 'agent.postName.constTally',
  COUNTY_TALLY_AGENT: 'agent.postName.countyTally',
};

const OVER = 2;
const stage = ({election}: AgentPostEntry) => ({LIVE: 0, READY: 1})[election.status] ?? OVER;
export const isElectionOver = (post: AgentPostEntry) => stage(post) === OVER;
const rank = (post: AgentPostEntry) => 2 * stage(post) + (post.posting.station ? 0 : 1);

/** Lists live elections first, then ready ones. Within an election, postings to a station come first. */
export const postsOf = (me: AgentRecord | null): AgentPostEntry[] =>
  (me?.elections ?? [])
    .flatMap(({election, postings, racesAtStation}) =>
      postings.map(posting => ({
        electionId: election.id,
        posting,
        races: inCountingOrder(
          racesAtStation.filter(({stationCode}) => stationCode === posting.station?.code),
        ),
        election,
      })),
    )
    .sort((one, other) => rank(one) - rank(other));

/** Identifies a posting and its election's status, so that the text changes when the election goes live. */
export const postingAndStatus = ({posting, election}: AgentPostEntry) => `${posting.id} ${election.status}`;

/**
 * Returns the posting that an agent reports for: the one that she last chose or, once its election is over, the first
 * of a live or ready election. If she only viewed a posting, or chose it after its election, her choice ends as soon as
 * another election goes live: the first posting then differs from `firstWhenChosen`.
 */
export function pickPost(
  me: AgentRecord | null,
  postingId: string | null,
  firstWhenChosen: string | null = null,
): AgentPostEntry | null {
  const posts = postsOf(me);
  const [first = null] = posts;
  const known = posts.find(({posting}) => posting.id === postingId);
  if (!known || !first) return first;
  const hasChoiceEnded =
    firstWhenChosen === null ? isElectionOver(known) : postingAndStatus(first) !== firstWhenChosen;
  return hasChoiceEnded && stage(first) < stage(known) ? first : known;
}

/** The name of the posting's station or area. */
export const stationLine = ({station, area}: AgentPosting) => station?.name || area.name;

type Step = 'accept' | 'training' | 'checkin' | 'turnout' | 'forms' | 'done';

export function nextStep({
  posting,
  trainingScore,
  lastCheckIn,
  formsLeft,
}: {
  posting: AgentPosting;
  trainingScore: number | null;
  lastCheckIn: string | null;
  formsLeft: number;
}): Step {
  if (!posting.confirmedAt) return 'accept';
  // Where the training isn't switched on, or has no quiz, an agent never gets a score. Once she has checked in, the next
  // step must still follow her day.
  if (trainingScore === null && !lastCheckIn) return 'training';
  if (!lastCheckIn || lastCheckIn === 'ARRIVED') return 'checkin';
  if (lastCheckIn === 'OPENED') return 'turnout';
  if (lastCheckIn === 'CLOSED') return posting.station && formsLeft > 0 ? 'forms' : 'checkin';
  return 'done';
}

const timeOf = ({at}: CheckIn) => Date.parse(at) || 0;

/** Returns the latest check-in, whether the server has it or only the phone. */
export function latestCheckIn(posting: AgentPosting, jobs: readonly QueueJob[]): CheckIn | null {
  let latest = posting.lastCheckIn;
  for (const {kind, rejected, fields} of jobs) {
    if (kind !== JOB.checkIn || rejected || fields.postingId !== posting.id) continue;
    const checkIn = {kind: asText(fields.kind), at: asText(fields.at)};
    if (!latest || timeOf(checkIn) > timeOf(latest)) latest = checkIn;
  }
  return latest;
}

/** Returns the check-in that comes after this one; null after the last. */
export function nextCheckIn(kind: string | null): string | null {
  if (!kind) return CHECK_IN_KINDS[0]!.kind;
  const index = CHECK_IN_KINDS.findIndex(entry => entry.kind === kind);
  return index < 0 ? null : (CHECK_IN_KINDS[index + 1]?.kind ?? null);
}

/** Returns the newest turnout that was reported for a posting. */
export function lastTurnout(posting: AgentPosting, jobs: readonly QueueJob[]) {
  const job = jobs.find(({kind, fields}) => kind === JOB.turnout && fields.postingId === posting.id);
  return job ? {votersSoFar: asNumber(job.fields.votersSoFar) ?? 0, at: asText(job.fields.at)} : null;
}

/** Returns the newest photo of a race's form, the form made from it, and the form's status. */
export function formOfRace(race: StationRace, jobs: readonly QueueJob[], recordLoadedAt: number | null) {
  const job = latestFormJob(jobs, race);
  const jobForm = formOf(job);
  const earlierIds = jobs.filter(other => other !== job).map(other => formOf(other)?.id);
  return {job, jobForm, status: formRowStatus({job, jobForm, race, recordLoadedAt, earlierIds})};
}

/** Returns how many of a station's forms still have to be photographed, including rejected ones. */
export const formsLeft = (
  races: readonly StationRace[],
  jobs: readonly QueueJob[],
  recordLoadedAt: number | null,
) =>
  races.filter(race => {
    const {job, status} = formOfRace(race, jobs, recordLoadedAt);
    return status ? status === 'REJECTED' : !job || job.rejected;
  }).length;

/** The page that a push message opens for an agent; null for other messages. */
export function agentPushTarget({screen, incidentId}: {screen?: unknown; incidentId?: unknown}) {
  if (screen === 'mon.assignment') return {screen: 'AgentPost'} as const;
  if (screen === 'mon.incident' && incidentId) {
    return {screen: 'AgentIncident', params: {incidentId: asText(incidentId)}} as const;
  }
  return null;
}
