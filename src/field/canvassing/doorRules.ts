import {SHORT_MONTHS, validDate} from '../../i18n/dates';
import {OUTCOME_WORDS, type Outcome, type WalkListDoor} from './records';

/** A knock that this phone knows of, sent or not. */
export interface LocalKnock {
  doorId: string;
  outcome: string;
  at: string;
}

export const asksQuestions = (outcome: Outcome, questionCount: number) =>
  outcome === 'SPOKE' && questionCount > 0;

const inWalkingOrder = (doors: readonly WalkListDoor[]) =>
  [...doors].sort((one, other) => one.position - other.position);

export const areaOf = ({wardName, stationName}: WalkListDoor) =>
  [wardName, stationName].filter(Boolean).join(' · ');

/** Numbers people with the same name. Otherwise the next door would look as if the last knock had not been saved. */
export function withDistinctNames(doors: readonly WalkListDoor[]): WalkListDoor[] {
  const idsByName = new Map<string, string[]>();
  for (const {id, name} of inWalkingOrder(doors)) idsByName.set(name, [...(idsByName.get(name) ?? []), id]);
  return doors.map(door => {
    const ids = idsByName.get(door.name)!;
    const place = `${ids.indexOf(door.id) + 1} of ${ids.length}`;
    return ids.length > 1 ? {...door, name: `${door.name} (${place})`} : door;
  });
}

/** Groups the doors by area, in walking order. */
export function groupDoors(doors: readonly WalkListDoor[]) {
  const groups = new Map<string, {key: string; title: string; doors: WalkListDoor[]}>();
  for (const door of inWalkingOrder(doors)) {
    const key = `${door.wardName}|${door.stationName}`;
    const group = groups.get(key) ?? {key, title: areaOf(door) || 'Area not known', doors: []};
    groups.set(key, group);
    group.doors.push(door);
  }
  return [...groups.values()];
}

/** Returns the next door that nobody has knocked at. After the end of the list, the search starts again at its top. */
export function nextDoor(doors: readonly WalkListDoor[], currentId: string | null = null) {
  const sorted = inWalkingOrder(doors);
  const current = sorted.findIndex(({id}) => id === currentId);
  const ahead = [...sorted.slice(current + 1), ...sorted.slice(0, current + 1)];
  return ahead.find(door => door.id !== currentId && !door.lastOutcome) ?? null;
}

export const progressOf = (doors: readonly WalkListDoor[]) => ({
  done: doors.filter(door => door.lastOutcome).length,
  total: doors.length,
});

/** Returns the door with the newest knock from this phone, unless the server's is newer. */
export function doorWithKnocks(door: WalkListDoor, knocks: readonly LocalKnock[]): WalkListDoor {
  const newest = knocks
    .filter(knock => knock.doorId === door.id)
    .reduce<LocalKnock | null>((latest, knock) => (latest && latest.at >= knock.at ? latest : knock), null);
  if (!newest) return door;
  const serverAt = Date.parse(door.lastAttemptAt);
  if (Date.parse(newest.at) < serverAt) return door;
  return {
    ...door,
    lastOutcome: newest.outcome,
    lastAttemptAt: newest.at,
    attemptCount: Math.max(door.attemptCount, 1),
  };
}

/** Returns a text such as "Spoke · 5 Mar". */
export function lastKnockLine({lastOutcome, lastAttemptAt}: WalkListDoor) {
  if (!lastOutcome) return 'Not knocked yet';
  const word = OUTCOME_WORDS[lastOutcome as Outcome] ?? 'Knocked';
  const at = validDate(lastAttemptAt);
  return at ? `${word} · ${at.getDate()} ${SHORT_MONTHS[at.getMonth()]}` : word;
}
