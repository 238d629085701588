import {expect, test} from 'vitest';
import {newPhone, openApp, signIn} from './phone';
import {unreadableWhenEnlarged} from './unreadable';

test.each([
  ['short', '0700 000 001', [/^Messages/, /Esther Moraa/], 'Reply and more', 'Message'],
  ['tall', '0700 000 002', [/^Verify to vote/], 'Fill in your details', 'Personal details'],
])('on a page enlarged with two fingers, a %s sheet opens with its title in view', async (...sample) => {
  const [, member, way, opens, title] = sample;
  const phone = await newPhone({isMobile: true, reducedMotion: 'no-preference'});
  const page = await openApp(phone);
  await signIn(page, member);
  for (const name of way) await page.getByRole('button', {name}).first().click();
  const button = page.getByRole('button', {name: opens}).last();
  await button.waitFor();
  const devTools = await phone.newCDPSession(page);
  await devTools.send('Emulation.setPageScaleFactor', {pageScaleFactor: 2});
  // A click at the button's place would miss, because Playwright doesn't know of the enlargement.
  await button.dispatchEvent('click');
  const heading = page.getByRole('dialog', {name: title}).getByRole('heading', {name: title});
  const isInView = () =>
    heading.evaluate(async element => {
      const slides = element.closest('[data-shape=sheet]')!.getAnimations();
      await Promise.all(slides.map(({finished}) => finished));
      const {offsetTop, height} = visualViewport!;
      const {top, bottom} = element.getBoundingClientRect();
      return top >= offsetTop && bottom <= offsetTop + height;
    });
  await expect.poll(isInView).toBe(true);
});

test('names, amounts and buttons can be read on pages enlarged to 200 %', async () => {
  const page = await openApp(await newPhone());
  await signIn(page);
  await page
    .getByRole('button', {name: /^Vote now/})
    .first()
    .waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
  await page.getByRole('tab', {name: 'Elections'}).click();
  await page
    .getByRole('button', {name: /^Details/})
    .first()
    .click();
  await page.getByRole('button', {name: /^Re-check face/}).waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
  await page.getByRole('tab', {name: 'Profile'}).click();
  await page.getByRole('button', {name: /^My data/}).waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
  await page.getByRole('radio', {name: 'Kiswahili'}).click();
  await page.getByRole('tab', {name: 'Chaguzi'}).click();
  await page.getByText('Kuhesabu na kuidhinisha').waitFor();
  expect(await unreadableWhenEnlarged(page)).toEqual([]);
});
