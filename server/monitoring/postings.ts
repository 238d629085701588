import type {AgentPosting, Candidate, CheckIn, PollingStation, Race} from '../../src/field/agents/records';
import {type SampleName, sampleId} from '../sample/people';

/** A public election at which the organisation has its own agents. */
export interface WatchedElection {
  id: string;
  name: string;
  status: 'LIVE' | 'READY' | 'OVER';
  smsShortCode: string;
  races: {race: Race; candidates: Candidate[]}[];
}

export interface Agent {
  status: string;
  trainingScore: number | null;
}

/** A polling station or area that an agent watches in an election. */
export interface Posting extends Omit<AgentPosting, 'lastCheckIn'> {
  memberId: string;
  electionId: string;
}

/** A report of an agent. Reports may arrive late and in any order, so `at` is when she made it. */
export interface AgentReport {
  postingId: string;
  at: string;
}
export type AgentCheckIn = AgentReport & CheckIn & {lat: number | null; lng: number | null};
export type Turnout = AgentReport & {votersSoFar: number};

const PARTIES = ['MBU', 'UMO', 'IND'];
const candidates = (race: string, names: string[]): Candidate[] =>
  names.map((name, index) => ({id: `${race}-${index + 1}`, name, partyAbbrev: PARTIES[index]!}));

export const sampleWatchedElections = (): WatchedElection[] => [
  {
    id: 'by-election-kangemi',
    name: 'Kangemi by-election',
    status: 'READY',
    smsShortCode: '',
    races: [{race: 'MCA', candidates: candidates('by', ['Pendo Kazungu', 'Musa Lelei'])}],
  },
  {
    id: 'general-election',
    name: 'General election',
    status: 'LIVE',
    smsShortCode: '22141',
    races: [
      {race: 'MCA', candidates: candidates('mca', ['Neema Auma', 'Kiprono Bett'])},
      {race: 'GOVERNOR', candidates: candidates('gov', ['Salome Mutheu', 'Yusuf Galgalo', 'Otis Wafula'])},
      {race: 'PRESIDENT', candidates: candidates('pre', ['Imani Waweru', 'Barasa Simiyu', 'Halima Noor'])},
      {race: 'MNA', candidates: candidates('mna', ['Joy Cherono', 'Ben Ochieng'])},
      {race: 'SENATOR', candidates: candidates('sen', ['Rehema Juma', 'Peter Kariuki'])},
      {race: 'WOMAN_REP', candidates: candidates('wom', ['Lilian Akoth', 'Mercy Nduta'])},
    ],
  },
];

const kangemi: PollingStation = {
  code: '047001',
  name: 'Kangemi Social Hall, stream 2',
  centreName: 'Kangemi Social Hall',
  registeredVoters: 500,
  lat: -1.2713,
  lng: 36.7445,
};
const primary: PollingStation = {
  code: '047002',
  name: 'Kangemi Primary School, stream 1',
  centreName: 'Kangemi Primary School',
  registeredVoters: 620,
  lat: null,
  lng: null,
};
export const STATIONS = [kangemi, primary];

const accepted = '2026-12-18T07:30:00.000Z';
const posting = (
  name: SampleName,
  electionId: string,
  station: PollingStation | null,
  confirmedAt: string | null,
): Posting => ({
  id: `post-${name}-${electionId}`,
  memberId: sampleId(name),
  electionId,
  post: station ? 'STATION_MAIN' : 'WARD_SUPERVISOR',
  station,
  area: {name: 'Kangemi'},
  confirmedAt,
});

/** Amina has accepted both of her postings, Omondi hasn't accepted his, and Grace supervises a ward. */
export const samplePostings = (): Posting[] => [
  posting('amina', 'by-election-kangemi', primary, accepted),
  posting('amina', 'general-election', kangemi, accepted),
  posting('omondi', 'general-election', primary, null),
  posting('grace', 'general-election', null, accepted),
];

export const sampleAgents = (): Record<string, Agent> => ({
  [sampleId('amina')]: {status: 'CONFIRMED', trainingScore: 90},
  [sampleId('omondi')]: {status: 'CONFIRMED', trainingScore: null},
  [sampleId('grace')]: {status: 'CONFIRMED', trainingScore: 80},
  [sampleId('esther')]: {status: 'VETTED', trainingScore: null},
  [sampleId('daudi')]: {status: 'REJECTED', trainingScore: null},
});

export const TRAINING = {
  modules: [
    {
      title: 'Before voting opens',
      body: 'Be at the station at 5.30 with your badge and your oath of secrecy. Watch the presiding officer show that every ballot box is empty before it is sealed.',
    },
    {
      title: 'During the day',
      body: 'Watch, and write down what you see. You may ask the presiding officer questions, but you may not talk to voters about how they vote.',
    },
    {
      title: 'The count',
      body: 'Each race is counted in turn. Sign the results form only when it says what was counted, and photograph it before you leave.',
    },
  ],
  quiz: [
    {
      question: 'When do you photograph the results form?',
      options: ['Before the count', 'When it is filled in and signed', 'The next morning'],
      correctOption: 1,
    },
    {
      question: 'A voter asks you whom to vote for. What do you say?',
      options: ['My party’s candidate', 'That I may not answer'],
      correctOption: 1,
    },
  ],
  passMark: 70,
};
