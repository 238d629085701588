import {type AnyRecord, asRecord, asText, isRecord, strictBoolean} from '../../../core/readers';
import type {MrzRead} from '../../../identity';

/** The fields of the code lines, read by the phone or by the server. A field that wasn't read is empty. */
export type CodeField = (typeof CODE_FIELDS)[number];
const CODE_FIELDS = [
  'full_name',
  'first_name',
  'middle_name',
  'surname',
  'id_number',
  'serial_number',
  'date_of_birth',
  'date_of_expiry',
  'gender',
  'nationality',
  'document_type',
] as const satisfies readonly (keyof MrzRead)[];

const FRONT_FIELDS = ['county', 'sub_county', 'location', 'sub_location'] as const;
const PHOTO_ADDRESSES = ['documentFrontUrl', 'documentBackUrl'] as const;
const SUGGESTED_NAMES = ['full_name', 'surname', 'first_name', 'middle_name'] as const;

type Texts<Name extends string> = Record<Name, string>;

/** What the phone and the server have read for one field, as compared by the server. */
interface ServerComparison {
  device: string;
  server: string;
  match: boolean;
  /** "printed-slip": the names match, except for letters that are easily confused. */
  rule: string;
  /** The name as it is printed on the card's front. */
  printed: string;
}

/** What the server has read from both photos of a card. */
export interface CardScanResult
  extends Texts<CodeField | (typeof FRONT_FIELDS)[number] | (typeof PHOTO_ADDRESSES)[number]> {
  success: boolean;
  /** Whether the check digits are right; null if the server doesn't say. */
  mrz_valid: boolean | null;
  confidence: number;
  /** Why the card could not be read. */
  error: string;
  agreement: {compared: boolean; matches: boolean | null; fields: Record<string, ServerComparison>} | null;
  /** The name as corrected from the card's front. */
  name_suggestion: (Texts<(typeof SUGGESTED_NAMES)[number]> & {relation: string; source: string}) | null;
  timings_ms: AnyRecord | null;
  /** The mode in which the server read. Older servers have only one and leave this empty. */
  mode: string;
}

const trimmed = (value: unknown) => asText(value).trim();
const textsOf = <Name extends string>(record: AnyRecord, names: readonly Name[]) =>
  Object.fromEntries(names.map(name => [name, trimmed(record[name])])) as Texts<Name>;

function readAgreement(answer: unknown): CardScanResult['agreement'] {
  const {compared, matches, fields} = asRecord(answer);
  if (typeof compared !== 'boolean') return null;
  const comparisons: [string, ServerComparison][] = [];
  for (const [name, field] of Object.entries(asRecord(fields))) {
    if (!isRecord(field) || typeof field.match !== 'boolean') continue;
    comparisons.push([
      name,
      {...textsOf(field, ['device', 'server', 'rule', 'printed']), match: field.match},
    ]);
  }
  return {compared, matches: strictBoolean(matches), fields: Object.fromEntries(comparisons)};
}

export function readCardScan(answer: unknown): CardScanResult {
  const scan = asRecord(answer);
  const {confidence, name_suggestion: suggestion, timings_ms: timings} = scan;
  return {
    ...textsOf(scan, [...CODE_FIELDS, ...FRONT_FIELDS, ...PHOTO_ADDRESSES, 'error', 'mode']),
    success: Boolean(scan.success),
    mrz_valid: strictBoolean(scan.mrz_valid),
    confidence: typeof confidence === 'number' && Number.isFinite(confidence) ? confidence : 0,
    agreement: readAgreement(scan.agreement),
    name_suggestion: isRecord(suggestion)
      ? textsOf(suggestion, [...SUGGESTED_NAMES, 'relation', 'source'])
      : null,
    timings_ms: isRecord(timings) ? timings : null,
  };
}

const REQUIRED_FIELDS = ['full_name', 'id_number', 'date_of_birth'] as const;

/** Returns which of the required fields couldn't be read. */
export const missingRequired = (read: Texts<(typeof REQUIRED_FIELDS)[number]>) =>
  REQUIRED_FIELDS.filter(field => !read[field]);

export const isServerReadUsable = (read: CardScanResult) =>
  read.success && read.full_name !== '' && read.id_number !== '';

/** True if the server knows modes, and so can be asked for a slower, fuller read. */
export const serverKnowsModes = (read: CardScanResult) => read.timings_ms !== null || read.mode !== '';
