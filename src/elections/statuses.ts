import {tr} from '../i18n';
import './texts/records';

type Group = 'upcoming' | 'open' | 'closed';
type Tone = 'grey' | 'warm' | 'ok';

const STATUS = {
  DRAFT: ['upcoming', 'grey'],
  PUBLISHED: ['upcoming', 'grey'],
  REGISTRATION_OPEN: ['upcoming', 'warm'],
  REGISTRATION_CLOSED: ['upcoming', 'grey'],
  VOTING_OPEN: ['open', 'ok'],
  VOTING_CLOSED: ['closed', 'grey'],
  TALLYING: ['closed', 'warm'],
  RESULTS_ANNOUNCED: ['closed', 'warm'],
  DISPUTE_PERIOD: ['closed', 'warm'],
  CERTIFIED: ['closed', 'ok'],
  ARCHIVED: ['closed', 'grey'],
} as const satisfies Record<string, [Group, Tone]>;

export type ElectionStatus = keyof typeof STATUS;

/** Home lists elections with these statuses as coming. Drafts aren't among them. */
export const COMING_STATUSES: readonly string[] = [
  'PUBLISHED',
  'REGISTRATION_OPEN',
  'REGISTRATION_CLOSED',
] satisfies ElectionStatus[];

/** Voting is over, and the results aren't out yet. */
export const COUNTING_STATUSES: readonly string[] = ['VOTING_CLOSED', 'TALLYING'] satisfies ElectionStatus[];

export const RESULT_STATUSES: readonly string[] = [
  'RESULTS_ANNOUNCED',
  'DISPUTE_PERIOD',
  'CERTIFIED',
  'ARCHIVED',
] satisfies ElectionStatus[];

/** The results change only if the votes are counted anew. */
export const FINAL_STATUSES: readonly string[] = ['CERTIFIED', 'ARCHIVED'] satisfies ElectionStatus[];

/** Every member may see the turnout in these statuses. */
export const TURNOUT_STATUSES: readonly string[] = [...COUNTING_STATUSES, ...RESULT_STATUSES];

export const COMMAND_CENTRE_STATUSES: readonly string[] = [
  'VOTING_OPEN',
  'TALLYING',
  'RESULTS_ANNOUNCED',
  'DISPUTE_PERIOD',
  'CERTIFIED',
] satisfies ElectionStatus[];

/** A member may vote, or have voted, in an election with one of these statuses. */
export const BALLOT_STATUSES: readonly string[] = ['VOTING_OPEN', ...TURNOUT_STATUSES];

/** The verification levels that allow a member to start the checks before a ballot. */
export const VOTE_VERIFIED_LEVELS: readonly string[] = [
  'BASIC',
  'STANDARD',
  'ENHANCED',
  'BIOMETRIC',
  'IN_PERSON',
];

export interface ElectionStatusInfo {
  label: string;
  tone: Tone;
  group: Group;
}

const isKnown = (word: string): word is ElectionStatus => Object.hasOwn(STATUS, word);

/**
 * Returns how a status is shown. If the app doesn't know a status, it shows the server's word, and lists the election
 * among the upcoming ones.
 */
export function statusOf(word: string | null | undefined): ElectionStatusInfo {
  if (word && isKnown(word)) {
    const [group, tone] = STATUS[word];
    return {label: tr(`elections.status.${word}`), tone, group};
  }
  const label = word ? word.replaceAll('_', ' ').toLowerCase() : tr('elections.status.unknown');
  return {label, tone: 'grey', group: 'upcoming'};
}

const PILL_TONES: Record<string, 'ok' | 'amber' | 'brand'> = {
  ok: 'ok',
  mint: 'ok',
  warm: 'amber',
  signal: 'amber',
  brand: 'brand',
};

export const pillToneOf = (tone: string) => PILL_TONES[tone] ?? 'grey';
