/** Returns the first letters of a name's first two words, or one letter for a single word. */
export function initialsOfName(name: string | null | undefined, fallback = '··') {
  const words = (name ?? '').split(/\s+/).filter(Boolean).slice(0, 2);
  const letters = words.map(word => [...word][0]).join('');
  return letters.toUpperCase() || fallback;
}
