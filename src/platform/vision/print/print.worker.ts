import {answerCalls} from '../../workerCalls';
import {decode} from '../pictures';
import {readPrint} from './readPrint';

const tasks = {
  async readPrint(photo: Blob, maxDim: number) {
    const picture = await decode(photo, maxDim);
    try {
      return await readPrint(picture);
    } finally {
      picture.close();
    }
  },
};
export type PrintTasks = typeof tasks;
answerCalls(tasks);
