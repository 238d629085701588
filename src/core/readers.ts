/**
 * Lenient readers for server answers: a field may be missing, a list may come wrapped, a record may come
 * as JSON text. What they give can be trusted by everything after them.
 */
export type AnyRecord = Record<string, unknown>;

export const isRecord = (value: unknown): value is AnyRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** JSON text stands for what it holds; everything else for itself. */
export function asJson(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}

export function asRecord(value: unknown): AnyRecord {
  const read = asJson(value);
  return isRecord(read) ? read : {};
}

/** The text of a value, or the empty text when there is none. */
export const asText = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? String(value) : '';

/** The text of a value, or null when there is none. */
export const textOrNull = (value: unknown) => asText(value) || null;

/** Only what was sent as a text and isn't blank: for gifts and updates a number says nothing. */
export const strictText = (value: unknown) => (typeof value === 'string' && value.trim() ? value : null);

export function asNumber(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** A list, bare or under one of the names by which an answer may wrap it. */
export function asList(value: unknown, ...names: string[]): unknown[] {
  const read = asJson(value);
  if (Array.isArray(read)) return read;
  if (!isRecord(read)) return [];
  for (const name of names) {
    const inner = asJson(read[name]);
    if (Array.isArray(inner)) return inner;
  }
  return [];
}
