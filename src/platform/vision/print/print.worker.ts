import {answerCalls} from '../../workerCalls';
import {openPhoto, type Snapshot} from '../pictures';
import {readPrint} from './readPrint';

const tasks = {
  readPrint: async (photo: Blob | Snapshot, maxDim: number) => readPrint(await openPhoto(photo, maxDim)),
};
export type PrintTasks = typeof tasks;
answerCalls(tasks);
