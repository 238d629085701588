/** Returns a number grouped for reading: the letters at its start, then groups of four. */
export function groupCardNumber(raw: string) {
  const characters = raw.replace(/[^A-Za-z0-9]/g, '').toUpperCase();
  const letters = /^[A-Z]*/.exec(characters)?.[0] ?? '';
  const groups = characters.slice(letters.length).match(/.{1,4}/g) ?? [];
  return [letters, ...groups].filter(Boolean).join(' ');
}
