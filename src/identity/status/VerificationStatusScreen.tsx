import {useNavigation} from '@react-navigation/native';
import {RefreshControl} from 'react-native';
import {isNotOffered} from '../../core/api/ApiError';
import {asList} from '../../core/readers';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {LoadFailure} from '../../core/requests/LoadFailure';
import {useCachedRemote} from '../../core/requests/useCachedRemote';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {orgNameOf} from '../../core/session/organisationName';
import {useAuthStore} from '../../core/session/session';
import {useT} from '../../i18n';
import {fmtDate} from '../../i18n/dates';
import {ActionHero, color, IconButton, Screen, SectionHeader, SkeletonCard, TopBar, Txt} from '../../ui';
import {isRegisteredWithMrz} from '../identitySteps';
import {CheckList} from '../kit/CheckList';
import {OfficerLine} from '../kit/OfficerLine';
import {StatusTrack} from '../kit/StatusTrack';
import {UploadList} from '../kit/UploadList';
import {useAnnouncedOutcome} from '../kit/useAnnouncedOutcome';
import {useKYCStore} from '../kycStore';
import {lastChange} from '../result/resultWords';
import {reviewChecks} from '../review/reviewChecks';
import '../texts/status';
import {useUploads} from '../uploads/useUploads';
import {summariseSteps} from '../verification/summariseSteps';
import {normaliseSession, sessionToCache, submissionState} from '../verification/VerificationSession';
import {fetchSessions} from '../verification/verificationService';
import {Attempts} from './Attempts';
import {RecordedSteps} from './RecordedSteps';
import {statusHero} from './statusHero';

const LOADED_ATTEMPTS = 20;

function loadProfileAndAttempts() {
  void useAuthStore.getState().refreshProfile();
  return fetchSessions(LOADED_ATTEMPTS);
}

const readAttempts = (answer: unknown) =>
  asList(answer)
    .map(normaliseSession)
    .filter(session => session !== null);

/** "My verification": the member's status, what was checked, and her earlier attempts. */
export function VerificationStatusScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const chipReadOnPhone = useKYCStore(check => check.chipSummary !== null);
  const uploads = useUploads();
  const {data, error, loading, cachedAt, reload} = useCachedRemote(
    'verificationSessions',
    loadProfileAndAttempts,
    readAttempts,
    sessions => sessions.map(sessionToCache),
  );

  useRefreshOnFocus(reload);
  const {refreshing, refresh} = useRefresh(reload);

  const sessions = data ?? [];
  const isFirstRead = data === null && error === null;
  const [latest] = sessions;
  const submission = submissionState(latest);
  const org = orgNameOf(user) ?? t('liveness.vs.yourOrg');
  const registeredWithMrz = isRegisteredWithMrz(user);
  const verified = user?.kycStatus === 'VERIFIED';
  const {rows, doneCount} = summariseSteps({
    completedSteps: latest?.completedSteps ?? {},
    submission,
    registeredWithMrz,
    verified,
    uploadsByStep: uploads.byStep,
  });
  const attemptsUnknown = error != null && sessions.length === 0;
  const hero = statusHero({user, org, latest, doneCount, loading: isFirstRead, attemptsUnknown});
  const isSwitchedOff = attemptsUnknown && isNotOffered(error);

  // `useAnnouncedOutcome` takes null for an outcome that isn't known yet, and an empty text for none. After an approval,
  // the attempt may change before the profile does: announce nothing until both have changed.
  const isProfileOutdated =
    latest?.status === 'COMPLETED' && !['VERIFIED', 'REJECTED'].includes(user?.kycStatus ?? '');
  useAnnouncedOutcome(isFirstRead ? null : isProfileOutdated ? '' : hero.title, hero.line);

  const openSteps = () => navigation.navigate('KYCHome', undefined, {pop: true});

  return (
    <Screen
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
      header={
        <TopBar
          variant="stack"
          title={t('liveness.vs.title')}
          subtitle={org}
          onBack={navigation.goBack}
          right={
            <IconButton icon="refresh" accessibilityLabel={t('liveness.vs.refresh')} onPress={refresh} />
          }
        />
      }
    >
      {/* Without a status, the member would only read that she must do her steps, which aren't switched on. */}
      {(!isSwitchedOff || hero.stage > 0 || user?.kycStatus === 'REJECTED') && (
        <ActionHero
          chip={hero.chip}
          chipDot={hero.dot}
          title={hero.title}
          line={hero.line}
          action={hero.action && !isSwitchedOff ? {label: hero.action, onPress: openSteps} : undefined}
        >
          <StatusTrack index={hero.stage} />
        </ActionHero>
      )}
      {error != null && !(verified && isNotOffered(error)) && (
        <LoadFailure error={error} title={t('liveness.vs.failed')} retrying={loading} onRetry={refresh} />
      )}
      {error != null && <LastUpdatedNote cachedAt={cachedAt} />}
      <UploadList
        title={t('liveness.vs.sending')}
        jobs={uploads.jobs}
        hideSent
        onRetry={uploads.retryFailed}
      />
      {latest && submission !== 'notSent' && (
        <>
          <SectionHeader
            variant="title"
            title={t('liveness.vs.checks')}
            note={fmtDate(lastChange(latest), true) ?? undefined}
          />
          <CheckList
            checks={reviewChecks({
              session: latest,
              submission,
              registeredWithMrz,
              registrationCardMatch: user?.scanAgreement,
              chipReadOnPhone,
            })}
          />
          <OfficerLine />
        </>
      )}
      {!attemptsUnknown && !isFirstRead && (
        <>
          <SectionHeader variant="title" title={t('liveness.vs.steps')} note={t('liveness.vs.steps.note')} />
          <RecordedSteps rows={rows} />
        </>
      )}
      {isFirstRead && <SkeletonCard />}
      {sessions.length > 0 && (
        <>
          <SectionHeader variant="title" title={t('liveness.vs.attempts')} note={String(sessions.length)} />
          <Attempts sessions={sessions} registeredWithMrz={registeredWithMrz} />
        </>
      )}
      <Txt variant="small" color={color.slate}>
        {t('liveness.vs.questions', {org})}
      </Txt>
    </Screen>
  );
}
