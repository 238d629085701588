import {StyleSheet, View} from 'react-native';
import {useInFront} from '../../core/navigation/useInFront';
import {asList, asRecord, asText} from '../../core/readers';
import {alertFailure} from '../../core/requests/alertFailure';
import {LoadFailure} from '../../core/requests/LoadFailure';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {useRequest} from '../../core/requests/useRequest';
import {useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {Button, Card, color, EmptyState, Skeleton, space, Txt} from '../../ui';
import {chatApi} from '../chatApi';
import {previewOf} from '../messageRules';
import {POLL_MS} from '../polling';
import {type ChatMessage, readMessage} from '../records';
import {fmtWhen} from '../times';
import '../texts/chat';
import '../texts/staff';

interface Report {
  id: string;
  message: ChatMessage | null;
  reason: string;
  reporterName: string;
  createdAt: string;
}

const readReports = (answer: unknown) =>
  asList(answer, 'items').map((report): Report => {
    const {id, message, reason, reporterName, createdAt} = asRecord(report);
    return {
      id: asText(id),
      message: readMessage(message),
      reason: asText(reason),
      reporterName: asText(reporterName),
      createdAt: asText(createdAt),
    };
  });

/** Lists the messages that members have reported, for a moderator to keep or remove. */
export function ReportedList() {
  const {t} = useT();
  const inFront = useInFront();
  const {data, error, reload, refresh, update} = useRemote(async () => readReports(await chatApi.reports()));
  useRefreshOnFocus(() => (data ? refresh() : reload()), {again: refresh, everyMs: POLL_MS});

  async function resolve({id}: Report, action: 'DISMISS' | 'REMOVE') {
    try {
      await chatApi.resolveReport(id, action);
      update(reports => reports.filter(report => report.id !== id));
    } catch (failure) {
      if (inFront()) alertFailure(t('chat.notDone'), failure, t('common.error'));
      // The report may be settled although the request failed: perhaps only the response was lost, or another moderator
      // was faster.
      void refresh();
    }
  }

  if (error) return <LoadFailure error={error} title={t('chat.loadReportsFailed')} onRetry={reload} />;
  if (!data) return <Skeleton height={120} radius={22} accessibilityLabel={t('chat.loading')} />;
  if (data.length === 0) {
    return <EmptyState icon="check" title={t('chat.nothingReported')} body={t('chat.noReports')} />;
  }
  return data.map(report => (
    <ReportCard key={report.id} report={report} onResolve={action => resolve(report, action)} />
  ));
}

interface ReportCardProps {
  report: Report;
  onResolve: (action: 'DISMISS' | 'REMOVE') => Promise<void>;
}

function ReportCard({report, onResolve}: ReportCardProps) {
  const {t} = useT();
  const {busy, send} = useRequest();
  // When another moderator settles the card above, this one moves up under the finger. It then ignores the tap, as a new
  // card does.
  const card = useMoveGuard({whenNew: true});
  const {message, reason, reporterName, createdAt} = report;
  const facts = [
    message?.sender?.name,
    reporterName && t('chat.reportedBy', {name: reporterName}),
    fmtWhen(createdAt),
  ];
  const text = message && previewOf(message.body, message.attachments);
  return (
    <View ref={card}>
      <Card padding={space.l} style={styles.card}>
        <Txt variant="strong">{reason}</Txt>
        <Txt>{text || t('chat.gone.deleted')}</Txt>
        <Txt variant="small" color={color.slate}>
          {facts.filter(Boolean).join(' · ')}
        </Txt>
        <View style={styles.buttons}>
          <Button
            variant="secondary"
            title={t('chat.keep')}
            disabled={busy}
            onPress={() => void send(() => onResolve('DISMISS'))}
            style={styles.button}
          />
          <Button
            variant="ink"
            leadingIcon="trash"
            title={t('chat.remove')}
            loading={busy}
            onPress={() => void send(() => onResolve('REMOVE'))}
            style={styles.button}
          />
        </View>
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  card: {gap: space.s},
  buttons: {flexDirection: 'row', gap: space.s, paddingTop: space.xs},
  button: {flex: 1},
});
