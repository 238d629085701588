import {asList, asNumber, asRecord, asText} from '../../../core/readers';

export interface TrainingCourse {
  /** In per cent; null before the first quiz. */
  yourScore: number | null;
  modules: {title: string; body: string}[];
  quiz: {question: string; options: string[]}[];
  passMark: number;
}

export function readCourse(answer: unknown): TrainingCourse {
  const course = asRecord(answer);
  return {
    yourScore: asNumber(course.yourScore),
    modules: asList(course.modules)
      .map(asRecord)
      .map(({title, body}) => ({title: asText(title), body: asText(body)})),
    quiz: asList(course.quiz)
      .map(asRecord)
      .map(({question, options}) => ({question: asText(question), options: asList(options).map(asText)})),
    passMark: asNumber(course.passMark) ?? 0,
  };
}

export interface QuizResult {
  score: number;
  passed: boolean;
}

export function readQuizResult(answer: unknown): QuizResult {
  const {score, passed} = asRecord(answer);
  return {score: asNumber(score) ?? 0, passed: passed === true};
}
