import {useNavigation} from '@react-navigation/native';
import type {ComponentProps} from 'react';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {useT} from '../../../i18n';
import {fmtKenyanTime} from '../../../i18n/dates';
import {color, StateRow} from '../../../ui';
import {isWaiting} from '../../sending/jobWords';
import {useAgentStore} from '../agentStore';
import '../texts/day';
import '../texts/forms';
import '../texts/home';
import '../texts/incidents';
import {
  type AgentPostEntry,
  checkInLabel,
  formsLeft,
  lastTurnout,
  latestCheckIn,
  stationLine,
} from '../workflow';

interface TaskRowProps extends Pick<ComponentProps<typeof StateRow>, 'icon' | 'tone' | 'title'> {
  line: string;
  /** A warning about refused reports. */
  refused?: string;
  screen:
    | 'AgentPost'
    | 'AgentTraining'
    | 'AgentCheckIn'
    | 'AgentTurnout'
    | 'AgentForms'
    | 'AgentIncidents'
    | 'AgentSending';
}

function TaskRow({line, refused, screen, ...row}: TaskRowProps) {
  const navigation = useNavigation();
  return (
    <StateRow
      {...row}
      subtitle={line}
      state={refused ? {tone: 'warm', label: refused} : null}
      eyebrowColor={color.coralPillInk}
      onPress={() => navigation.navigate(screen)}
    />
  );
}

export function TrainingRow({score}: {score: number | null}) {
  const {t} = useT();
  return (
    <TaskRow
      icon="doc-check"
      tone="violet"
      title={t('agent.training.title')}
      line={score === null ? t('agent.home.notDone') : t('agent.home.score', {n: score})}
      screen="AgentTraining"
    />
  );
}

/** Opens the list of reports that are still on the phone. It is also shown once the agent has no posting any more. */
export function SendingRow({jobs}: {jobs: readonly QueueJob[]}) {
  const {t} = useT();
  const waitingCount = jobs.filter(isWaiting).length;
  const refused = jobs.filter(({rejected}) => rejected).length;
  return (
    <TaskRow
      icon="send"
      tone="grey"
      title={t('agent.sending.title')}
      line={
        waitingCount
          ? t('agent.home.onPhone', {n: waitingCount})
          : t(refused ? 'agent.home.notAllSent' : 'agent.home.allSent')
      }
      refused={refused ? t('agent.home.refused', {n: refused}) : undefined}
      screen="AgentSending"
    />
  );
}

interface TaskRowsProps {
  post: AgentPostEntry;
  jobs: readonly QueueJob[];
  trainingScore: number | null;
}

/** Shows a row for each of the agent's tasks, with its progress. */
export function TaskRows({post: {posting, races}, jobs, trainingScore}: TaskRowsProps) {
  const {t} = useT();
  const recordLoadedAt = useAgentStore(store => store.loadedAt);
  const checkIn = latestCheckIn(posting, jobs);
  const kindLabel = checkIn && checkInLabel(checkIn.kind);
  const turnout = lastTurnout(posting, jobs);
  return (
    <>
      <TaskRow
        icon="map-pin"
        tone="green"
        title={t('agent.post.title')}
        line={stationLine(posting)}
        screen="AgentPost"
      />
      <TrainingRow score={trainingScore} />
      <TaskRow
        icon="clock"
        tone="blue"
        title={t('agent.checkin.title')}
        line={
          checkIn
            ? `${kindLabel ? t(kindLabel) : ''} ${fmtKenyanTime(checkIn.at)}`.trim()
            : t('agent.home.notYet')
        }
        screen="AgentCheckIn"
      />
      <TaskRow
        icon="user-check"
        tone="amber"
        title={t('agent.turnout.title')}
        line={
          turnout
            ? t('agent.home.turnoutAt', {n: turnout.votersSoFar, time: fmtKenyanTime(turnout.at)})
            : t('agent.turnout.soFar')
        }
        screen="AgentTurnout"
      />
      {posting.station && (
        <TaskRow
          icon="camera"
          tone="green"
          title={t('agent.forms.title')}
          line={
            races.length
              ? t('agent.home.formsSent', {
                  sent: races.length - formsLeft(races, jobs, recordLoadedAt),
                  total: races.length,
                })
              : t('agent.home.noneSetUp')
          }
          screen="AgentForms"
        />
      )}
      <TaskRow
        icon="alert"
        tone="coral"
        title={t('agent.incidents.title')}
        line={t('agent.incidents.report')}
        screen="AgentIncidents"
      />
      <SendingRow jobs={jobs} />
    </>
  );
}
