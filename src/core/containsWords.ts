/**
 * Returns a text as searches compare it: in lower case and without apostrophes. Most keyboards type another apostrophe
 * than the one in "Elders’ council", and many members type Muranga for Murang'a.
 */
export const searchText = (text: string) => text.toLowerCase().replace(/['‘’ʼ`´]/g, '');

/** Checks that a text contains every word of a search, so that "Mutua Brian" finds Brian Otieno Mutua. */
export const containsWords = (text: string, search: string) =>
  searchText(search)
    .split(/\s+/)
    .every(word => searchText(text).includes(word));
