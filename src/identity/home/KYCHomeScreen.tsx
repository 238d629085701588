import {useNavigation, useRoute} from '@react-navigation/native';
import {useEffect, useLayoutEffect, useRef, useState} from 'react';
import {Alert, RefreshControl} from 'react-native';
import {isNotOffered} from '../../core/api/ApiError';
import {now} from '../../core/clock';
import {useInFront} from '../../core/navigation/useInFront';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {LoadFailure} from '../../core/requests/LoadFailure';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRequest} from '../../core/requests/useRequest';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {isInReview} from '../../core/session/UserProfile';
import {useShellStore} from '../../core/shell/shellStore';
import {ensureKey} from '../../core/signing/appKey';
import {useT} from '../../i18n';
import {Button, ErrorNote, Figure, Screen, SectionHeader, TopBar} from '../../ui';
import {IDENTITY_STEP_COUNT, IDENTITY_STEPS, type IdentityStepKey} from '../identitySteps';
import {IconNote} from '../kit/OfficerLine';
import {UploadList} from '../kit/UploadList';
import {useInTabs} from '../kit/useInTabs';
import {useKYCStore} from '../kycStore';
import {isCardPhoto} from '../review/missingEvidence';
import '../texts/home';
import {useAfterUpload, useUploads} from '../uploads/useUploads';
import type {StepRow} from '../verification/summariseSteps';
import {ChipCard} from './ChipCard';
import {IdentityHero} from './IdentityHero';
import type {IdentityProgress} from './IdentityProgress';
import {identityStatus} from './identityStatus';
import {PersonalDetailsSheet} from './PersonalDetailsSheet';
import {StatusNote} from './StatusNote';
import {StepList, stepAction} from './StepList';
import {useIdentityProgress} from './useIdentityProgress';

/** The identity home: shows the six steps, how far each is, and what comes next. */
export function KYCHomeScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const inFront = useInFront();
  const inTabs = useInTabs();
  const isFirst = navigation.getState()?.routes[0]?.key === useRoute().key;
  const user = useAuthStore(session => session.user);
  const sessionId = useKYCStore(check => check.sessionId);
  const uploads = useUploads();
  const progress = useIdentityProgress();
  const {data, error, loading, cachedAt, message, reload, refreshSteps, setProgress, ensureSession} =
    progress;
  const [openedAt, setOpenedAt] = useState<number | null>(null);
  const savingDetails = useRequest();
  const [expandedStep, setExpandedStep] = useState<number | null>(null);
  const [waitingStep, setWaitingStep] = useState<IdentityStepKey | null>(null);

  const statusFrom = (known: IdentityProgress | null, isRead: boolean) =>
    identityStatus({user, progress: known, isRead, uploadsByStep: uploads.byStep, now: now()});
  const status = statusFrom(data, data !== null && cachedAt === null && !error);
  const {verified, summary, stepsLeft} = status;
  /** True while the details are being saved, also after their sheet has closed. They needn't be filled in again. */
  const isRecordingDetails = savingDetails.busy && summary.next?.key === 'personal_info';
  const org = orgNameOf(user) ?? undefined;

  useRefreshOnFocus(reload);

  // Step records must be signed. Make a missing key early, while the member reads the page.
  useEffect(() => void ensureKey(), []);

  useEffect(() => useShellStore.getState().setIdentityStepsLeft(stepsLeft), [stepsLeft]);

  useAfterUpload(uploads.sent, () => refreshSteps().catch(() => {}));
  const sentCards = uploads.sent.filter(isCardPhoto).length;
  const sentCardsBefore = useRef(sentCards);
  useLayoutEffect(() => {
    // The server's verdict on the card was about earlier photos. Drop it once a new photo has arrived.
    if (sentCards > sentCardsBefore.current) setProgress({idPhotos: null});
    sentCardsBefore.current = sentCards;
  }, [sentCards, setProgress]);

  const {refreshing, refresh} = useRefresh(reload);

  const openResult = () => {
    useKYCStore.getState().setVerificationResult(data?.latestSession ?? null);
    navigation.navigate('KYCResult');
  };

  const openStep = (key: IdentityStepKey, rescan = false) => {
    const {screen} = IDENTITY_STEPS.find(step => step.key === key)!;
    if (screen === '__personal__') {
      setOpenedAt(Date.now());
      // Saving sends all details. With an old profile, it would undo what the member has corrected on another phone.
      void useAuthStore.getState().refreshProfile();
    } else if (screen === 'DocumentCapture') navigation.navigate(screen, rescan ? {rescan} : undefined);
    else navigation.navigate(screen);
  };

  /** Returns the progress in the step's session; null if there is none, or if the member has left the page. */
  const sessionFor = async (key: IdentityStepKey) => {
    setWaitingStep(key);
    const found = await ensureSession();
    setWaitingStep(null);
    return inFront() ? found : null;
  };

  /**
   * Opens the pressed step, or the next one instead: `sessionFor` may have begun a new session, in which earlier steps
   * must be done first, or may have learned that the pressed step is already done. A step that is done is repeated only
   * if the page showed it as done when it was pressed.
   */
  const takeStep = async ({step: {key}, done: isAgain}: StepRow) => {
    const found = await sessionFor(key);
    if (!found) return;
    const current = statusFrom(found, true);
    const {rows, next} = current.summary;
    const pressed = rows.find(({step}) => step.key === key)!;
    const canTakePressed = stepAction(pressed, current) === 'take' && (isAgain || !pressed.done);
    const row = canTakePressed ? pressed : rows.find(({step}) => step === next);
    // With `rescan`, the member returns here afterwards. An officer may also ask for new photos of a card that was
    // scanned at registration.
    if (row) openStep(row.step.key, row.needsRescan || (row.fromRegistration && row.done));
  };

  /** Repeats the step of a failed upload. If its session has ended, the next step of the new one opens instead. */
  const redo = async (key: IdentityStepKey) => {
    const found = await sessionFor(key);
    if (!found) return;
    const isSame = found.latestSession?.id === sessionId;
    const due = isSame ? key : statusFrom(found, true).summary.next?.key;
    if (due) openStep(due);
  };

  const handlePress = (row: StepRow) => {
    const {number, key} = row.step;
    const action = stepAction(row, status);
    if (action === 'details') setExpandedStep(expandedStep === number ? null : number);
    else if (action === 'result') openResult();
    else if (action === 'take' && key === 'personal_info') openStep(key);
    else if (action === 'take') void takeStep(row);
  };

  const clear = () => {
    useKYCStore.getState().reset();
    void reload();
  };
  const confirmClear = () =>
    Alert.alert(t('kyc.home.clear.title'), t('kyc.home.clear.body'), [
      {text: t('common.cancel'), style: 'cancel'},
      {text: t('kyc.home.clear.confirm'), style: 'destructive', onPress: clear},
    ]);

  const count = {done: summary.doneCount, total: IDENTITY_STEP_COUNT};
  const isSwitchedOff = !verified && data === null && isNotOffered(error);
  const header = (
    <TopBar
      variant="stack"
      title={t('kyc.home.title')}
      subtitle={org && t('kyc.home.verifyingFor', {org})}
      onBack={inTabs && isFirst ? undefined : navigation.goBack}
      right={
        !status.unknown &&
        !isSwitchedOff && (
          <Figure size="m" onInk accessibilityLabel={t('kyc.home.countA11y', count)}>
            {t('kyc.home.count', count)}
          </Figure>
        )
      }
    />
  );
  const refreshControl = <RefreshControl refreshing={refreshing} onRefresh={refresh} />;
  if (isSwitchedOff) {
    return (
      <Screen tabBar={inTabs} refreshControl={refreshControl} header={header}>
        <LoadFailure error={error} />
      </Screen>
    );
  }
  return (
    <Screen tabBar={inTabs} refreshControl={refreshControl} header={header}>
      <IdentityHero
        status={status}
        org={org}
        loading={loading}
        failed={error !== null}
        starting={progress.starting || isRecordingDetails}
        onRetry={refresh}
        onStart={() => handlePress(summary.rows.find(({step}) => step === summary.next)!)}
        onOpenResult={openResult}
      />
      {message === '' && error != null && !status.unknown && !isNotOffered(error) && (
        <ErrorNote>{t('kyc.home.progressFailedPull')}</ErrorNote>
      )}
      {message !== '' && openedAt === null && <ErrorNote>{message}</ErrorNote>}
      {error != null && <LastUpdatedNote cachedAt={cachedAt} />}
      {!verified && data?.latestSession && (
        <StatusNote
          latestSession={data.latestSession}
          org={org ?? t('kyc.yourOrg')}
          onOpenResult={openResult}
        />
      )}
      <UploadList
        title={t('kyc.home.sendingBg')}
        jobs={uploads.jobs}
        hideSent
        onRetry={uploads.retryFailed}
        onRedo={key => void redo(key)}
      />
      {/* A member in review has taken all steps, but until her progress has loaded, the list would call them undone. */}
      {!(status.unknown && isInReview(user)) && (
        <>
          <SectionHeader
            variant="title"
            title={t('kyc.home.stepsHeading', {word: t('kyc.home.six')})}
            note={t('kyc.home.inOrder')}
          />
          <StepList
            status={status}
            user={user}
            expandedStep={expandedStep}
            waitingStep={waitingStep}
            onPress={handlePress}
          />
        </>
      )}
      <ChipCard user={user} />
      {!verified && <IconNote icon="officer" text={t('kyc.home.noSensor')} />}
      {sessionId && (
        <Button
          variant="text"
          full={false}
          leadingIcon="start-over"
          title={t('kyc.home.clear.link')}
          onPress={confirmClear}
        />
      )}
      <PersonalDetailsSheet
        openedAt={openedAt}
        onClose={() => setOpenedAt(null)}
        progress={progress}
        saving={savingDetails}
      />
    </Screen>
  );
}
