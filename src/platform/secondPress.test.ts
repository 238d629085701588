import {expect, test} from 'vitest';
import {cdp} from 'vitest/browser';
import {takesItsPlace, watchPresses} from './secondPress';

test('a button that has gone isn’t held in memory by those that were pressed after it', async () => {
  const stopWatching = watchPresses();
  const pressNext = () => {
    const button = document.createElement('button');
    document.body.append(button);
    takesItsPlace(button, 0);
    button.click();
    button.remove();
    return new WeakRef(button);
  };
  const [first] = [pressNext(), pressNext(), pressNext()];
  const isHeld = async () => {
    await cdp().send('HeapProfiler.collectGarbage');
    return first.deref() !== undefined;
  };
  await expect.poll(isHeld, {timeout: 5000}).toBe(false);
  stopWatching();
});
