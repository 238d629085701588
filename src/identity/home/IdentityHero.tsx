import {useNavigation} from '@react-navigation/native';
import type {Translate} from '../../i18n';
import {useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {ActionHero} from '../../ui';
import {IDENTITY_STEP_COUNT} from '../identitySteps';
import {stepTitle} from '../kit/stepLabels';
import {useAnnouncedOutcome} from '../kit/useAnnouncedOutcome';
import '../texts/home';
import type {VerificationSession} from '../verification/VerificationSession';
import type {IdentityStatus} from './identityStatus';

interface IdentityHeroProps {
  status: IdentityStatus;
  /** The name of the member's organisation, if she belongs to one. */
  org: string | undefined;
  loading: boolean;
  /** True if the last read of the progress failed. */
  failed: boolean;
  starting: boolean;
  onRetry: () => void;
  onStart: () => void;
  onOpenResult: () => void;
}

/** Returns "Sent 5 Mar", or only "Sent" if the day isn't known. */
export function sentOn(t: Translate, session: VerificationSession | null) {
  const day = fmtDate(session?.createdAt);
  return day ? t('kyc.home.sentOn', {day}) : t('kyc.home.sent');
}

/** Shows what the member does next, or what she is waiting for. */
export function IdentityHero(hero: IdentityHeroProps) {
  const {status, org} = hero;
  const {t} = useT();
  const approved = t('kyc.orgApproved', {org: org ?? t('kyc.yourOrg')});
  useAnnouncedOutcome(status.verified ? t('kyc.home.verified') : '', approved);
  if (status.verified) return <VerifiedHero {...hero} />;
  if (status.sent) return <SentHero {...hero} />;
  return status.unknown ? <UnknownHero {...hero} /> : <NextHero {...hero} />;
}

function VerifiedHero({org}: IdentityHeroProps) {
  const {t} = useT();
  const navigation = useNavigation();
  // Outside the tabs, the app has no "My verification" page to open.
  const hasStatusPage = navigation.getState()?.routeNames.includes('VerificationStatus' as never);
  return (
    <ActionHero
      chip={t('kyc.home.allDone', {count: IDENTITY_STEP_COUNT})}
      title={t('kyc.home.verified')}
      line={t('kyc.orgApproved', {org: org ?? t('kyc.yourOrg')})}
      action={
        hasStatusPage
          ? {label: t('kyc.home.myVerification'), onPress: () => navigation.navigate('VerificationStatus')}
          : undefined
      }
    />
  );
}

function SentHero({status: {submission, session}, onOpenResult}: IdentityHeroProps) {
  const {t} = useT();
  const isRunning = submission === 'processing';
  return (
    <ActionHero
      chip={isRunning ? t('kyc.home.sentRunning') : sentOn(t, session)}
      title={t(isRunning ? 'kyc.home.checksRunning' : 'kyc.home.withOfficer')}
      line={t(isRunning ? 'kyc.minuteOrTwo' : 'kyc.home.officerDecides')}
      action={{label: t('kyc.home.seeResult'), onPress: onOpenResult}}
      note={t('kyc.home.locked')}
    />
  );
}

function UnknownHero({org, loading, failed, onRetry}: IdentityHeroProps) {
  const {t} = useT();
  return (
    <ActionHero
      chip={org && t('kyc.home.verifyingFor', {org})}
      chipDot={false}
      title={t(failed ? 'kyc.home.progressFailed' : 'kyc.home.progressChecking')}
      line={t(failed ? 'kyc.home.checkConnection' : 'kyc.home.progressReading')}
      // This button and note are as high as those of `NextHero`, so that the steps below don't shift when it
      // appears.
      action={{
        label: t(failed ? 'common.retry' : 'common.loading'),
        icon: null,
        loading,
        onPress: onRetry,
      }}
      note={t('kyc.home.canStop')}
    />
  );
}

function NextHero({status: {summary}, starting, onStart}: IdentityHeroProps) {
  const {t} = useT();
  // Before anything is sent there is always a next step.
  const next = summary.next!;
  const {needsRescan} = summary.rows.find(({step}) => step === next)!;
  return (
    <ActionHero
      chip={t('kyc.home.stepNext', {n: next.number})}
      title={needsRescan ? t('kyc.scanAgain') : stepTitle(t, next)}
      line={t(needsRescan ? 'kyc.home.noUsablePhotos' : `kyc.copy.${next.key}.line`)}
      action={{
        label: t(needsRescan ? 'kyc.scanAgain' : `kyc.copy.${next.key}.start`),
        loading: starting,
        onPress: onStart,
      }}
      note={t('kyc.home.canStop')}
    />
  );
}
