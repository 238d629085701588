import {asRecord} from '../../core/readers';
import {containsWords} from '../../core/searchText';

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

/** Shortens a name for comparison, so that "Nairobi County" and "NAIROBI" match the list's "Nairobi City". */
const plainName = (name: string) =>
  name
    .toUpperCase()
    .replace(/[^A-Z]/g, '')
    .replace(/(COUNTY|CITY|CONSTITUENCY|WARD)$/, '');

export const isSamePlace = (name: string, other: string) => plainName(name) === plainName(other);

export function findPlace(places: readonly Place[], name: string | null | undefined): Place | null {
  const sought = plainName(name ?? '');
  return (sought && places.find(place => plainName(place.name) === sought)) || null;
}

/** Returns the places whose names contain every word of the search, or begin with it in another spelling. */
export function filterPlaces(places: readonly Place[], search: string) {
  const start = plainName(search);
  return places.filter(
    ({name}) => containsWords(name, search) || (start !== '' && plainName(name).startsWith(start)),
  );
}
