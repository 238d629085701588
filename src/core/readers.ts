/**
 * Lenient readers for server responses: a field may be missing, a list may be wrapped in a record, a record may be JSON
 * text. Everything after them can trust the types that they return.
 *
 *     const BRANCH = {name: textOrNull, openedAt: asDateTime};
 *     export interface Branch extends ReadAs<typeof BRANCH> {id: string}
 *     export const readBranch = (answer: unknown): Branch | null => readById(answer, BRANCH);
 */

/** A record whose fields haven't been checked yet. */
export interface AnyRecord {
  [field: string]: unknown;
  /** Never set. Without it, TypeScript would accept an unchecked record for any type whose fields are all optional. */
  readonly [unread]?: never;
}
declare const unread: unique symbol;

export const isRecord = (value: unknown): value is AnyRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** Stands for a response without a body. Compare with `===`: other empty records aren't this one. */
export const EMPTY_ANSWER: AnyRecord = Object.freeze({});

/** Parses JSON text. Everything else is returned as it is. */
export function asJson(value: unknown): unknown {
  if (typeof value !== 'string') return value;
  try {
    return JSON.parse(value);
  } catch {
    return value;
  }
}

export function recordOrNull(value: unknown): AnyRecord | null {
  const read = asJson(value);
  return isRecord(read) ? read : null;
}

export const asRecord = (value: unknown): AnyRecord => recordOrNull(value) ?? {};

/** Returns a text or number as text, and "" for anything else. */
export const asText = (value: unknown): string =>
  typeof value === 'string' ? value : typeof value === 'number' ? String(value) : '';

/** Returns a text or number as text, and null for anything else or an empty text. */
export const textOrNull = (value: unknown) => asText(value) || null;

/** Returns only a text that isn't blank: in gifts and updates, a number in its place would be an error. */
export const strictText = (value: unknown) => (typeof value === 'string' && value.trim() ? value : null);

export function asNumber(value: unknown): number | null {
  const number = typeof value === 'string' && value.trim() ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : null;
}

/** Returns only a real true or false, and null for anything else. */
export const strictBoolean = (value: unknown) => (typeof value === 'boolean' ? value : null);

/** Returns true or false for a number or text too, such as "no" or 0, and null if nothing is set. */
export function asFlag(value: unknown): boolean | null {
  if (typeof value === 'boolean') return value;
  const word = asText(value).trim().toLowerCase();
  return word ? !['false', 'no', '0'].includes(word) : null;
}

/** Returns a date or time as text. Some servers send it in milliseconds. */
export function asDateTime(value: unknown): string | null {
  if (typeof value !== 'number') return textOrNull(value);
  const moment = new Date(value);
  return value && !Number.isNaN(moment.getTime()) ? moment.toISOString() : null;
}

/** Returns a list, whether it comes bare or in a record under one of these names. */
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

type Fields = Record<string, (raw: unknown) => unknown>;

/** The type of a record that was read with these readers. A field that was missing or invalid is left out. */
export type ReadAs<Known extends Fields> = {
  [Name in keyof Known]?: NonNullable<ReturnType<Known[Name]>>;
};

/** Reads a record field by field. Its type (`ReadAs`) comes from the same table, so it has no field that wasn't checked. */
export function readFields<Known extends Fields>(answer: unknown, fields: Known): ReadAs<Known> {
  const raw = asRecord(answer);
  const read = Object.entries(fields).map(([name, reader]) => [name, reader(raw[name])] as const);
  return Object.fromEntries(read.filter(([, value]) => value != null)) as ReadAs<Known>;
}

/** Makes a reader for a record within another. */
export const recordOf =
  <Known extends Fields>(fields: Known) =>
  (raw: unknown): ReadAs<Known> | null =>
    recordOrNull(raw) && readFields(raw, fields);

/** Makes a reader for a list of records within a record. */
export const recordsOf =
  <Known extends Fields>(fields: Known) =>
  (raw: unknown): ReadAs<Known>[] =>
    asList(raw)
      .filter(isRecord)
      .map(record => readFields(record, fields));

/** Reads a record that has an id, and returns null for one without. */
export function readById<Known extends Fields>(
  answer: unknown,
  fields: Known,
): (ReadAs<Known> & {id: string}) | null {
  const id = asText(asRecord(answer).id);
  return id ? {...readFields(answer, fields), id} : null;
}

/** Like `readFields`, but also keeps the fields that the app doesn't know. */
export function readKeepingUnknown<Known extends Fields>(answer: unknown, fields: Known): ReadAs<Known> {
  const others = Object.entries(asRecord(answer)).filter(([name]) => !Object.hasOwn(fields, name));
  return {...Object.fromEntries(others), ...readFields(answer, fields)};
}
