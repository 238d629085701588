import {expect, onTestFinished, test, vi} from 'vitest';
import {cdp, page, userEvent} from 'vitest/browser';
import {comeIntoView, watchKeyboard, watchTapsAfterTyping} from './comeIntoView';

test('what appears while another page covers its page is in view when the member returns', async () => {
  document.body.innerHTML =
    '<div style="content-visibility: hidden"><div id="page" style="height: 200px; overflow: auto"><p style="height: 900px"></p><p id="error">No answer</p></div></div>';
  comeIntoView(document.getElementById('error'));
  const shown = document.getElementById('page')!;
  shown.parentElement!.style.contentVisibility = 'visible';
  await expect.poll(() => shown.scrollTop).toBeGreaterThan(700);
});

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

test('a tap presses a button although the last word typed is still underlined, far above', async () => {
  watchTapsAfterTyping();
  document.body.innerHTML =
    '<div id="page" style="height: 200px; overflow: auto"><input><p style="height: 900px"></p><button>Next</button></div>';
  const pressed = vi.fn();
  const button = document.querySelector('button')!;
  button.addEventListener('click', pressed);
  document.querySelector('input')!.focus();
  await cdp().send('Input.imeSetComposition', {text: 'Wanjiku', selectionStart: 7, selectionEnd: 7});
  await userEvent.click(button);
  expect(pressed).toHaveBeenCalledOnce();
});

test('what a tapped button scrolls to stays in view, although the field loses the focus only then', () => {
  watchTapsAfterTyping();
  document.body.innerHTML =
    '<div id="page" style="height: 200px; overflow: auto"><input><p style="height: 900px"></p></div>';
  const field = document.querySelector('input')!;
  field.focus();
  // After a touch, browsers send these without a break.
  for (const type of ['mousedown', 'mouseup']) window.dispatchEvent(new MouseEvent(type));
  const shown = document.getElementById('page')!;
  shown.scrollTop = 100;
  field.blur();
  expect(shown.scrollTop).toBe(100);
});

test('a tap doesn’t stop a page that is scrolling smoothly', async () => {
  watchTapsAfterTyping();
  document.body.innerHTML =
    '<div id="page" style="height: 200px; overflow: auto"><input><p style="height: 900px"></p></div>';
  const field = document.querySelector('input')!;
  field.focus();
  const shown = document.getElementById('page')!;
  shown.scrollTo({top: 500, behavior: 'smooth'});
  await expect.poll(() => shown.scrollTop).toBeGreaterThan(0);
  window.dispatchEvent(new MouseEvent('mousedown'));
  field.blur();
  await expect.poll(() => shown.scrollTop).toBe(500);
});
