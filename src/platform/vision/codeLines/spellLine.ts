import {type LikelyCharacter, LineRatings} from './LineRatings';

/** Every code line has this many characters. They are evenly spaced, except when the camera is tilted. */
const LENGTH = 30;
/** The centre of the first character. This and the other distances are in steps of `LineRatings`. */
const FIRST_CENTRE = 7.5;
const PITCH = 5;
/** The distances between two characters that occur when the camera is tilted. */
const PITCHES = [4, 5, 6];
/** How far a character may be from where an evenly spaced one would be. */
const MAX_SHIFT = 8;

const DIGITS = '0123456789';
const LETTERS = '<ABCDEFGHIJKLMNOPQRSTUVWXYZ';
const ALL = LETTERS + DIGITS;

/** The characters that may be at each place, for each of the three lines. */
const ALLOWED = [
  (place: number) => (place < 5 ? LETTERS : place === 14 ? DIGITS : ALL),
  (place: number) => {
    if (place === 7) return 'MF<';
    if (place < 15 || place === 29) return DIGITS;
    return place < 18 ? LETTERS : ALL;
  },
  () => LETTERS,
] as const;

/** The characters from the line's start up to `last`, and how likely they are together. */
interface Spelling {
  last: LikelyCharacter;
  before?: Spelling;
  likelihood: number;
}

/** Finds the thirty characters that explain the reader's ratings best. */
export function spellLine(values: Float32Array, row: 0 | 1 | 2): LikelyCharacter[] {
  const ratings = new LineRatings(values);
  /** For each step at which the latest character may be centred, the likeliest characters up to it. */
  let spellings = new Map<number, Spelling>();
  for (let place = 0; place < LENGTH; place++) {
    const longer = new Map<number, Spelling>();
    const expected = FIRST_CENTRE + place * PITCH;
    const lastCentre = Math.min(ratings.steps - 2, expected + MAX_SHIFT);
    for (let centre = Math.ceil(Math.max(1, expected - MAX_SHIFT)); centre <= lastCentre; centre++) {
      const start = {spelling: undefined, likelihood: ratings.gap(0, centre - 1)};
      const before = place ? likeliestBefore(spellings, centre, ratings) : start;
      if (!before) continue;
      const last = ratings.characterAt(centre, ALLOWED[row](place));
      longer.set(centre, {last, before: before.spelling, likelihood: before.likelihood + last.likelihood});
    }
    spellings = longer;
  }
  const whole = [...spellings].map(([centre, spelling]) => ({
    spelling,
    likelihood: spelling.likelihood + ratings.gap(centre + 2, ratings.steps),
  }));
  return charactersOf(likeliest(whole)?.spelling);
}

function likeliestBefore(spellings: Map<number, Spelling>, centre: number, ratings: LineRatings) {
  return likeliest(
    PITCHES.flatMap(pitch => {
      const spelling = spellings.get(centre - pitch);
      const gap = ratings.gap(centre - pitch + 2, centre - 1);
      return spelling ? {spelling, likelihood: spelling.likelihood + gap} : [];
    }),
  );
}

function likeliest<Rated extends {likelihood: number}>(options: Rated[]): Rated | undefined {
  return options.reduce<Rated | undefined>(
    (best, option) => (best && best.likelihood >= option.likelihood ? best : option),
    undefined,
  );
}

function charactersOf(spelling?: Spelling): LikelyCharacter[] {
  const characters: LikelyCharacter[] = [];
  for (let at = spelling; at; at = at.before) characters.unshift(at.last);
  return characters;
}
