import {containsWords} from '../../core/containsWords';
import {asRecord} from '../../core/readers';

/** One county, constituency or ward. Only its name is stored; its code is used to request the places in it. */
export interface Place {
  code: string;
  name: string;
}

/** Where a member votes: names, never codes. */
export interface PlaceChoice {
  county: string;
  constituency: string;
  ward: string;
}

const titleCase = (name: string) =>
  name
    .trim()
    .replace(/\s+/g, ' ')
    .toLowerCase()
    .replace(/(^|[ /(-])([a-z])/g, (_, before: string, letter: string) => before + letter.toUpperCase());

/** Returns the server's list, sorted by name and in title case. */
export function sortedPlaces(answer: unknown): Place[] {
  if (!Array.isArray(answer)) return [];
  return answer
    .flatMap(entry => {
      const {code, name} = asRecord(entry);
      const isPlace = typeof code === 'string' && typeof name === 'string' && name.trim() !== '';
      return isPlace ? [{code, name: titleCase(name)}] : [];
    })
    .sort((a, b) => a.name.localeCompare(b.name));
}

const KINDS = ['COUNTY', 'CITY', 'CONSTITUENCY', 'WARD'];
const KIND_AT_END = new RegExp(`(${KINDS.join('|')})$`);

/** Shortens a name for comparison, so that "Nairobi County" and "NAIROBI" match the list's "Nairobi City". */
const plainName = (name: string) =>
  name
    .toUpperCase()
    .replace(/[^A-Z]/g, '')
    .replace(KIND_AT_END, '');

export const isSamePlace = (name: string, other: string) => plainName(name) === plainName(other);

export function findPlace(places: readonly Place[], name: string | null | undefined): Place | null {
  const sought = plainName(name ?? '');
  return (sought && places.find(place => plainName(place.name) === sought)) || null;
}

/**
 * Returns the places whose names contain every word of the search or, if there are none, those that are spelt a little
 * differently.
 */
export function filterPlaces(places: readonly Place[], search: string) {
  const asTyped = places.filter(({name}) => containsWords(name, search));
  if (asTyped.length > 0) return asTyped;
  // Many members type "Nairobi county". Their place stays in the list while they are still typing the last word.
  const isKind = (word: string) => KINDS.some(kind => kind.startsWith(word.toUpperCase()));
  const sought = search
    .split(/\s+/)
    .filter(word => !isKind(word))
    .join(' ');
  const start = plainName(sought);
  return places.filter(
    ({name}) => containsWords(name, sought) || (start !== '' && plainName(name).startsWith(start)),
  );
}
