import {asList, asNumber, asRecord, asText, isRecord} from '../../core/readers';

/** What can come of a knock at a door, in the order of the buttons. The server calls a knock an attempt. */
export const OUTCOMES = ['SPOKE', 'NOT_HOME', 'FOLLOW_UP', 'REFUSED', 'MOVED', 'WRONG_NUMBER'] as const;
export type Outcome = (typeof OUTCOMES)[number];

export const OUTCOME_WORDS: Record<Outcome, string> = {
  SPOKE: 'Spoke',
  NOT_HOME: 'Not home',
  FOLLOW_UP: 'Follow up',
  REFUSED: 'Refused',
  MOVED: 'Moved',
  WRONG_NUMBER: 'Wrong number',
};

export interface ScriptQuestion {
  id: string;
  prompt: string;
  choices: string[];
}

interface Campaign {
  id: string;
  name: string;
  purpose: string;
}

export interface WalkListSummary {
  id: string;
  name: string;
  campaign: Campaign;
  doorCount: number;
  /** At how many of the doors somebody has knocked. */
  attempted: number;
}

/** The member as a canvasser. */
export interface Canvasser {
  canWalk: boolean;
  lists: WalkListSummary[];
}

/** One person to visit. Two people at the same address are two doors. */
export interface WalkListDoor {
  id: string;
  name: string;
  phone: string;
  wardName: string;
  stationName: string;
  /** The walking order. */
  position: number;
  lastOutcome: string;
  lastAttemptAt: string;
  attemptCount: number;
}

export interface WalkList {
  list: {id: string; name: string};
  campaign: Campaign & {script: ScriptQuestion[]};
  doors: WalkListDoor[];
}

function readCampaign(value: unknown): Campaign {
  const {id, name, purpose} = asRecord(value);
  return {id: asText(id), name: asText(name), purpose: asText(purpose)};
}

export function readCanvasser(answer: unknown): Canvasser {
  const {canWalk, lists} = asRecord(answer);
  return {
    canWalk: canWalk === true,
    lists: asList(lists)
      .filter(isRecord)
      .map(list => ({
        id: asText(list.id),
        name: asText(list.name),
        campaign: readCampaign(list.campaign),
        doorCount: asNumber(list.doorCount) ?? 0,
        attempted: asNumber(list.attempted) ?? 0,
      })),
  };
}

export function readWalkList(answer: unknown): WalkList {
  const {list, campaign, doors} = asRecord(answer);
  const {id, name} = asRecord(list);
  return {
    list: {id: asText(id), name: asText(name)},
    campaign: {
      ...readCampaign(campaign),
      script: asList(asRecord(campaign).script)
        .filter(isRecord)
        .map(question => ({
          id: asText(question.id),
          prompt: asText(question.prompt),
          choices: asList(question.choices).map(asText),
        })),
    },
    doors: asList(doors)
      .filter(isRecord)
      .map(door => ({
        id: asText(door.id),
        name: asText(door.name),
        phone: asText(door.phone),
        wardName: asText(door.wardName),
        stationName: asText(door.stationName),
        position: asNumber(door.position) ?? 0,
        lastOutcome: asText(door.lastOutcome),
        lastAttemptAt: asText(door.lastAttemptAt),
        attemptCount: asNumber(door.attemptCount) ?? 0,
      })),
  };
}
