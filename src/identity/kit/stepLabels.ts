import type {Translate} from '../../i18n';
import {IDENTITY_STEP_COUNT, IDENTITY_STEP_KEYS, type IdentityStepKey} from '../identitySteps';
import {isCheckingMember} from '../kycStore';

/** The step counter of a camera screen's top bar. */
export interface StepProgress {
  current: number;
  total: number;
}

/** A polling station takes only the card, the selfie and the liveness check. */
const STATION_STEP_COUNT = 3;

/** Returns the counter for step `n`. While an officer checks a member, counting starts at the second step. */
export const stepCounter = (n: number): StepProgress =>
  isCheckingMember() ? {current: n - 1, total: STATION_STEP_COUNT} : {current: n, total: IDENTITY_STEP_COUNT};

/** A step in a list. If the app doesn't know the step, its own title and description are shown. */
interface NamedStep {
  key: string;
  title: string;
  description: string;
}

const isKnown = (key: string): key is IdentityStepKey => IDENTITY_STEP_KEYS.includes(key as IdentityStepKey);

export const stepTitle = (t: Translate, {key, title}: NamedStep) =>
  isKnown(key) ? t(`kyc.step.${key}.title`) : title;

export const stepDescription = (t: Translate, {key, description}: NamedStep) =>
  isKnown(key) ? t(`kyc.step.${key}.description`) : description;

/** "Your selfie" becomes "your selfie", while "ID card" stays. */
export const inSentence = (label: string) =>
  label.replace(/^\p{Lu}(?!\p{Lu})/u, first => first.toLowerCase());
