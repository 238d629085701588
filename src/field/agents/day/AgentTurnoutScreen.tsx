import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useRequest} from '../../../core/asking/useRequest';
import {nowIso} from '../../../core/clock';
import {useEnqueue} from '../../../core/queue/useQueue';
import {useT} from '../../../i18n';
import {fmtTime} from '../../../i18n/kenyaTime';
import {comeIntoView} from '../../../platform/comeIntoView';
import {ActionButton, Card, color, Txt, useShortWindow} from '../../../ui';
import {AgentScreen, EmptyPage} from '../AgentScreen';
import {digitsGrouped, parseCount} from '../forms/figures';
import {JobSteps} from '../JobSteps';
import {turnoutJob} from '../jobs';
import {tellNotSaved} from '../notSaved';
import '../texts/day';
import '../texts/home';
import {useAgentJobs, useJob, useOpenedPost} from '../useAgent';
import {lastTurnout, stationLine} from '../workflow';
import {NumberPad} from './NumberPad';

/** How many have voted so far at the agent's station. */
export function AgentTurnoutScreen() {
  const {t} = useT();
  const post = useOpenedPost();
  const jobs = useAgentJobs();
  const save = useEnqueue();
  const {busy, send} = useRequest();
  const [typed, setTyped] = useState('');
  const [jobId, setJobId] = useState<string | null>(null);
  const job = useJob(jobs, jobId);
  const isShort = useShortWindow();

  if (!post) {
    return (
      <EmptyPage
        title={t('agent.turnout.title')}
        icon="user-check"
        reason={t('agent.post.none')}
        body={t('agent.turnout.noneBody')}
      />
    );
  }
  const {electionId, posting} = post;
  const registered = posting.station?.registeredVoters || null;
  const voters = parseCount(typed);
  const isOver = registered !== null && voters !== null && voters > registered;
  const last = lastTurnout(
    posting,
    jobs.filter(({rejected}) => !rejected),
  );
  const report = () => {
    if (voters === null || isOver) return;
    const turnout = {postingId: posting.id, votersSoFar: voters, at: nowIso()};
    void send(
      () => save(turnoutJob(electionId, turnout, stationLine(posting))),
      id => {
        setJobId(id);
        setTyped('');
      },
      tellNotSaved,
    );
  };

  return (
    <AgentScreen
      title={t('agent.turnout.title')}
      footer={
        <ActionButton
          variant="green"
          leadingIcon="send"
          title={t('common.send')}
          disabled={voters === null || isOver}
          loading={busy}
          onPress={report}
        />
      }
    >
      {!isShort && <Txt variant="bodyL">{t('agent.turnout.soFar')}</Txt>}
      <View
        accessible
        accessibilityLabel={
          voters === null ? t('agent.turnout.noNumber') : t('agent.post.voters', {n: voters})
        }
        style={[styles.box, isShort && styles.shortBox, isOver && {borderColor: color.neg}]}
      >
        <Txt
          variant="h1L"
          color={voters === null ? color.track : color.ink}
          style={[styles.number, isShort && styles.shortNumber]}
        >
          {digitsGrouped(voters ?? 0)}
        </Txt>
      </View>
      {isOver ? (
        <Txt accessibilityRole="alert" color={color.neg}>
          {t('agent.turnout.over', {n: digitsGrouped(registered)})}
        </Txt>
      ) : (
        registered && (
          <Txt color={color.slate}>{t('agent.turnout.registered', {n: digitsGrouped(registered)})}</Txt>
        )
      )}
      <NumberPad value={typed} onChange={setTyped} />
      {job ? (
        <View key={job.id} ref={comeIntoView}>
          <Card>
            <JobSteps job={job} />
          </Card>
        </View>
      ) : (
        last && (
          <Txt>
            {t('agent.turnout.lastSent', {n: digitsGrouped(last.votersSoFar), time: fmtTime(last.at)})}
          </Txt>
        )
      )}
    </AgentScreen>
  );
}

const styles = StyleSheet.create({
  box: {
    height: 96,
    borderRadius: 22,
    borderWidth: 2,
    borderColor: color.ink,
    backgroundColor: color.white,
    alignItems: 'center',
    justifyContent: 'center',
  },
  shortBox: {height: 52, borderRadius: 16},
  number: {fontSize: 52, lineHeight: 62, fontVariant: ['tabular-nums']},
  shortNumber: {fontSize: 36, lineHeight: 42},
});
