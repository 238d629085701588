/**
 * Returns a text as searches compare it: in lower case and without apostrophes. Most keyboards type another apostrophe
 * than the one in "Elders’ council", and many members type Muranga for Murang'a.
 */
export const searchText = (text: string) => text.toLowerCase().replace(/['‘’ʼ`´]/g, '');
