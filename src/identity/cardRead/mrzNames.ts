const LETTER_FOR: Record<string, string> = {
  0: 'O',
  1: 'I',
  2: 'Z',
  3: '<',
  4: 'A',
  5: 'S',
  6: 'G',
  7: 'T',
  8: 'B',
  9: '<',
};

/** "<" is often misread as K. A K at the start of a name counts as misread unless one of these letters follows. */
const FALSE_K = /^K(?![AEIOUHWYRL])/;
const FILLERS_AT_END = /<[<K]*$/;

const lettersOf = (line: string) =>
  line
    .toUpperCase()
    .replace(/[0-9]/g, digit => LETTER_FOR[digit]!)
    .replace(/[^A-Z]/g, '<');

const withoutFillersAtEnd = (line: string) =>
  line
    .replace(FILLERS_AT_END, '')
    .replace(/K{2,}$/, '')
    .replace(FILLERS_AT_END, '');

/** Splits the line into surname and given names, even if the "<<" between them was misread. */
function splitNames(line: string): [string, string] {
  const between = line.indexOf('<<');
  if (between >= 0) return [line.slice(0, between), line.slice(between + 2)];
  const filler = line.indexOf('<');
  if (filler < 0) return [line, ''];
  const before = line.slice(0, filler);
  const after = line.slice(filler + 1);
  if (before.length >= 3 && before.endsWith('K')) return [before.slice(0, -1), after];
  return [before, after.replace(FALSE_K, '')];
}

const wordsOf = (part: string) => part.split('<').filter(word => /[^K]/.test(word));

/** Returns the names in the last code line. */
export function mrzNameParts(line: string) {
  const [surname, given] = splitNames(withoutFillersAtEnd(lettersOf(line)));
  return {
    surname: wordsOf(surname).join(' '),
    givenNames: wordsOf(given).map(name => (name.length > 2 ? name.replace(FALSE_K, '') : name)),
  };
}
