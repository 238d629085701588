import {StackActions, useNavigation} from '@react-navigation/native';
import {RefreshControl} from 'react-native';
import {useStepBack} from '../../core/navigation/useStepBack';
import {useRefresh} from '../../core/requests/useRefresh';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {ActionButton, EmptyState, ErrorNote, Screen, SkeletonCard, TopBar} from '../../ui';
import {IDENTITY_STEP_COUNT, IDENTITY_STEPS, type IdentityStepKey} from '../identitySteps';
import {inSentence, stepCounter, stepTitle} from '../kit/stepLabels';
import {useInTabs} from '../kit/useInTabs';
import {useKYCStore} from '../kycStore';
import '../texts/home';
import '../texts/result';
import '../texts/steps';
import '../texts/uploads';
import {stepOfUpload} from '../uploads/summariseUploads';
import {blocksReview, uploadQueue} from '../uploads/uploadQueue';
import {ResultBody} from './ResultBody';
import {ReviewBody} from './ReviewBody';
import {ConfirmingBody, MissingBody, ProcessingBody, UploadsFailedBody, WaitingBody} from './SendingBodies';
import {useSubmission} from './useSubmission';

/** Phases before the session is sent, in which going back stops the send. */
const STOPPABLE_PHASES = ['waiting', 'uploadsFailed', 'confirming', 'missing'];
const SENT_PHASES = ['submitting', 'result'];
/**
 * The heading of each new page gets the focus. Phases with the same name are one page, so that the focus stays where it
 * is during a short wait.
 */
const PAGES = {
  loading: 'review',
  noSession: 'review',
  review: 'review',
  waiting: 'sending',
  confirming: 'sending',
  uploadsFailed: 'uploadsFailed',
  missing: 'missing',
  submitting: 'checks',
  result: 'result',
};

/** Step 6: sends everything for review, and follows the checks to the officer's decision. */
export function KYCResultScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const inTabs = useInTabs();
  const org = orgNameOf(useAuthStore(session => session.user));
  const page = useSubmission();
  const {phase, uploads, actions} = page;
  const isSent = SENT_PHASES.includes(phase.kind);
  const canBeStopped = STOPPABLE_PHASES.includes(phase.kind);

  const backToSteps = () => navigation.dispatch(StackActions.popToTop());
  const stop = () => {
    actions.stop();
    void actions.load();
  };
  const stepBack = isSent ? backToSteps : stop;
  useStepBack(isSent || canBeStopped, stepBack);

  const {refreshing, refresh} = useRefresh(() => actions.load());
  const send = () => void actions.send();
  const finish = () => {
    uploadQueue.clearDone();
    useKYCStore.getState().reset();
    backToSteps();
  };

  const redo = (key: IdentityStepKey) => {
    actions.stop();
    if (key === 'document_capture') return navigation.navigate('DocumentCapture', {rescan: true});
    if (key === 'liveness') return navigation.navigate('Liveness', {redo: true});
    backToSteps();
    const {screen} = IDENTITY_STEPS.find(step => step.key === key)!;
    // The personal details have no screen of their own: the identity home shows them.
    if (screen !== '__personal__' && screen !== 'KYCResult') navigation.navigate(screen);
  };

  const body = () => {
    switch (phase.kind) {
      case 'loading':
        return <SkeletonCard />;
      case 'noSession':
        return <EmptyState icon="id-card" title={t('kyc.res.nothing')} body={t('kyc.res.nothingBody')} />;
      case 'review':
        return <ReviewBody page={page} org={org} refreshing={refreshing} onRefresh={refresh} onRedo={redo} />;
      case 'waiting':
        return <WaitingBody since={phase.since} uploads={uploads} onRedo={redo} />;
      case 'uploadsFailed':
        return <UploadsFailedBody timedOut={phase.timedOut} uploads={uploads} onRetry={send} onRedo={redo} />;
      case 'confirming':
        return <ConfirmingBody />;
      case 'missing':
        return <MissingBody missing={phase.missing} onRedo={redo} />;
      case 'submitting':
        return (
          <ProcessingBody
            since={phase.since}
            resumed={phase.resumed}
            isSent={page.submission === 'processing'}
            checks={page.checks}
          />
        );
      case 'result':
        return <ResultBody page={page} org={org} />;
    }
  };

  const redoButton = (key: IdentityStepKey) => {
    const what = inSentence(stepTitle(t, IDENTITY_STEPS.find(step => step.key === key)!));
    const title = key === 'document_capture' ? t('kyc.res.scanCard') : t('kyc.redoWhat', {what});
    return <ActionButton title={title} onPress={() => redo(key)} />;
  };
  const notNow = <ActionButton variant="line" title={t('kyc.res.notNow')} onPress={stop} />;
  const footer = () => {
    switch (phase.kind) {
      case 'noSession':
        return <ActionButton title={t('kyc.res.goSteps')} onPress={backToSteps} />;
      case 'waiting':
        return <ActionButton variant="line" title={t('kyc.res.stopLater')} onPress={stop} />;
      case 'uploadsFailed': {
        const failed = uploads.failed.filter(blocksReview);
        const refusedUpload = failed.every(({refused}) => refused) && failed[0];
        return (
          <>
            {refusedUpload ? (
              redoButton(stepOfUpload(refusedUpload))
            ) : failed.length > 0 ? (
              <ActionButton title={t('kyc.res.retrySend')} onPress={send} />
            ) : (
              <ActionButton title={t('kyc.res.keepWaiting')} onPress={send} />
            )}
            {notNow}
          </>
        );
      }
      case 'missing':
        return (
          <>
            {redoButton(phase.missing[0]!.step.key)}
            {notNow}
          </>
        );
      case 'submitting':
        return <ActionButton variant="line" title={t('kyc.res.leave')} onPress={backToSteps} />;
      case 'result':
        return <ActionButton title={t('common.done')} onPress={finish} />;
      default:
        return null;
    }
  };

  const backLabel = isSent ? t('kyc.res.backSteps') : t(canBeStopped ? 'kyc.res.stopSending' : 'common.back');
  const canRefresh = !canBeStopped && phase.kind !== 'submitting';
  return (
    <Screen
      tabBar={inTabs}
      page={PAGES[phase.kind]}
      refreshControl={canRefresh ? <RefreshControl refreshing={refreshing} onRefresh={refresh} /> : undefined}
      header={
        <TopBar
          variant="stack"
          title={t(isSent ? 'kyc.home.myVerification' : 'kyc.step.review_submit.title')}
          subtitle={(isSent && org) || undefined}
          step={isSent ? undefined : stepCounter(IDENTITY_STEP_COUNT)}
          backLabel={backLabel}
          onBack={isSent || canBeStopped ? stepBack : navigation.goBack}
        />
      }
      footer={footer()}
    >
      {/* The error is shown at the top, near the button that the member pressed. */}
      {page.error !== '' && <ErrorNote>{page.error}</ErrorNote>}
      {body()}
    </Screen>
  );
}
