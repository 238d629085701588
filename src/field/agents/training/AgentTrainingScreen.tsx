import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {useStepBack} from '../../../core/navigation/useStepBack';
import {LoadFailure} from '../../../core/requests/LoadFailure';
import {useRefreshOnFocus} from '../../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../../core/requests/useRemote';
import {useT} from '../../../i18n';
import {ActionHero, SkeletonCard} from '../../../ui';
import {AgentScreen, EmptyPage} from '../AgentScreen';
import {useAgentStore} from '../agentStore';
import {monitoringApi} from '../monitoringApi';
import '../texts/home';
import {useOpenedPost} from '../useAgent';
import {Lesson} from './Lesson';
import {Quiz} from './Quiz';
import {Result} from './Result';
import {type QuizResult, readCourse, type TrainingCourse} from './TrainingCourse';

/** The training for the agent's election: short lessons, then a quiz that the server marks. */
export function AgentTrainingScreen() {
  const {t} = useT();
  const post = useOpenedPost();
  const first = useAgentStore(store => store.me?.elections[0]?.election.id);
  const electionId = post?.electionId ?? first;
  return electionId ? (
    <Training key={electionId} electionId={electionId} />
  ) : (
    <EmptyPage
      title={t('agent.training.title')}
      icon="doc-check"
      reason={t('agent.training.none')}
      body={t('agent.training.noneBody')}
    />
  );
}

type Phase = {at: 'start'} | {at: 'module'; i: number} | {at: 'quiz'} | ({at: 'result'} & QuizResult);

function Training({electionId}: {electionId: string}) {
  const {t} = useT();
  const navigation = useNavigation();
  const {data, error, reload} = useRemote(async () => readCourse(await monitoringApi.training(electionId)));
  const [phase, setPhase] = useState<Phase>({at: 'start'});
  // A course that is shown stays as it is while the agent learns.
  useRefreshOnFocus(() => data || reload());
  const [answers, setAnswers] = useState<number[]>([]);

  const startQuiz = () => {
    setAnswers([]);
    setPhase({at: 'quiz'});
  };
  const begin = (course: TrainingCourse) =>
    course.modules.length ? setPhase({at: 'module', i: 0}) : startQuiz();
  const stepBack = () =>
    setPhase(phase.at === 'module' && phase.i > 0 ? {at: 'module', i: phase.i - 1} : {at: 'start'});
  const isInside = phase.at === 'module' || phase.at === 'quiz';
  useStepBack(isInside, stepBack);

  const question = Math.min(answers.length, (data?.quiz.length ?? 0) - 1);
  const place = phase.at === 'module' ? phase.i : phase.at === 'quiz' ? question : '';
  return (
    <AgentScreen
      title={t('agent.training.title')}
      page={`${phase.at} ${place}`}
      onBack={isInside ? stepBack : undefined}
    >
      {!data ? (
        error ? (
          <LoadFailure error={error} title={t('agent.training.loadFailed')} onRetry={reload} />
        ) : (
          <SkeletonCard />
        )
      ) : phase.at === 'start' ? (
        <StartCard course={data} onStart={() => begin(data)} />
      ) : phase.at === 'module' ? (
        <Lesson
          course={data}
          i={phase.i}
          onNext={() => {
            if (phase.i + 1 < data.modules.length) setPhase({at: 'module', i: phase.i + 1});
            else if (data.quiz.length) startQuiz();
            else navigation.goBack();
          }}
        />
      ) : phase.at === 'quiz' ? (
        <Quiz
          course={data}
          electionId={electionId}
          answers={answers}
          onAnswer={setAnswers}
          onMarked={marked => setPhase({at: 'result', ...marked})}
        />
      ) : (
        <Result {...phase} passMark={data.passMark} onAgain={() => begin(data)} />
      )}
    </AgentScreen>
  );
}

function StartCard({course, onStart}: {course: TrainingCourse; onStart: () => void}) {
  const {t, tPlural} = useT();
  const {yourScore, modules, quiz, passMark} = course;
  const isNew = yourScore === null;
  return (
    <ActionHero
      chip={t('agent.training.title')}
      chipDot={false}
      title={isNew ? t('agent.training.learn') : t('agent.training.yourScore', {n: yourScore})}
      line={`${tPlural('agent.training.lessons', modules.length)} · ${t('agent.training.questionsPass', {
        q: quiz.length,
        pass: passMark,
      })}`}
      action={{
        label: t(isNew ? 'agent.next.start' : 'agent.training.again'),
        disabled: !modules.length && !quiz.length,
        onPress: onStart,
      }}
    />
  );
}
