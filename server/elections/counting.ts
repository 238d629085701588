import type {Context} from 'hono';
import {html} from 'hono/html';
import {asText} from '../../src/core/readers';
import {MANAGERS, WATCHERS} from '../../src/elections/roles';
import {bodyOf, notFound, ok, Refusal} from '../core/answers';
import {choice} from '../core/page';
import type {EndpointFamily, RequestEnv} from '../core/server';
import {requireRole} from '../core/sessions';
import {type Election, electionsOf} from './records';

/** The statuses in their order. The last four show results to everybody. */
const STATUSES = [
  'DRAFT',
  'PUBLISHED',
  'REGISTRATION_OPEN',
  'REGISTRATION_CLOSED',
  'VOTING_OPEN',
  'VOTING_CLOSED',
  'TALLYING',
  'RESULTS_ANNOUNCED',
  'DISPUTE_PERIOD',
  'CERTIFIED',
  'ARCHIVED',
];
const WITH_TURNOUT = STATUSES.slice(STATUSES.indexOf('VOTING_CLOSED'));
const WITH_RESULTS = STATUSES.slice(STATUSES.indexOf('RESULTS_ANNOUNCED'));

/** For each new status, the statuses that an election can have before it. TALLYING is set only by the tally. */
const MAY_FOLLOW: Record<string, string[]> = {
  RESULTS_ANNOUNCED: ['TALLYING'],
  DISPUTE_PERIOD: ['RESULTS_ANNOUNCED'],
  CERTIFIED: ['RESULTS_ANNOUNCED', 'DISPUTE_PERIOD'],
  ARCHIVED: ['CERTIFIED'],
};

const percent = (part: number, whole: number) => (whole ? Math.round((part / whole) * 1000) / 10 : 0);

function resultsOf({positions, candidates, count}: Election) {
  return positions.map(({id, title, seats = 1}) => {
    const ranked = candidates
      .filter(({positionId}) => positionId === id)
      .map(candidate => ({...candidate, votes: count[candidate.id] ?? 0}))
      .sort((one, other) => other.votes - one.votes);
    const total = ranked.reduce((sum, {votes}) => sum + votes, 0);
    return {
      positionId: id,
      positionTitle: title,
      candidates: ranked.map(({id: candidateId, fullName: name, votes: voteCount}, place) => ({
        ...{candidateId, name, voteCount},
        percentage: percent(voteCount, total),
        isWinner: place < seats && voteCount > 0,
      })),
    };
  });
}

/** Turnout, the officers' steps after voting has closed, and the results once they are released. */
export const counting: EndpointFamily = ({api, page}, world) => {
  const electionFor = ({var: {member}, req}: Context<RequestEnv>) => {
    const election = electionsOf(world, member).find(({id}) => id === req.param('id'));
    if (!election) throw notFound('There is no such election.');
    return election;
  };

  api.get('/voting/:id/stats', requireRole(...WATCHERS), context => {
    const {eligible, ballots, positions, candidates} = electionFor(context);
    return ok(context, {
      totalEligibleVoters: eligible,
      uniqueVotersCast: ballots,
      turnoutPercentage: percent(ballots, eligible),
      positions: positions.map(position => ({
        ...position,
        candidates: candidates.filter(({positionId}) => positionId === position.id),
      })),
    });
  });

  api.get('/voting/:id/turnout-summary', context => {
    const {status, eligible, ballots} = electionFor(context);
    if (!WITH_TURNOUT.includes(status)) {
      throw new Refusal(403, 'sealed', 'Turnout is told when voting has closed.');
    }
    return ok(context, {eligible, voted: ballots, turnoutPercent: percent(ballots, eligible)});
  });

  api.get('/elections/:id/results', context => {
    const election = electionFor(context);
    const isOfficer = MANAGERS.includes(context.var.member.profile.role ?? '');
    if (!WITH_RESULTS.includes(election.status) && !(isOfficer && election.status === 'TALLYING')) {
      throw new Refusal(403, 'sealed', 'The results are not released yet.');
    }
    return ok(context, {positions: resultsOf(election)});
  });

  api.post('/elections/:id/tally', requireRole(...MANAGERS), context => {
    const election = electionFor(context);
    if (election.status !== 'VOTING_CLOSED') {
      throw new Refusal(409, 'wrong_status', 'Votes are tallied once, after voting has closed.');
    }
    election.status = 'TALLYING';
    return ok(context, {status: election.status});
  });

  api.patch('/elections/:id/status', requireRole(...MANAGERS), async context => {
    const election = electionFor(context);
    const status = asText((await bodyOf(context)).status);
    if (!MAY_FOLLOW[status]?.includes(election.status)) {
      throw new Refusal(409, 'wrong_status', 'This step does not follow where the election stands.');
    }
    election.status = status;
    return ok(context, {status});
  });

  page.action('election-status', ({id, choice: status}) => {
    const election = world.elections.find(known => known.id === id);
    if (election && status) election.status = status;
  });
  const options = Object.fromEntries(STATUSES.map(status => [status, status]));
  page.section(
    'Elections',
    () =>
      html`<ul class="grid">${world.elections.map(
        ({id, title, status, votingMethod, ballots, eligible, candidates}) => html`<li>
        <strong>${title}</strong><br>
        <small>${votingMethod} · ${candidates.length} candidates · ${ballots} of ${eligible} have voted</small>
        ${choice('Status', 'election-status', options, status, {id})}
      </li>`,
      )}</ul>`,
  );
};
