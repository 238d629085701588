/**
 * Checks that a text contains every word of a search, so that "Mutua Brian" finds Brian Otieno Mutua. Apostrophes don't
 * matter: most keyboards type another one than in "Elders’ council", and many members type Muranga for Murang'a.
 */
export const containsWords = (text: string, search: string) =>
  comparable(search)
    .split(/\s+/)
    .every(word => comparable(text).includes(word));

const comparable = (text: string) => text.toLowerCase().replace(/['‘’ʼ`´]/g, '');
