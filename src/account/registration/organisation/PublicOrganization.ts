import {asRecord, asText} from '../../../core/readers';
import type {Translate} from '../../../i18n';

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

/** POLITICAL_PARTY reads as Political party. */
export function typeWords(type: string, t: Translate) {
  const words = type.replaceAll('_', ' ').toLowerCase();
  return words ? words[0]!.toUpperCase() + words.slice(1) : t('auth.reg.orgType');
}

export const organizationsNamed = (organizations: readonly PublicOrganization[], search: string) =>
  organizations.filter(({name}) => name.toLowerCase().includes(search.toLowerCase()));
