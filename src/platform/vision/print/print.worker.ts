import {answerCalls} from '../../workerCalls';
import {openPhoto, type Snapshot} from '../pictures';
import {loadModels, readPrint} from './readPrint';

const tasks = {
  readPrint: async (photo: Blob | Snapshot, maxDim: number) => readPrint(await openPhoto(photo, maxDim)),
  prepareToRead: async () => void (await loadModels()),
};
export type PrintTasks = typeof tasks;
answerCalls(tasks);
