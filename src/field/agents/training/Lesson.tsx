import {useT} from '../../../i18n';
import {ActionButton, Card, Txt} from '../../../ui';
import '../texts/home';
import {PageHead} from './PageHead';
import type {TrainingCourse} from './TrainingCourse';

interface LessonProps {
  course: TrainingCourse;
  i: number;
  onNext: () => void;
}

export function Lesson({course: {modules, quiz}, i, onNext}: LessonProps) {
  const {t} = useT();
  const progressLabel = t('agent.training.lessonOf', {i: i + 1, n: modules.length});
  const isLast = i + 1 === modules.length;
  const next = !isLast ? 'common.next' : quiz.length ? 'agent.training.startQuiz' : 'common.done';
  return (
    <>
      <PageHead progress={(i + 1) / modules.length} progressLabel={progressLabel} title={modules[i]!.title} />
      <Card>
        <Txt variant="bodyXL">{modules[i]!.body}</Txt>
      </Card>
      <ActionButton key={i} title={t(next)} icon="forward" onPress={onNext} />
    </>
  );
}
