import type {TextKey} from '../../i18n';
import type {IconName} from '../../ui';
import '../texts/recheck';

/** The three checks before a ballot, in their order. */
export const CHECKS = ['face', 'lock', 'id'] as const;
export type Check = (typeof CHECKS)[number];

export type CheckState = 'pending' | 'checking' | 'passed' | 'skipped' | 'failed';
export type CheckStates = Record<Check, CheckState>;

interface CheckWords {
  title: TextKey;
  short: TextKey;
  icon: IconName;
  pillIcon: IconName;
}

export const CHECK_WORDS: Record<Check, CheckWords> = {
  face: {
    title: 'liveness.rv.face',
    short: 'liveness.rv.step.face.short',
    icon: 'face-scan',
    pillIcon: 'face-scan',
  },
  lock: {
    title: 'liveness.rv.step.lock',
    short: 'liveness.rv.step.lock',
    icon: 'fingerprint',
    pillIcon: 'lock',
  },
  id: {title: 'liveness.rv.id', short: 'liveness.rv.id', icon: 'id-card', pillIcon: 'id-card'},
};

const isSettled = (state: CheckState) => state === 'passed' || state === 'skipped';

/** Returns the check that the member is at. */
export const currentCheck = (states: CheckStates): Check =>
  CHECKS.find(check => !isSettled(states[check])) ?? 'id';

interface CheckTag {
  label: TextKey;
  spoken: TextKey;
  tone: 'ok' | 'grey' | 'warm' | 'amber' | 'ink';
}

const TAGS = {
  passed: {label: 'liveness.rv.tag.passed', spoken: 'liveness.rv.say.passed', tone: 'ok'},
  skipped: {label: 'liveness.rv.tag.notHere', spoken: 'liveness.rv.say.notHere', tone: 'grey'},
  failed: {label: 'common.retry', spoken: 'liveness.rv.say.retry', tone: 'warm'},
  checking: {label: 'liveness.rv.tag.checking', spoken: 'liveness.rv.say.checking', tone: 'amber'},
  now: {label: 'liveness.rv.tag.now', spoken: 'liveness.rv.say.now', tone: 'ink'},
  next: {label: 'liveness.rv.tag.next', spoken: 'liveness.rv.say.next', tone: 'grey'},
  later: {label: 'liveness.rv.tag.later', spoken: 'liveness.rv.say.then', tone: 'grey'},
} as const satisfies Record<string, CheckTag>;

export function tagOf(check: Check, states: CheckStates): CheckTag {
  const state = states[check];
  if (state !== 'pending') return TAGS[state];
  const ahead = CHECKS.indexOf(check) - CHECKS.indexOf(currentCheck(states));
  return ahead === 0 ? TAGS.now : ahead === 1 ? TAGS.next : TAGS.later;
}

/** The first four characters and the last two of an ID number. */
export const maskedId = (id: string | undefined) =>
  id && id.length >= 4 ? `${id.slice(0, 4)}****${id.slice(-2)}` : '****';
