import type {ComponentProps} from 'react';
import {type TextKey, tr} from '../../../i18n';
import {humaniseCode} from '../../../i18n/humaniseCode';
import type {IconName, Pill, Tile} from '../../../ui';
import '../texts/incidents';

type Tone = ComponentProps<typeof Tile>['tone'];
export type Severity = 'LOW' | 'MEDIUM' | 'HIGH' | 'CRITICAL';

export interface IncidentCategory {
  category: string;
  label: TextKey;
  icon: IconName;
  tone: Tone;
  /** The default for the category, which the agent can change. */
  severity: Severity;
}

const newCategory = (
  category: string,
  label: TextKey,
  icon: IconName,
  tone: Tone,
  severity: Severity,
): IncidentCategory => ({category, label, icon, tone, severity});

export const INCIDENT_CATEGORIES = [
  newCategory('AGENT_DENIED_ENTRY', 'agent.cat.keptOut', 'lock', 'coral', 'HIGH'),
  newCategory('LATE_OPENING', 'agent.cat.lateOpening', 'clock', 'amber', 'MEDIUM'),
  newCategory('MISSING_MATERIALS', 'agent.cat.missingMaterials', 'ballot-box', 'amber', 'MEDIUM'),
  newCategory('KIEMS_FAILURE', 'agent.cat.kiems', 'monitor', 'blue', 'HIGH'),
  newCategory('VOTER_BRIBERY', 'agent.cat.bribery', 'receipt', 'violet', 'HIGH'),
  newCategory('INTIMIDATION', 'agent.cat.intimidation', 'alert', 'coral', 'HIGH'),
  newCategory('VIOLENCE', 'agent.cat.violence', 'alert', 'coral', 'CRITICAL'),
  newCategory('BALLOT_STUFFING_SUSPECTED', 'agent.cat.stuffing', 'ballot-box', 'coral', 'CRITICAL'),
  newCategory('IRREGULAR_COUNTING', 'agent.cat.counting', 'list', 'violet', 'HIGH'),
  newCategory('RESULTS_FORM_ISSUE', 'agent.cat.form', 'doc-check', 'blue', 'HIGH'),
  newCategory('OTHER', 'agent.cat.other', 'help', 'grey', 'MEDIUM'),
];

export const SEVERITIES: Record<Severity, TextKey> = {
  LOW: 'agent.sev.low',
  MEDIUM: 'agent.sev.medium',
  HIGH: 'agent.sev.high',
  CRITICAL: 'agent.sev.critical',
};

export const MAX_INCIDENT_TITLE_LENGTH = 80;
export const MAX_INCIDENT_TEXT_LENGTH = 1000;
const MIN_INCIDENT_TITLE_LENGTH = 3;
export const isIncidentTitleValid = (title: string) => title.trim().length >= MIN_INCIDENT_TITLE_LENGTH;

export const categoryLabel = (category: unknown): TextKey =>
  INCIDENT_CATEGORIES.find(entry => entry.category === category)?.label ?? 'agent.cat.incident';

type PillTone = ComponentProps<typeof Pill>['tone'];
const STATUSES: Record<string, [TextKey, PillTone]> = {
  REPORTED: ['agent.incStatus.sent', 'amber'],
  ACKNOWLEDGED: ['agent.incStatus.seen', 'brand'],
  ASSIGNED: ['agent.incStatus.assigned', 'brand'],
  RESOLVED: ['agent.incStatus.resolved', 'ok'],
  LEGAL: ['agent.incStatus.legal', 'brand'],
  DISMISSED: ['agent.incStatus.closed', 'grey'],
};

/** A status that this app doesn't know yet is shown as the server writes it. */
export function incidentStatusWords(status: string): {label: string; tone: PillTone} {
  const known = STATUSES[status];
  return known ? {label: tr(known[0]), tone: known[1]} : {label: status, tone: 'grey'};
}

const EVENTS: Record<string, TextKey> = {
  REPORTED: 'agent.event.reported',
  ACKNOWLEDGED: 'agent.incStatus.seen',
  ASSIGNED: 'agent.event.assigned',
  ESCALATED: 'agent.event.escalated',
  AUTO_ESCALATED: 'agent.event.escalated',
  RESOLVED: 'agent.incStatus.resolved',
  LEGAL: 'agent.event.legal',
  DISMISSED: 'agent.incStatus.closed',
  COMMENT: 'agent.event.note',
  MEDIA_ADDED: 'agent.event.photoAdded',
};

export const incidentEventWords = (event: string) =>
  EVENTS[event] ? tr(EVENTS[event]) : humaniseCode(event);
