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

interface AgentRowProps extends Pick<ComponentProps<typeof StateRow>, 'icon' | 'tone' | 'title'> {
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

function AgentRow({line, refused, screen, ...row}: AgentRowProps) {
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
    <AgentRow
      icon="doc-check"
      tone="violet"
      title={t('agent.training.title')}
      line={score === null ? t('agent.home.notDone') : t('agent.home.score', {n: score})}
      screen="AgentTraining"
    />
  );
}

/** Leads to the reports that are still on the phone, also when the posting is gone. */
export function SendingRow({jobs}: {jobs: readonly QueueJob[]}) {
  const {t} = useT();
  const waiting = jobs.filter(isWaiting).length;
  const refused = jobs.filter(({rejected}) => rejected).length;
  return (
    <AgentRow
      icon="send"
      tone="grey"
      title={t('agent.sending.title')}
      line={
        waiting
          ? t('agent.home.onPhone', {n: waiting})
          : t(refused ? 'agent.home.notAllSent' : 'agent.home.allSent')
      }
      refused={refused ? t('agent.home.refused', {n: refused}) : undefined}
      screen="AgentSending"
    />
  );
}

interface JobRowsProps {
  post: AgentPostEntry;
  jobs: readonly QueueJob[];
  trainingScore: number | null;
}

/** Shows a row for each part of the agent's work, with its progress. */
export function JobRows({post: {posting, races}, jobs, trainingScore}: JobRowsProps) {
  const {t} = useT();
  const readAt = useAgentStore(store => store.loadedAt);
  const checkIn = latestCheckIn(posting, jobs);
  const kindLabel = checkIn && checkInLabel(checkIn.kind);
  const turnout = lastTurnout(posting, jobs);
  return (
    <>
      <AgentRow
        icon="map-pin"
        tone="green"
        title={t('agent.post.title')}
        line={stationLine(posting)}
        screen="AgentPost"
      />
      <TrainingRow score={trainingScore} />
      <AgentRow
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
      <AgentRow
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
        <AgentRow
          icon="camera"
          tone="green"
          title={t('agent.forms.title')}
          line={
            races.length
              ? t('agent.home.formsSent', {
                  sent: races.length - formsLeft(races, jobs, readAt),
                  total: races.length,
                })
              : t('agent.home.noneSetUp')
          }
          screen="AgentForms"
        />
      )}
      <AgentRow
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
