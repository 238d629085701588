import {expect, test} from 'vitest';
import {fewAtOnce} from './fewAtOnce';

test('many requests go out a few at a time, and their answers keep the order', async () => {
  let open = 0;
  let most = 0;
  const answers = await fewAtOnce([5, 1, 4, 2, 3, 0], async number => {
    open += 1;
    most = Math.max(most, open);
    await new Promise(resolve => setTimeout(resolve, number * 3));
    open -= 1;
    return number * 10;
  });
  expect(answers).toEqual([50, 10, 40, 20, 30, 0]);
  expect(most).toBe(4);
  await expect(fewAtOnce([1, 2], () => Promise.reject(new Error('no line')))).rejects.toThrow('no line');
});
