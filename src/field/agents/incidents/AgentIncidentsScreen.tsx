import {useNavigation} from '@react-navigation/native';
import {useCallback, useEffect, useRef, useState} from 'react';
import {RefreshControl} from 'react-native';
import {useInFront} from '../../../core/navigation/useInFront';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {asText} from '../../../core/readers';
import {useRefresh} from '../../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {useT} from '../../../i18n';
import {fmtKenyanTime} from '../../../i18n/dates';
import {ActionButton, EmptyState, StateRow} from '../../../ui';
import {jobWords} from '../../sending/jobWords';
import {AgentScreen} from '../AgentScreen';
import {JOB} from '../jobs';
import {monitoringApi} from '../monitoringApi';
import {type SentIncident, useMyIncidents} from '../sentIncidents';
import '../texts/incidents';
import {useAgentJobs, useAgentPost} from '../useAgent';
import {type Incident, readIncident} from './Incident';
import {categoryLabel, incidentStatusWords} from './incidentRules';

/** Each incident needs its own request. More than this at once would be too many for a weak connection. */
const MAX_REQUESTS = 30;

/** Lists the agent's incidents: first those that are still on the phone, then those that headquarters has. */
export function AgentIncidentsScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const post = useAgentPost();
  const jobs = useAgentJobs();
  const onPhone = jobs.filter(({kind, status}) => kind === JOB.incident && status !== 'received');
  const sent = useMyIncidents(jobs).filter(({electionId}) => !post || electionId === post.electionId);
  const {details, load} = useDetails(sent);
  const {refreshing, refresh} = useRefresh(load);
  return (
    <AgentScreen
      title={t('agent.incidents.title')}
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
    >
      <ActionButton
        variant="green"
        leadingIcon="alert"
        title={t('agent.incidents.report')}
        disabled={!post}
        onPress={() => navigation.navigate('AgentIncidentNew')}
      />
      {onPhone.map(job => (
        <WaitingRow key={job.id} job={job} />
      ))}
      {sent.map(incident => (
        <SentRow key={incident.id} incident={incident} detail={details[incident.id]} />
      ))}
      {!onPhone.length && !sent.length && (
        <EmptyState icon="alert" title={t('agent.incidents.none')} body={t('agent.incidents.noneBody')} />
      )}
    </AgentScreen>
  );
}

/** Loads how headquarters handles the incidents. If a request fails, the last known state stays. */
function useDetails(sent: readonly SentIncident[]) {
  const [details, setDetails] = useState<Record<string, Incident>>({});
  const ids = sent
    .slice(0, MAX_REQUESTS)
    .map(({id}) => id)
    .join(' ');
  const latest = useRef(ids);
  latest.current = ids;
  const load = useCallback(async () => {
    const requestedIds = latest.current.split(' ').filter(Boolean);
    const answers = await Promise.all(
      requestedIds.map(id => monitoringApi.incident(id).then(readIncident, () => null)),
    );
    const loaded = answers.flatMap(incident => (incident ? [[incident.id, incident] as const] : []));
    setDetails(known => ({...known, ...Object.fromEntries(loaded)}));
  }, []);
  useRefreshOnFocus(load);
  const inFront = useInFront();
  useEffect(() => {
    // `ids` changes once the phone's storage has been read, and with each incident that arrives.
    if (ids && inFront()) void load();
  }, [ids, load, inFront]);
  return {details, load};
}

function WaitingRow({job}: {job: QueueJob}) {
  const {t} = useT();
  const navigation = useNavigation();
  return (
    <StateRow
      state={jobWords(job)}
      icon="clock"
      tone="amber"
      title={asText(job.fields.title) || t('agent.cat.incident')}
      subtitle={`${fmtKenyanTime(job.createdAt)} · ${t(categoryLabel(job.fields.category))}`}
      chevron={false}
      onPress={() => navigation.navigate('AgentSending')}
    />
  );
}

function SentRow({incident, detail}: {incident: SentIncident; detail: Incident | undefined}) {
  const {t} = useT();
  const navigation = useNavigation();
  const isSevere = detail?.severity === 'CRITICAL' || detail?.severity === 'HIGH';
  return (
    <StateRow
      state={detail && incidentStatusWords(detail.status)}
      icon="alert"
      tone={isSevere ? 'coral' : 'grey'}
      title={detail?.title || incident.title}
      subtitle={`${fmtKenyanTime(incident.at)} · ${t(categoryLabel(detail?.category))}`}
      chevron={false}
      onPress={() => navigation.navigate('AgentIncident', {incidentId: incident.id})}
    />
  );
}
