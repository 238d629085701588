import {useNavigation} from '@react-navigation/native';
import type {QueueJob} from '../../../core/queue/jobQueue';
import {useT} from '../../../i18n';
import {ActionHero} from '../../../ui';
import {useAgentStore} from '../agentStore';
import '../texts/day';
import '../texts/forms';
import '../texts/home';
import {
  type AgentPostEntry,
  checkInLabel,
  formsLeft,
  latestCheckIn,
  nextCheckIn,
  nextStep,
  POST_NAMES,
  stationLine,
} from '../workflow';

interface NextStepCardProps {
  post: AgentPostEntry;
  jobs: readonly QueueJob[];
  trainingScore: number | null;
}

/** Shows what the agent has to do now. */
export function NextStepCard({post: {posting, races, election}, jobs, trainingScore}: NextStepCardProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const recordLoadedAt = useAgentStore(store => store.loadedAt);
  const lastCheckIn = latestCheckIn(posting, jobs)?.kind ?? null;
  const step = nextStep({
    posting,
    trainingScore,
    lastCheckIn,
    formsLeft: formsLeft(races, jobs, recordLoadedAt),
  });
  const nextLabel = checkInLabel(nextCheckIn(lastCheckIn));
  const postName = POST_NAMES[posting.post];
  const steps = {
    accept: {
      title: stationLine(posting),
      line: postName && t(postName),
      label: t('agent.next.seePost'),
      screen: 'AgentPost',
    },
    training: {
      title: t('agent.training.title'),
      line: t('agent.next.trainingLine'),
      label: t('agent.next.start'),
      screen: 'AgentTraining',
    },
    checkin: {
      title: t('agent.checkin.title'),
      line: nextLabel ? t('agent.next.checkinNext', {label: t(nextLabel)}) : '',
      label: t('agent.checkin.title'),
      screen: 'AgentCheckIn',
    },
    turnout: {
      title: t('agent.turnout.title'),
      line: t('agent.next.turnoutLine'),
      label: t('agent.next.sendTurnout'),
      screen: 'AgentTurnout',
    },
    forms: {
      title: t('agent.forms.title'),
      line: t('agent.next.formsLine'),
      label: t('agent.next.forms'),
      screen: 'AgentForms',
    },
    done: {
      title: t('agent.next.done'),
      line: t('agent.next.thanks'),
      label: t('agent.post.title'),
      screen: 'AgentPost',
    },
  } as const;
  const {title, line, label, screen} = steps[step];
  return (
    <ActionHero
      chip={election.name}
      chipDot={election.status === 'LIVE'}
      title={title}
      line={line}
      action={{label, onPress: () => navigation.navigate(screen)}}
    />
  );
}
