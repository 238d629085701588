import type {Translate} from '../../i18n';
import '../texts/home';
import type {StepRow} from '../verification/summariseSteps';
import {sentOn} from './IdentityHero';
import type {IdentityStatus} from './identityStatus';

type Tone = 'grey' | 'ok' | 'warm' | 'brand';
interface StepPill {
  label: string;
  tone: Tone;
  dot?: boolean;
}

/** The state of a step in one or two words. */
export function stepPill(t: Translate, row: StepRow, sent: boolean): StepPill {
  const {done, officerFallback, needsRescan, state, step} = row;
  if (done) {
    if (officerFallback) return {label: t('kyc.home.pill.officer'), tone: 'grey'};
    return {label: t(step.key === 'review_submit' ? 'kyc.home.sent' : 'kyc.home.pill.done'), tone: 'ok'};
  }
  if (state === 'sending') return {label: t('kyc.home.pill.sending'), tone: 'grey', dot: true};
  if (state === 'notSent') return {label: t('kyc.home.pill.notSent'), tone: 'warm'};
  if (needsRescan) return {label: t('kyc.home.pill.scanAgain'), tone: 'warm'};
  if (state === 'next') return {label: t('kyc.home.pill.next'), tone: 'brand'};
  return {label: t(sent ? 'kyc.home.pill.notDone' : 'common.later'), tone: 'grey'};
}

/** The line under a step's title. */
export function stepLine(t: Translate, row: StepRow, {verified, sent, submission, session}: IdentityStatus) {
  const {officerFallback, fromRegistration, needsRescan, state, step} = row;
  if (officerFallback) return t('kyc.home.sub.officer');
  if (!verified) {
    if (state === 'sending') return t('kyc.home.sub.sending');
    if (state === 'notSent') return t('kyc.home.sub.notSent');
    if (needsRescan) return t('kyc.home.sub.rescan');
    if (step.key === 'review_submit' && sent) {
      return submission === 'processing' ? t('kyc.home.checksRunning') : sentOn(t, session);
    }
  }
  if (fromRegistration) {
    return t(step.key === 'personal_info' ? 'kyc.home.capturedAtReg' : 'kyc.home.scannedAtReg');
  }
  return t(`kyc.copy.${step.key}.sub`);
}
