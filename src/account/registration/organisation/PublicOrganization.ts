import {containsWords} from '../../../core/containsWords';
import {asRecord, asText} from '../../../core/readers';
import type {TextKey, Translate} from '../../../i18n';
import {humaniseCode} from '../../../i18n/humaniseCode';
import '../../texts/registration';

/** An organisation that takes new members. */
export interface PublicOrganization {
  id: string;
  name: string;
  /** Such as POLITICAL_PARTY; may be empty. */
  type: string;
}

export function readOrganization(answer: unknown): PublicOrganization {
  const {id, name, type} = asRecord(answer);
  return {id: asText(id), name: asText(name), type: asText(type)};
}

const TYPES = {
  POLITICAL_PARTY: 'auth.reg.orgType.POLITICAL_PARTY',
  ASSOCIATION: 'auth.reg.orgType.ASSOCIATION',
  SACCO: 'auth.reg.orgType.SACCO',
} as const satisfies Record<string, TextKey>;

/** Returns an organisation's type in words. A type that the app doesn't know keeps the server's word. */
export function typeWords(type: string, t: Translate) {
  if (Object.hasOwn(TYPES, type)) return t(TYPES[type as keyof typeof TYPES]);
  return humaniseCode(type) || t('auth.reg.orgType');
}

/** Returns the letters by which most people know a party: "PNU PoNU" for the "Party of National Unity". */
const initials = (name: string) =>
  [/\b[A-Z]/g, /\b\w/g].map(letters => name.match(letters)?.join('')).join(' ');

/** Finds organisations by words of their names, or by their initials. */
export const organizationsNamed = (organizations: readonly PublicOrganization[], search: string) =>
  organizations.filter(({name}) => containsWords(`${name} ${initials(name)}`, search));
