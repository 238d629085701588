import {DAY, HOUR} from '../core/clock';
import type {Member} from '../members';
import {mbuyu} from '../sample/organisations';
import {type CastVote, type Election, isOnRoll, type Position} from './records';
import {sampleCandidates} from './sampleCandidates';

/** Returns the time when it is `hour` o'clock in Kenya, `days` from today. */
function at(days: number, hour: number) {
  const today = Math.floor((Date.now() + 3 * HOUR) / DAY) * DAY - 3 * HOUR;
  return new Date(today + days * DAY + hour * HOUR).toISOString();
}

const race = (id: string, title = id.charAt(0).toUpperCase() + id.slice(1).replaceAll('-', ' ')) => ({
  id,
  title,
});

interface Plan {
  title: string;
  status: string;
  type?: string;
  votingMethod?: string;
  /** Days from today. */
  opens: number;
  closes: number;
  about: string;
  races: Position[];
  perRace?: number[];
  county?: string;
  timeline?: Record<string, string>;
}

/** Sample elections in every status, with every kind of ballot. */
const plans = (): Plan[] => [
  {
    title: 'Branch officials 2026',
    status: 'CERTIFIED',
    opens: -200,
    closes: -200,
    about: 'Who leads your branch until 2028.',
    races: [race('branch-chair', 'Branch chairperson'), race('branch-treasurer')],
    timeline: {certificationDate: at(-197, 12)},
  },
  {
    title: 'Party leaders 2026',
    status: 'VOTING_OPEN',
    type: 'NATIONAL_ELECTION',
    opens: -1,
    closes: new Date().getUTCHours() < 17 ? 0 : 1,
    about: 'The three people who speak for the party until the next congress. One choice for each seat.',
    races: [race('party-leader'), race('deputy-leader'), race('secretary-general', 'Secretary-General')],
    perRace: [4, 3, 3],
    timeline: {
      nominationOpens: at(-60, 8),
      nominationCloses: at(-40, 17),
      gazettingDate: at(-30, 9),
      campaignOpens: at(-29, 8),
      certificationDate: at(6, 12),
      disputePeriodEnds: at(5, 17),
    },
  },
  {
    title: 'Policy council',
    status: 'VOTING_OPEN',
    type: 'NATIONAL_ELECTION',
    votingMethod: 'APPROVAL',
    opens: -2,
    closes: 3,
    about: 'The council writes what the party stands for. Tick everybody whom you would trust with it.',
    races: [
      {...race('council-members'), seats: 3, minSelections: 1, maxSelections: 3},
      {...race('council-chair', 'Council chairperson')},
    ],
    perRace: [8, 4],
  },
  {
    title: 'Candidate for Governor',
    status: 'VOTING_OPEN',
    type: 'PARTY_PRIMARY',
    votingMethod: 'RANKED_CHOICE',
    opens: -1,
    closes: 5,
    about: 'Who stands for the party in the county. Put the candidates in your order.',
    races: [race('governor')],
    perRace: [5],
  },
  {
    title: 'Delegates to the congress',
    status: 'VOTING_OPEN',
    type: 'DELEGATE_ELECTION',
    opens: -1,
    closes: 6,
    about: 'Twelve delegates, one for each committee of the congress.',
    races: delegateRaces(
      'Rules, Finance, Youth, Women, Land, Water, Health, Schools, Roads, Trade, Coast, Diaspora',
    ),
    perRace: [11, 11, 11, 11, 11, 11, 11, 11, 11, 11, 10, 10],
  },
  {
    title: 'Coast women’s league',
    status: 'VOTING_OPEN',
    type: 'LEAGUE_ELECTION',
    opens: -1,
    closes: 1,
    about: 'For members in Mombasa.',
    races: [race('league-chair', 'League chairperson')],
    county: 'Mombasa',
  },
  {
    title: 'Youth league',
    status: 'REGISTRATION_OPEN',
    type: 'LEAGUE_ELECTION',
    opens: 24,
    closes: 24,
    about: 'Members up to 35 may stand. Nomination papers are at your branch.',
    races: [race('league-leader'), race('league-treasurer')],
    perRace: [0, 0],
    timeline: {nominationOpens: at(-3, 8), nominationCloses: at(9, 17)},
  },
  {
    title: 'Disciplinary committee',
    status: 'REGISTRATION_CLOSED',
    opens: 12,
    closes: 13,
    about: 'Five members who hear complaints.',
    races: [{...race('committee-members'), seats: 5}],
    perRace: [7],
    timeline: {nominationOpens: at(-20, 8), nominationCloses: at(-2, 17)},
  },
  {
    title: 'Party constitution: amendments',
    status: 'PUBLISHED',
    type: 'REFERENDUM',
    opens: 45,
    closes: 45,
    about: 'Yes or no to the new article on wards.',
    races: [race('article-14', 'Article 14')],
    perRace: [0],
  },
  {
    title: 'Ward coordinators 2027',
    status: 'DRAFT',
    opens: 90,
    closes: 90,
    about: 'Not announced yet.',
    races: [race('ward-coordinator')],
    perRace: [0],
  },
  {
    title: 'Elders’ council',
    status: 'VOTING_CLOSED',
    opens: -2,
    closes: -1,
    about: 'The elders advise the leaders and settle disputes.',
    races: [race('speaker'), race('deputy-speaker')],
    perRace: [3, 2],
  },
  {
    title: 'Campus chapters',
    status: 'TALLYING',
    opens: -4,
    closes: -3,
    about: 'One coordinator for all campuses.',
    races: [race('campus-coordinator')],
    perRace: [4],
  },
  {
    title: 'County coordinators',
    status: 'RESULTS_ANNOUNCED',
    opens: -9,
    closes: -8,
    about: 'They run the party in the county.',
    races: [race('coordinator', 'County coordinator'), race('deputy-coordinator')],
    perRace: [3, 3],
  },
  {
    title: 'Audit committee',
    status: 'DISPUTE_PERIOD',
    opens: -16,
    closes: -15,
    about: 'Three members who read the books.',
    races: [{...race('auditors'), seats: 2}],
    perRace: [5],
    timeline: {disputePeriodEnds: at(4, 17)},
  },
  {
    title: 'Branch officials 2024',
    status: 'ARCHIVED',
    opens: -900,
    closes: -900,
    about: 'The branch’s last officials.',
    races: [race('old-branch-chair', 'Branch chairperson')],
  },
];

const delegateRaces = (text: string) =>
  text.split(', ').map(title => race(`delegate-${title.toLowerCase()}`, title));

/** Spreads the ballots unevenly over the candidates of each race, so that there is a winner. */
function spreadBallots({candidates, positions}: Pick<Election, 'candidates' | 'positions'>, ballots: number) {
  const count: Election['count'] = {};
  for (const {id} of positions) {
    const standing = candidates.filter(({positionId}) => positionId === id);
    const weights = standing.map((_, index) => 2 + ((index * 5 + 3) % 7));
    const total = weights.reduce((sum, weight) => sum + weight, 0);
    standing.forEach((candidate, index) => {
      count[candidate.id] = Math.floor((ballots * weights[index]!) / total);
    });
  }
  return count;
}

function election({races, perRace = [], opens, closes, about, ...plan}: Plan, index: number): Election {
  const id = `e1ec0000-0000-4000-8000-0000000000${String(index + 1).padStart(2, '0')}`;
  const hasBegun = opens < 0;
  const eligible = plan.county ? 212 : 1840 + index * 37;
  const ballots = hasBegun ? Math.floor(eligible * (closes < 0 ? 0.7 : 0.4)) : 0;
  const ballotPaper = {positions: races, candidates: sampleCandidates(id, races, perRace)};
  return {
    id,
    type: 'BRANCH_ELECTION',
    votingMethod: 'FPTP',
    organizationId: mbuyu.id,
    ...plan,
    ...ballotPaper,
    timeline: {votingOpens: at(opens, 8), votingCloses: at(closes, closes < 0 ? 17 : 21), ...plan.timeline},
    rules: {description: about},
    eligible,
    ballots,
    count: spreadBallots(ballotPaper, ballots),
  };
}

export const sampleElections = (): Election[] => plans().map(election);

const VOTED_IN = ['Branch officials 2026', 'Elders’ council', 'County coordinators'];

/** Everybody on the roll of these elections has voted in them. */
export const sampleVotes = (members: Member[]): CastVote[] =>
  sampleElections()
    .filter(({title}) => VOTED_IN.includes(title))
    .flatMap(election =>
      members
        .filter(member => isOnRoll(member, election))
        .flatMap(({profile}) =>
          election.positions.map(({id}, race) => ({
            electionId: election.id,
            memberId: profile.id,
            positionId: id,
            receiptHash: `${election.id.slice(-2)}${profile.id.slice(-3)}${race}5c1e7f0a94d2b6`,
            castAt: new Date(Date.parse(election.timeline.votingOpens!) + 3 * HOUR).toISOString(),
          })),
        ),
    );
