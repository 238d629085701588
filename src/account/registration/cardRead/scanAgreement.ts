import type {CardCheck, ReadSource} from './compareReads';
import type {FieldOrigin, IdFields, NameCorrection} from './IdForm';

interface ScanAgreementInput {
  readSource: ReadSource;
  fields: IdFields;
  check: CardCheck;
  /** How the phone has read the card, if it could. */
  device?: {ms: number; frame: 'photo' | 'preview'; mrzValid: boolean} | null;
  timings?: Record<string, number>;
  nameOrigin?: FieldOrigin;
  nameCorrection?: NameCorrection | null;
}

/** Tells the server how a new member's card was read, and whether the phone and the server have read the same. */
export type ScanAgreement = ReturnType<typeof scanAgreementPayload>;

export function scanAgreementPayload(input: ScanAgreementInput) {
  const {readSource, fields, check, device, timings, nameOrigin, nameCorrection} = input;
  const {agreement} = check;
  return {
    version: 1,
    ...(nameOrigin && {nameOrigin}),
    ...(nameCorrection && {
      nameCorrection: {from: nameCorrection.from.slice(0, 120), to: nameCorrection.to.slice(0, 120)},
    }),
    source: readSource ?? 'none',
    status: readSource === 'device' ? check.status : 'not_compared',
    compared: agreement?.compared ?? false,
    matches: agreement?.matches ?? null,
    comparedBy: agreement?.by ?? null,
    mismatched: agreement?.mismatched ?? [],
    fields: agreement?.fields ?? {},
    deviceMrzValid: device?.mrzValid ?? null,
    deviceFrame: device?.frame ?? null,
    serverMrzValid: readSource === 'server' ? fields.mrzValid : (check.serverMrzValid ?? null),
    ...(check.error && {error: check.error.slice(0, 200)}),
    timings: {
      ...timings,
      ...(device && {phoneReadMs: device.ms}),
      ...(check.ms !== undefined && {serverCheckMs: check.ms}),
    },
    ...(check.timings && {serverTimings: check.timings}),
  };
}
