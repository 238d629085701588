import {useEffect} from 'react';
import {RefreshControl, StyleSheet, View} from 'react-native';
import {liveChannel, subscribe} from '../../../core/live/liveUpdates';
import {useInFront} from '../../../core/navigation/useInFront';
import {useParams} from '../../../core/navigation/useParams';
import {asRecord} from '../../../core/readers';
import {useRefresh} from '../../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../../core/requests/useRemote';
import {useT} from '../../../i18n';
import {fmtKenyanTime} from '../../../i18n/dates';
import {
  Card,
  CardHeader,
  color,
  FailedState,
  PageTitle,
  Pill,
  SectionHeader,
  SkeletonCard,
  space,
  Txt,
} from '../../../ui';
import {AgentScreen} from '../AgentScreen';
import {monitoringApi} from '../monitoringApi';
import '../texts/incidents';
import {type Incident, readIncident} from './Incident';
import {
  categoryLabel,
  incidentEventWords,
  incidentStatusWords,
  SEVERITIES,
  type Severity,
} from './incidentRules';
import {MediaTile, mediaRow} from './MediaTile';

/** Shows what became of one incident. A push message can switch the open page to another incident. */
export function AgentIncidentScreen() {
  const {incidentId} = useParams('AgentIncident');
  return <IncidentPage key={incidentId} incidentId={incidentId} />;
}

function IncidentPage({incidentId}: {incidentId: string}) {
  const {t} = useT();
  const {data, error, reload, refresh} = useRemote(async () =>
    readIncident(await monitoringApi.incident(incidentId)),
  );
  useRefreshOnFocus(reload, {again: refresh});
  const inFront = useInFront();
  const electionId = data?.electionId;
  useEffect(() => {
    if (!electionId) return;
    return subscribe(
      [liveChannel.monitoring(electionId)],
      ({type, payload}) => {
        if (type === 'mon.incident.updated' && asRecord(payload).id === incidentId && inFront())
          void refresh();
      },
      () => inFront() && refresh(),
    );
  }, [electionId, incidentId, refresh, inFront]);
  const {refreshing, refresh: pull} = useRefresh(refresh);
  return (
    <AgentScreen
      title={t('agent.cat.incident')}
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={pull} />}
    >
      {data ? (
        <Details incident={data} />
      ) : error ? (
        <FailedState title={t('agent.incident.loadFailed')} onRetry={reload} />
      ) : (
        <SkeletonCard />
      )}
    </AgentScreen>
  );
}

function Details({incident}: {incident: Incident}) {
  const {t} = useT();
  const {title, category, occurredAt, severity, assignedToName, description, resolution, media, events} =
    incident;
  const status = incidentStatusWords(incident.status);
  const severityWords = SEVERITIES[severity as Severity];
  return (
    <>
      <PageTitle title={title} line={`${t(categoryLabel(category))} · ${fmtKenyanTime(occurredAt)}`} />
      <View style={styles.pills}>
        <Pill label={status.label} tone={status.tone} />
        <Pill
          label={severityWords ? t(severityWords) : severity}
          tone={severity === 'CRITICAL' ? 'signal' : 'grey'}
        />
        {assignedToName !== '' && <Pill tone="white" icon="user" label={assignedToName} />}
      </View>
      {description !== '' && (
        <Card>
          <Txt variant="bodyL">{description}</Txt>
        </Card>
      )}
      {resolution !== '' && (
        <Card tone="mint">
          <CardHeader title={t('agent.incident.outcome')} />
          <Txt variant="bodyL">{resolution}</Txt>
        </Card>
      )}
      {media.length > 0 && (
        <>
          <SectionHeader variant="title" title={t('agent.inc.media')} />
          <View style={mediaRow}>
            {media.map(({id, kind, url}) => (
              <MediaTile key={id} kind={kind} uri={url} />
            ))}
          </View>
        </>
      )}
      {events.length > 0 && (
        <>
          <SectionHeader variant="title" title={t('agent.incident.since')} />
          <Card style={styles.events}>
            {events.map(({id, kind, note, createdAt}) => (
              <View key={id} style={styles.event}>
                <Txt color={color.slate} style={styles.time}>
                  {fmtKenyanTime(createdAt)}
                </Txt>
                <View style={styles.texts}>
                  <Txt variant="strong">{incidentEventWords(kind)}</Txt>
                  {note !== '' && <Txt>{note}</Txt>}
                </View>
              </View>
            ))}
          </Card>
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  pills: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  events: {gap: space.m},
  event: {flexDirection: 'row', gap: space.m},
  time: {width: 52, fontVariant: ['tabular-nums']},
  texts: {flex: 1, minWidth: 0},
});
