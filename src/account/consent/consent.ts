import {asRecord, asText, isRecord, textOrNull} from '../../core/readers';
import type {IconName} from '../../ui';

/** The version that new members agree to. It is valid for everybody unless the server names another. */
export const MEMBER_CONSENT_VERSION = '2026-11';

interface ConsentPurpose {
  key: string;
  required: boolean;
  icon: IconName;
}

/** Always shown and sent in this order. */
export const MEMBER_CONSENT_PURPOSES = [
  {key: 'membership_register', required: true, icon: 'user-check'},
  {key: 'identity_verification', required: true, icon: 'id-card'},
  {key: 'elections_and_receipts', required: true, icon: 'ballot-box'},
  {key: 'organisation_messages', required: false, icon: 'message'},
] as const satisfies ConsentPurpose[];

export type PurposeKey = (typeof MEMBER_CONSENT_PURPOSES)[number]['key'];

/** Returns the text keys of a purpose: its name, and what it lets the organisation do. */
export const consentTextKeys = (key: PurposeKey) =>
  ({label: `auth.consent.${key}.label`, line: `auth.consent.${key}.line`}) as const;

export const REQUIRED_CONSENT_KEYS = MEMBER_CONSENT_PURPOSES.filter(({required}) => required).map(
  ({key}) => key,
);

export const consentComplete = (ticked: readonly string[]) =>
  REQUIRED_CONSENT_KEYS.every(key => ticked.includes(key));

export const consentPurposesOf = (ticked: readonly string[]) =>
  MEMBER_CONSENT_PURPOSES.map(({key}) => key).filter(key => ticked.includes(key));

export const toggleConsent = (ticked: readonly string[], key: string) =>
  consentPurposesOf(ticked.includes(key) ? ticked.filter(other => other !== key) : [...ticked, key]);

export interface ConsentRecord {
  version: string;
  purposes: readonly string[];
  acceptedAt: string | null;
}

/** Returns the consent on record, or null if it was never given or is withdrawn. */
export function currentConsent(answer: unknown): ConsentRecord | null {
  const {current} = asRecord(answer);
  if (!isRecord(current)) return null;
  const {version, purposes, acceptedAt} = current;
  return {
    version: asText(version),
    purposes: Array.isArray(purposes) ? purposes.map(String) : [],
    acceptedAt: textOrNull(acceptedAt),
  };
}

/** Returns the version that the member must agree to. */
export const consentVersionFor = (answer: unknown) =>
  asText(asRecord(answer).requiredVersion) || MEMBER_CONSENT_VERSION;

export const needsConsent = (answer: unknown) =>
  isRecord(answer) && currentConsent(answer)?.version !== consentVersionFor(answer);
