import {apiClient} from '../core/api/apiClient';
import {asList, asRecord, strictText} from '../core/readers';
import {dedupeRequest} from '../core/requests/dedupeRequest';

const GIVING_MODES = ['OFF', 'DEMO', 'SANDBOX', 'LIVE'] as const;
export type GivingMode = (typeof GIVING_MODES)[number];

export interface Appeal {
  id: string;
  title: string;
  slug: string;
  description: string;
  status: string;
  suggestedAmounts: number[];
  targetKes: number | null;
  raisedKes: number | null;
  donors: number | null;
}

export interface GivingOrg {
  name: string;
  logoUrl: string | null;
  brand: {primary: string | null; secondary: string | null};
}

export interface MemberAppeals {
  org: GivingOrg | null;
  mode: GivingMode;
  appeals: Appeal[];
}

export const isPresent = <Value>(value: Value | null): value is Value => value !== null;

/** Returns an amount or count, rounded to a whole number. Also reads a text such as "1,500". */
export function wholeNumberOrNull(value: unknown): number | null {
  const text = typeof value === 'string' ? value.replaceAll(',', '').trim() : null;
  if (text !== null && !/^[-+]?(\d+\.?\d*|\.\d+)(e[-+]?\d+)?$/i.test(text)) return null;
  const number = text === null ? value : Number(text);
  return typeof number === 'number' && Number.isFinite(number) ? Math.round(number) : null;
}

export function modeOf(value: unknown): GivingMode {
  const word = typeof value === 'string' ? value.toUpperCase() : '';
  return GIVING_MODES.find(mode => mode === word) ?? 'LIVE';
}

function readOrg(value: unknown): GivingOrg | null {
  const {name, logoUrl, brand} = asRecord(value);
  const title = strictText(name);
  if (!title) return null;
  const {primary, secondary} = asRecord(brand);
  return {
    name: title,
    logoUrl: strictText(logoUrl),
    brand: {primary: strictText(primary), secondary: strictText(secondary)},
  };
}

function readAppeal(value: unknown): Appeal | null {
  const appeal = asRecord(value);
  const slug = strictText(appeal.slug);
  const id = strictText(appeal.id) ?? strictText(appeal.appealId) ?? slug;
  const title = strictText(appeal.title);
  if (!id || !title) return null;
  return {
    id,
    title,
    slug: slug ?? id,
    description: strictText(appeal.description) ?? '',
    status: strictText(appeal.status) ?? 'OPEN',
    suggestedAmounts: asList(appeal.suggestedAmounts).map(wholeNumberOrNull).filter(isPresent),
    targetKes: wholeNumberOrNull(appeal.targetKes),
    raisedKes: wholeNumberOrNull(appeal.raisedKes),
    donors: wholeNumberOrNull(appeal.donors),
  };
}

/** The open appeals of the member's organisation. */
export function readMemberAppeals(answer: unknown): MemberAppeals {
  const {org, mode, appeals} = asRecord(answer);
  return {
    org: readOrg(org),
    mode: modeOf(mode),
    appeals: asList(appeals)
      .map(readAppeal)
      .filter(isPresent)
      .filter(appeal => appeal.status === 'OPEN'),
  };
}

export const canGive = (appeals: MemberAppeals | null) =>
  appeals !== null && appeals.mode !== 'OFF' && appeals.appeals.length > 0;

/** Returns the appeals. Home and the tab bar ask at the same moment and share one request. */
export const loadSharedAppeals = async () =>
  readMemberAppeals(await dedupeRequest('appeals', apiClient.fundraisingAppeals));

export const canGiveNow = async () => canGive(await loadSharedAppeals());
