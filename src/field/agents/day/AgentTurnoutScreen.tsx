import {useState} from 'react';
import {AccessibilityInfo} from 'react-native';
import {nowIso} from '../../../core/clock';
import {useRequest} from '../../../core/requests/useRequest';
import {useT} from '../../../i18n';
import {fmtKenyanTime} from '../../../i18n/dates';
import {fmtNum} from '../../../i18n/numbers';
import {ActionButton, Txt, useShortWindow} from '../../../ui';
import {AgentScreen, EmptyPage} from '../AgentScreen';
import {alertNotSaved} from '../alertNotSaved';
import {parseCount} from '../forms/figures';
import {turnoutJob} from '../jobs';
import '../texts/day';
import '../texts/frame';
import '../texts/home';
import {useAgentJobs, useJob, useOpenedPost, useReport} from '../useAgent';
import {lastTurnout, stationLine} from '../workflow';
import {NumberPad} from './NumberPad';
import {COMPACT_BOX_BELOW, TurnoutBox, TurnoutLine} from './TurnoutBox';

/** Lets an agent report how many have voted so far at her station. */
export function AgentTurnoutScreen() {
  const {t} = useT();
  const post = useOpenedPost();
  const jobs = useAgentJobs();
  const save = useReport(post);
  const {busy, send} = useRequest();
  const [typed, setTyped] = useState('');
  const [jobId, setJobId] = useState<string | null>(null);
  const job = useJob(jobs, jobId);
  const isShort = useShortWindow(COMPACT_BOX_BELOW);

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
  const isTooMany = registered !== null && voters !== null && voters > registered;
  const latest = lastTurnout(
    posting,
    jobs.filter(({status}) => status === 'received'),
  );
  const type = (text: string) => {
    setTyped(text);
    const n = parseCount(text);
    AccessibilityInfo.announceForAccessibility(
      n === null ? t('agent.turnout.noNumber') : t('agent.post.voters', {n}),
    );
  };
  const report = () => {
    if (voters === null || isTooMany) return;
    const turnout = {postingId: posting.id, votersSoFar: voters, at: nowIso()};
    void send(
      () => save(turnoutJob(electionId, turnout, stationLine(posting))),
      id => {
        setJobId(id);
        setTyped('');
      },
      alertNotSaved,
    );
  };

  const n = registered && fmtNum(registered);
  const limitText = n
    ? isTooMany
      ? t('agent.turnout.over', {n})
      : t('agent.turnout.registered', {n})
    : null;
  // The reason of a refusal takes the place of the limit. If it stood in a place of its own, the number pad would move up at
  // the first digit of another number, and ignore the next ones.
  const refusal = voters === null && job?.rejected ? job.error : null;
  const line = {text: refusal ?? limitText, isWrong: isTooMany || refusal !== null};
  return (
    <AgentScreen
      title={t('agent.turnout.title')}
      footer={
        <ActionButton
          variant="green"
          leadingIcon="send"
          title={t('common.send')}
          disabled={voters === null || isTooMany}
          loading={busy}
          onPress={report}
        />
      }
    >
      <Txt variant="strong">{stationLine(posting)}</Txt>
      <TurnoutBox voters={voters} isTooMany={isTooMany} job={job} line={isShort ? line : null} />
      {!isShort && <TurnoutLine {...line} />}
      <NumberPad value={typed} onChange={type} onSubmit={report} />
      {latest && (
        <Txt>
          {t('agent.turnout.lastSent', {n: fmtNum(latest.votersSoFar), time: fmtKenyanTime(latest.at)})}
        </Txt>
      )}
      {job?.status === 'failed' && !job.rejected && <Txt>{t('agent.ui.noSignalYet')}</Txt>}
    </AgentScreen>
  );
}
