import type {UserProfile} from '../core/session/UserProfile';
import {en} from './texts/steps';

/** The steps in the order in which a member takes them, and the route that opens each. */
const STEPS = [
  // No route: the identity home shows the personal details itself.
  ['personal_info', '__personal__'],
  ['document_capture', 'DocumentCapture'],
  ['selfie_with_id', 'SelfieCapture'],
  ['liveness', 'Liveness'],
  ['biometric_attestation', 'FingerprintCapture'],
  ['review_submit', 'KYCResult'],
] as const;

export type IdentityStepKey = (typeof STEPS)[number][0];

export const IDENTITY_STEPS = STEPS.map(([key, screen], index) => ({
  number: index + 1,
  key,
  title: en[`kyc.step.${key}.title`],
  description: en[`kyc.step.${key}.description`],
  screen,
}));
export type IdentityStepEntry = (typeof IDENTITY_STEPS)[number];

export const IDENTITY_STEP_KEYS = STEPS.map(([key]) => key);
export const IDENTITY_STEP_COUNT = STEPS.length;

/** The server counts two steps more than the member sees. */
export const SERVER_STEP_NUMBER = {
  personal_info: 1,
  document_capture: 2,
  selfie_with_id: 3,
  liveness: 4,
  biometric_attestation: 5,
  fingerprint: 6,
  face_recognition: 7,
  review_submit: 8,
};

/** Returns the server's number of the next step; undefined after the last. */
export function serverNextStep(stepKey: string): number | undefined {
  const index = IDENTITY_STEP_KEYS.indexOf(stepKey as IdentityStepKey);
  const next = index < 0 ? undefined : IDENTITY_STEP_KEYS[index + 1];
  return next && SERVER_STEP_NUMBER[next];
}

/** True if the member's card was read when she registered, which completes the first two steps. */
export const isRegisteredWithMrz = (profile: UserProfile | null) =>
  Boolean(profile?.mrzVerified && profile.nationalId);

/** Returns a date as YYMMDD, like the code lines on a card's back. Returns an empty text if the value is no date. */
export function toMrzDate(value: string | null | undefined): string {
  const text = value ?? '';
  const [, year, month, day] = /^\d\d(\d\d)-(\d\d)-(\d\d)/.exec(text) ?? [];
  if (year) return `${year}${month}${day}`;
  if (/^\d{6}$/.test(text)) return text;
  // Without "UTC", the date would be read in the phone's time zone, and midnight in Kenya is the day before in UTC.
  const date = new Date(`${text} UTC`);
  return Number.isNaN(date.getTime()) ? '' : date.toISOString().slice(2, 10).replaceAll('-', '');
}
