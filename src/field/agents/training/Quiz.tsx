import {messageOf} from '../../../core/api/ApiError';
import {useRequest} from '../../../core/requests/useRequest';
import {useT} from '../../../i18n';
import {ActionButton, color, Txt} from '../../../ui';
import {useAgentStore} from '../agentStore';
import {monitoringApi} from '../monitoringApi';
import '../texts/frame';
import '../texts/home';
import {PageHead} from './PageHead';
import {type QuizResult, readQuizResult, type TrainingCourse} from './TrainingCourse';

interface QuizProps {
  course: TrainingCourse;
  electionId: string;
  /** The index of the chosen option, for each question answered so far. */
  answers: number[];
  onAnswer: (answers: number[]) => void;
  onMarked: (mark: QuizResult) => void;
}

/** Asks one question after the other. The last answer sends them all. */
export function Quiz({course: {quiz}, electionId, answers, onAnswer, onMarked}: QuizProps) {
  const {t} = useT();
  const {busy, failure, send} = useRequest();
  const i = Math.min(answers.length, quiz.length - 1);
  const progressLabel = t('agent.training.questionOf', {i: i + 1, n: quiz.length});

  const submit = (all: number[]) =>
    void send(async () => {
      const mark = readQuizResult(await monitoringApi.submitTraining(electionId, all));
      // Show the result even if the agent has gone back from the questions.
      onMarked(mark);
      void useAgentStore.getState().reloadAfterChange();
    });
  const choose = (option: number) => {
    const all = [...answers.slice(0, i), option];
    onAnswer(all);
    if (all.length === quiz.length) submit(all);
  };

  return (
    <>
      <PageHead progress={(i + 1) / quiz.length} progressLabel={progressLabel} title={quiz[i]!.question} />
      {quiz[i]!.options.map((option, index) => (
        <ActionButton
          key={`${i}.${option}`}
          variant="line"
          title={option}
          disabled={busy}
          onPress={() => choose(index)}
          style={answers[i] === index && {borderColor: color.brandDeep}}
        />
      ))}
      {busy && <Txt>{t('common.sending')}</Txt>}
      {failure !== null && (
        <>
          <Txt accessibilityRole="alert" color={color.signalDeep}>
            {messageOf(failure, t('agent.training.sendFailed'))}
          </Txt>
          <ActionButton title={t('agent.sendAgain')} onPress={() => submit(answers)} />
        </>
      )}
    </>
  );
}
