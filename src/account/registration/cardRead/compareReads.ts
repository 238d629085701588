import type {MrzRead} from '../../../identity';
import type {CardScanResult} from './CardScanResult';
import {sameWords, wordsOf} from './nameRelation';

export const AGREEMENT_FIELDS = [
  'id_number',
  'date_of_birth',
  'full_name',
  'gender',
  'date_of_expiry',
] as const;

interface ComparedField {
  device: string;
  server: string;
  match: boolean;
}

/** Whether the phone and the server have read the same details from a card. */
export interface ReadAgreement {
  /** Who has compared the details. */
  by: 'server' | 'app';
  compared: boolean;
  /** Null when nothing was compared. */
  matches: boolean | null;
  fields: Record<string, ComparedField>;
  mismatched: string[];
}

/** The state and the result of the server's check of what the phone has read. */
export interface CardCheck {
  status: 'idle' | 'running' | 'agreed' | 'mismatch' | 'not_compared' | 'failed';
  agreement?: ReadAgreement;
  serverMrzValid?: boolean | null;
  /** How long the server took. */
  ms?: number;
  timings?: Record<string, number>;
  error?: string;
}

const normalised = (value: string) => value.toUpperCase().replace(/[\s\-./<]/g, '');

/** True if two values of a field mean the same, however they are written. */
export function sameValue(field: string, device: string, server: string) {
  if (field === 'full_name') return sameWords(wordsOf(device), wordsOf(server));
  if (field === 'gender') return normalised(device)[0] === normalised(server)[0];
  return normalised(device) === normalised(server);
}

const rank = (field: string) => {
  const index = (AGREEMENT_FIELDS as readonly string[]).indexOf(field);
  return index < 0 ? AGREEMENT_FIELDS.length : index;
};
const mismatchedIn = (fields: ReadAgreement['fields']) =>
  Object.keys(fields)
    .filter(field => !fields[field]!.match)
    .sort((a, b) => rank(a) - rank(b) || (a < b ? -1 : 1));

const notCompared = (by: ReadAgreement['by'], fields: ReadAgreement['fields'] = {}): ReadAgreement => ({
  by,
  compared: false,
  matches: null,
  fields,
  mismatched: [],
});

function compared(
  by: ReadAgreement['by'],
  fields: ReadAgreement['fields'],
  verdict?: boolean | null,
): ReadAgreement {
  const mismatched = mismatchedIn(fields);
  return {by, compared: true, matches: verdict ?? mismatched.length === 0, fields, mismatched};
}

/** Compares what the phone and the server have read. If the server has done so itself, its comparison counts. */
export function agreementFrom(serverRead: CardScanResult, phoneRead: MrzRead | null): ReadAgreement {
  const {agreement} = serverRead;
  if (agreement) {
    const fields = Object.fromEntries(
      Object.entries(agreement.fields).map(([name, {device, server, match}]) => [
        name,
        {device, server, match},
      ]),
    );
    return agreement.compared ? compared('server', fields, agreement.matches) : notCompared('server', fields);
  }
  // Without valid check digits the server may have misread the card itself, so its values aren't compared.
  if (!phoneRead || serverRead.mrz_valid !== true) return notCompared('app');
  const fields: ReadAgreement['fields'] = {};
  for (const field of AGREEMENT_FIELDS) {
    const [device, server] = [phoneRead[field], serverRead[field]];
    if (device && server) fields[field] = {device, server, match: sameValue(field, device, server)};
  }
  return Object.keys(fields).length ? compared('app', fields) : notCompared('app');
}

/**
 * The server may accept a misread name if only similar letters differ. Here such a name is a mismatch until the form
 * has the printed one.
 */
function withPrintedName(agreement: ReadAgreement, serverRead: CardScanResult): ReadAgreement {
  const name = serverRead.agreement?.fields.full_name;
  if (!agreement.compared || !name?.match || name.rule !== 'printed-slip') return agreement;
  const full_name = {device: name.device, server: name.printed || name.server, match: false};
  return compared('server', {...agreement.fields, full_name}, false);
}

const numbersIn = (timings: Record<string, unknown>) =>
  Object.fromEntries(Object.entries(timings).filter(([, ms]) => Number.isFinite(ms))) as Record<
    string,
    number
  >;

export function checkFrom(
  serverRead: CardScanResult,
  phoneRead: MrzRead | null,
  ms: number,
  {namesAdopted = false} = {},
): CardCheck {
  const found = agreementFrom(serverRead, phoneRead);
  const agreement = namesAdopted ? found : withPrintedName(found, serverRead);
  return {
    status: !agreement.compared ? 'not_compared' : agreement.matches ? 'agreed' : 'mismatch',
    agreement,
    serverMrzValid: serverRead.mrz_valid,
    ms,
    ...(serverRead.timings_ms && {timings: numbersIn(serverRead.timings_ms)}),
  };
}

/** Who has read the card: the phone or the server; null if neither has. */
export type ReadSource = 'device' | 'server' | null;

/** True if the registration may tell the server that the card's check digits confirm the details. */
export function isMrzVerified(readSource: ReadSource, fields: {mrzValid: boolean}, check: CardCheck) {
  if (!fields.mrzValid) return false;
  if (readSource !== 'device') return true;
  return check.status !== 'mismatch' && check.serverMrzValid !== false;
}
