/** A number grouped for reading: the letters it begins with, then fours. */
export function groupCardNumber(raw: string) {
  const characters = raw.replace(/[^A-Za-z0-9]/g, '').toUpperCase();
  const letters = /^[A-Z]*/.exec(characters)?.[0] ?? '';
  const groups = characters.slice(letters.length).match(/.{1,4}/g) ?? [];
  return [letters, ...groups].filter(Boolean).join(' ');
}

/** Month and year of a date, such as 07/19; null when there is none. */
export function formatSince(value: string | number | null | undefined) {
  if (!value) return null;
  const date = new Date(value);
  if (Number.isNaN(date.getTime())) return null;
  const twoDigits = (number: number) => String(number).padStart(2, '0');
  return `${twoDigits(date.getMonth() + 1)}/${twoDigits(date.getFullYear() % 100)}`;
}
