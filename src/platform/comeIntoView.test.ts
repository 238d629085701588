import {expect, onTestFinished, test} from 'vitest';
import {page} from 'vitest/browser';
import {watchKeyboard} from './comeIntoView';

test('when the keyboard opens, the field comes back into view even if the page resizes late', async () => {
  onTestFinished(() => page.viewport(414, 896));
  await page.viewport(692, 280);
  watchKeyboard();
  document.body.innerHTML =
    '<div id="page" style="height: 280px; overflow: auto"><p style="height: 200px"></p><input></div>';
  const field = document.querySelector('input')!;
  field.focus();
  window.addEventListener('resize', () => {
    setTimeout(() => document.getElementById('page')!.style.setProperty('height', '110px'), 100);
  });
  await page.viewport(692, 110);
  await expect.poll(() => field.getBoundingClientRect().bottom).toBeLessThanOrEqual(110);
});
