/**
 * Lenient readers for server answers: a field may be missing, a list may come wrapped, a record may come
 * as JSON text. What they give can be trusted by everything after them.
 *
 *     const BRANCH = {name: textOrNull, openedAt: asMoment};
 *     export interface Branch extends ReadAs<typeof BRANCH> {id: string}
 *     export const readBranch = (answer: unknown): Branch | null => readById(answer, BRANCH);
 */

/** A record of which nothing has been read yet. */
export interface AnyRecord {
  [field: string]: unknown;
  /** Never there. Without it TypeScript would take a record of unknown fields for any whose fields may be missing. */
  readonly [unread]?: never;
}
declare const unread: unique symbol;

export const isRecord = (value: unknown): value is AnyRecord =>
  typeof value === 'object' && value !== null && !Array.isArray(value);

/** What an answer without a body is read as: no other empty record is this one. */
export const NOTHING: AnyRecord = Object.freeze({});

/** JSON text stands for what it holds; everything else for itself. */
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

/** Only a plain true or false. */
export const yesOrNo = (value: unknown) => (typeof value === 'boolean' ? value : null);

/** Whether something is set; a number or a text may say so too. */
export function asFlag(value: unknown): boolean | null {
  if (typeof value === 'boolean') return value;
  const word = asText(value).trim().toLowerCase();
  return word ? !['false', 'no', '0'].includes(word) : null;
}

/** A date or time as text; some servers count it in milliseconds. */
export function asMoment(value: unknown): string | null {
  if (typeof value !== 'number') return textOrNull(value);
  const moment = new Date(value);
  return value && !Number.isNaN(moment.getTime()) ? moment.toISOString() : null;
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

type Fields = Record<string, (told: unknown) => unknown>;

/** A record as the readers of its fields give it. What wasn't told, or is no such thing, is missing. */
export type ReadAs<Known extends Fields> = {
  [Name in keyof Known]?: NonNullable<ReturnType<Known[Name]>>;
};

/** Reads a record field by field. Its type comes from the same table (`ReadAs`), so that it claims nothing unread. */
export function readFields<Known extends Fields>(answer: unknown, fields: Known): ReadAs<Known> {
  const told = asRecord(answer);
  const read = Object.entries(fields).map(([name, reader]) => [name, reader(told[name])] as const);
  return Object.fromEntries(read.filter(([, value]) => value != null)) as ReadAs<Known>;
}

/** For a record within another. */
export const recordOf =
  <Known extends Fields>(fields: Known) =>
  (told: unknown): ReadAs<Known> | null =>
    recordOrNull(told) && readFields(told, fields);

/** For a list of records within a record. */
export const recordsOf =
  <Known extends Fields>(fields: Known) =>
  (told: unknown): ReadAs<Known>[] =>
    asList(told)
      .filter(isRecord)
      .map(record => readFields(record, fields));

/** A record that stands for something known by its id; null without one. */
export function readById<Known extends Fields>(
  answer: unknown,
  fields: Known,
): (ReadAs<Known> & {id: string}) | null {
  const id = asText(asRecord(answer).id);
  return id ? {...readFields(answer, fields), id} : null;
}

/** As `readFields`, with the fields that the app doesn't know carried along. */
export function readAndCarry<Known extends Fields>(answer: unknown, fields: Known): ReadAs<Known> {
  const others = Object.entries(asRecord(answer)).filter(([name]) => !Object.hasOwn(fields, name));
  return {...Object.fromEntries(others), ...readFields(answer, fields)};
}
