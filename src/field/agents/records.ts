import {asList, asNumber, asRecord, asText, textOrNull} from '../../core/readers';

/**
 * The six races of a general election, each with its result forms, the area for which its votes are added up, and its
 * code in an SMS. Agents at a station photograph the `stationForm`.
 */
export const RACES = {
  PRESIDENT: {
    label: 'President',
    stationForm: '34A',
    constituencyForm: '34B',
    countyForm: null,
    rollsUpTo: 'NATIONAL',
    smsCode: 'P',
  },
  MNA: {
    label: 'Member of the National Assembly',
    stationForm: '35A',
    constituencyForm: '35B',
    countyForm: null,
    rollsUpTo: 'CONSTITUENCY',
    smsCode: 'M',
  },
  MCA: {
    label: 'Member of the County Assembly',
    stationForm: '36A',
    constituencyForm: '36B',
    countyForm: null,
    rollsUpTo: 'WARD',
    smsCode: 'W',
  },
  GOVERNOR: {
    label: 'Governor',
    stationForm: '37A',
    constituencyForm: '37B',
    countyForm: '37C',
    rollsUpTo: 'COUNTY',
    smsCode: 'G',
  },
  SENATOR: {
    label: 'Senator',
    stationForm: '38A',
    constituencyForm: '38B',
    countyForm: '38C',
    rollsUpTo: 'COUNTY',
    smsCode: 'S',
  },
  WOMAN_REP: {
    label: 'Woman Representative',
    stationForm: '39A',
    constituencyForm: '39B',
    countyForm: '39C',
    rollsUpTo: 'COUNTY',
    smsCode: 'WR',
  },
} as const;

export type Race = keyof typeof RACES;
export const isRace = (race: string): race is Race => Object.hasOwn(RACES, race);

export interface Candidate {
  id: string;
  name: string;
  partyAbbrev: string;
}

export interface StationRace {
  electionId: string;
  race: string;
  stationCode: string;
  formType: string;
  /** The status of this race's form on the server; null if there is none. */
  formStatus: string | null;
  formId: string | null;
  candidates: Candidate[];
}

export interface CheckIn {
  kind: string;
  at: string;
}

export interface PollingStation {
  code: string;
  name: string;
  centreName: string;
  registeredVoters: number | null;
  lat: number | null;
  lng: number | null;
}

export interface AgentPosting {
  id: string;
  post: string;
  /** Null for a posting to a ward, constituency or county. */
  station: PollingStation | null;
  area: {name: string};
  confirmedAt: string | null;
  lastCheckIn: CheckIn | null;
}

export interface AgentElection {
  election: {id: string; name: string; status: string; smsShortCode: string};
  postings: AgentPosting[];
  racesAtStation: StationRace[];
}

/** The agent as the server knows her. */
export interface AgentRecord {
  /** Null for a member who has never applied. */
  agent: {status: string; trainingScore: number | null} | null;
  elections: AgentElection[];
}

const readCandidate = (value: unknown): Candidate => {
  const {id, name, partyAbbrev} = asRecord(value);
  return {id: asText(id), name: asText(name), partyAbbrev: asText(partyAbbrev)};
};

function readRace(electionId: string, value: unknown): StationRace {
  const entry = asRecord(value);
  const race = asText(entry.race);
  return {
    electionId,
    race,
    stationCode: asText(entry.stationCode),
    formType: asText(entry.formType) || stationForm(race),
    formStatus: textOrNull(entry.formStatus),
    formId: textOrNull(entry.formId),
    candidates: asList(entry.candidates).map(readCandidate),
  };
}

export const stationForm = (race: string) => (isRace(race) ? RACES[race].stationForm : '');

function readStation(value: unknown): PollingStation | null {
  const station = asRecord(value);
  if (!asText(station.code)) return null;
  return {
    code: asText(station.code),
    name: asText(station.name),
    centreName: asText(station.centreName),
    registeredVoters: asNumber(station.registeredVoters),
    lat: asNumber(station.lat),
    lng: asNumber(station.lng),
  };
}

function readPosting(value: unknown): AgentPosting {
  const posting = asRecord(value);
  const {kind, at} = asRecord(posting.lastCheckIn);
  return {
    id: asText(posting.id),
    post: asText(posting.post),
    station: readStation(posting.station),
    area: {name: asText(asRecord(posting.area).name)},
    confirmedAt: textOrNull(posting.confirmedAt),
    lastCheckIn: asText(kind) ? {kind: asText(kind), at: asText(at)} : null,
  };
}

export function readAgentRecord(answer: unknown): AgentRecord {
  const me = asRecord(answer);
  const agent = asRecord(me.agent);
  return {
    agent: asText(agent.status)
      ? {status: asText(agent.status), trainingScore: asNumber(agent.trainingScore)}
      : null,
    elections: asList(me.elections)
      .map(asRecord)
      .map(entry => {
        const {id, name, status, settings} = asRecord(entry.election);
        return {
          election: {
            id: asText(id),
            name: asText(name),
            status: asText(status),
            smsShortCode: asText(asRecord(settings).smsShortCode).trim(),
          },
          postings: asList(entry.postings).map(readPosting),
          racesAtStation: asList(entry.racesAtStation).map(race => readRace(asText(id), race)),
        };
      }),
  };
}
