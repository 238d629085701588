import {useEffect, useRef, useState} from 'react';
import {ActivityIndicator, View} from 'react-native';
import {nowIso} from '../../../core/clock';
import {asText} from '../../../core/readers';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {useRequest} from '../../../core/requests/useRequest';
import {useT} from '../../../i18n';
import {comeIntoView} from '../../../platform/comeIntoView';
import {elementOf} from '../../../platform/elementOf';
import {letPressesThrough} from '../../../platform/letPressesThrough';
import {ActionButton, Card, color, PageTitle, space, Txt} from '../../../ui';
import {getLocationUnlessHidden, type LocationFix} from '../../location';
import {AgentScreen, EmptyPage} from '../AgentScreen';
import {useAgentStore} from '../agentStore';
import {alertNotSaved} from '../alertNotSaved';
import {JobSteps} from '../JobSteps';
import {checkInJob, JOB} from '../jobs';
import '../texts/day';
import '../texts/home';
import {useAgentJobs, useJob, useOpenedPost, useReport} from '../useAgent';
import {CHECK_IN_KINDS, latestCheckIn, nextCheckIn, stationLine} from '../workflow';
import {CheckInButton} from './CheckInButton';
import {LocationExplanation} from './LocationExplanation';
import {hasReadExplanation} from './locationExplanationReaders';

/**
 * Scrolls the new card into view. The card moves the buttons down, so they ignore taps for a moment: a tap meant for
 * "Closed" would hit "Arrived".
 */
function showCard(card: View | null) {
  comeIntoView(card);
  if (card) letPressesThrough(elementOf(card).parentElement!);
}

/** Lets an agent report the four moments of her day at the station. */
export function AgentCheckInScreen() {
  const {t} = useT();
  const post = useOpenedPost();
  const jobs = useAgentJobs();
  const save = useReport(post);
  // The agent may have checked in on another phone.
  useRefreshOnFocus(useAgentStore(store => store.load));
  const [isLocationExplained, setIsLocationExplained] = useState<boolean | null>(null);
  const {busy, send} = useRequest();
  const [sent, setSent] = useState<{jobId: string; fix: LocationFix | null} | null>(null);
  const skip = useRef(() => {});
  const job = useJob(jobs, sent?.jobId);
  useEffect(() => {
    void hasReadExplanation().then(setIsLocationExplained);
  }, []);

  if (!post) {
    return (
      <EmptyPage
        title={t('agent.checkin.title')}
        icon="map-pin"
        reason={t('agent.post.none')}
        body={t('agent.checkin.noneBody')}
      />
    );
  }
  if (isLocationExplained === null) {
    return (
      <AgentScreen title={t('agent.checkin.title')}>
        <ActivityIndicator aria-hidden color={color.brandDeep} />
      </AgentScreen>
    );
  }
  if (!isLocationExplained) return <LocationExplanation onRead={() => setIsLocationExplained(true)} />;

  const {electionId, posting} = post;
  const checkIn = async (kind: string) => {
    const skipped = new Promise<null>(resolve => {
      skip.current = () => resolve(null);
    });
    const fix = await Promise.race([getLocationUnlessHidden(), skipped]);
    const {lat = null, lng = null, accuracyM = null} = fix ?? {};
    const report = {postingId: posting.id, kind, at: nowIso(), lat, lng, accuracyM};
    try {
      setSent({jobId: await save(checkInJob(electionId, report, stationLine(posting))), fix});
    } catch {
      // Tell the agent even if she has left the page: finding the location can take a while.
      alertNotSaved();
    }
  };

  const next = nextCheckIn(latestCheckIn(posting, jobs)?.kind ?? null);
  const sentAt = (kind: string) => {
    const localCheckIn = jobs.find(
      ({kind: jobKind, rejected, fields}) =>
        jobKind === JOB.checkIn && !rejected && fields.postingId === posting.id && fields.kind === kind,
    );
    if (localCheckIn) return asText(localCheckIn.fields.at);
    return posting.lastCheckIn?.kind === kind ? posting.lastCheckIn.at : null;
  };
  return (
    <AgentScreen title={t('agent.checkin.title')}>
      <PageTitle title={stationLine(posting)} line={posting.station?.centreName} />
      {busy ? (
        <View key="finding" ref={showCard}>
          <Card style={{borderWidth: 2, borderColor: color.ink, gap: space.m}}>
            <View accessibilityRole="alert" style={{flexDirection: 'row', gap: space.m}}>
              <ActivityIndicator aria-hidden color={color.brandDeep} />
              <Txt variant="strong">{t('agent.loc.finding')}</Txt>
            </View>
            <ActionButton variant="line" title={t('agent.loc.sendWithout')} onPress={() => skip.current()} />
          </Card>
        </View>
      ) : (
        sent && (
          <View key={sent.jobId} ref={showCard}>
            <Card style={{gap: space.m}}>
              <JobSteps job={job} />
              <Txt>
                {sent.fix
                  ? t('agent.loc.sentWithin', {m: sent.fix.accuracyM ?? 0})
                  : t('agent.loc.sentWithout')}
              </Txt>
            </Card>
          </View>
        )
      )}
      {CHECK_IN_KINDS.map(entry => (
        <CheckInButton
          key={entry.kind}
          {...entry}
          isNext={entry.kind === next}
          sentAt={sentAt(entry.kind)}
          busy={busy}
          onPress={() => void send(() => checkIn(entry.kind))}
        />
      ))}
    </AgentScreen>
  );
}
