import {type AnyRecord, isRecord} from '../../core/readers';
import {type TextKey, tr} from '../../i18n';
import '../texts/checks';
import type {CompletedStep} from '../verification/VerificationSession';

/** How the server's own check of one step came out. */
export interface ServerVerdict {
  verdict: 'pending' | 'notRun' | 'yes' | 'unclear' | 'no';
  /** The details of the card that differ, in words. */
  differs?: string[];
}

const PENDING = ['PENDING', 'QUEUED', 'RUNNING', 'PROCESSING', 'STARTED', 'IN_PROGRESS'];
const NOT_RUN = ['NOT_RUN', 'SKIPPED', 'ERROR', 'UNAVAILABLE', 'TIMEOUT'];
const YES = ['PASSED', 'PASS', 'MATCH', 'MATCHED', 'AGREE', 'AGREES', 'OK'];
const NO = ['FAILED', 'FAIL', 'NO_MATCH', 'MISMATCH', 'DIFFERS', 'REVIEW', 'MANUAL_REVIEW', 'FLAGGED'];

const FIELDS: Record<string, TextKey> = {
  id_number: 'kyc.field.w.idNumber',
  document_number: 'kyc.field.w.idNumber',
  date_of_birth: 'kyc.field.w.dob',
  full_name: 'kyc.field.w.name',
  gender: 'kyc.field.w.sex',
  sex: 'kyc.field.w.sex',
  date_of_expiry: 'kyc.field.w.expiry',
  expiry_date: 'kyc.field.w.expiry',
  nationality: 'kyc.field.w.nationality',
  serial_number: 'kyc.field.w.serial',
};
const fieldWord = (name: string) => {
  const key = FIELDS[name];
  return key ? tr(key) : name.replaceAll('_', ' ');
};

/** Returns an object that has content, otherwise undefined. */
export const nonEmptyRecord = (value: unknown): AnyRecord | undefined =>
  isRecord(value) && Object.keys(value).length > 0 ? value : undefined;

/**
 * Returns the server's own finding about a step. Servers put it in several places; the first one with content counts.
 */
export function serverFinding(entry: CompletedStep | undefined, kind: 'agreement' | 'check') {
  if (!entry) return undefined;
  const [check, evidence, data] = [entry.serverCheck, entry.evidence, entry.data].map(nonEmptyRecord);
  const places =
    kind === 'agreement'
      ? [check?.agreement, entry.agreement, check, evidence?.agreement, data?.agreement, data?.scanAgreement]
      : [check, entry.server_check, evidence?.serverCheck];
  return places.map(nonEmptyRecord).find(Boolean);
}

export function readVerdict(check: AnyRecord | undefined): ServerVerdict | undefined {
  if (!check) return undefined;
  const words = [check.status, check.result, check.verdict, check.outcome];
  const word = String(words.find(value => typeof value === 'string') ?? '').toUpperCase();
  const flags = [check.passed, check.matches, check.match, check.agrees, check.agree];
  const flag = flags.find(value => typeof value === 'boolean');

  if (PENDING.includes(word)) return {verdict: 'pending'};
  if (NOT_RUN.includes(word) || check.ran === false || check.compared === false) return {verdict: 'notRun'};
  if (flag === true || YES.includes(word)) return {verdict: 'yes'};
  if (flag !== false && !NO.includes(word)) return {verdict: 'unclear'};
  const differs = Object.entries(nonEmptyRecord(check.fields) ?? {})
    .filter(([, field]) => isRecord(field) && field.match === false)
    .map(([name]) => fieldWord(name));
  return {verdict: 'no', ...(differs.length > 0 && {differs})};
}
