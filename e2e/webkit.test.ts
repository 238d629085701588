import {setTimeout as wait} from 'node:timers/promises';
import {expect, test} from 'vitest';
import {hasWebKit} from '../browser.mjs';
import {lookIntoCamera, showCardToCamera} from './camera';
import {appAddress} from './phone';
import {newWebKitPhone} from './webkit';

test.skipIf(!hasWebKit())('in WebKit a member goes back, votes and finds her receipt', async () => {
  const page = await newWebKitPhone();
  const app = await appAddress();
  await page.open(`${app}practice`);
  await page.see('Members');
  await page.open(app);
  await page.write('Phone number', '0700 000 001');
  await page.press('Continue');
  for (const digit of '2638') await page.press(digit);
  await page.press('Sign in');
  await page.press('Not now');

  await page.press('Elections, 4 open to vote');
  await page.press('Details of Policy council');
  await page.see('Back');
  await page.goBack();
  await page.see('Details of Policy council');
  await page.goBack();
  await page.see('Vote now');
  await page.open(`${app}practice`);
  await page.see('Members');
  await page.goBack();
  await page.see('Vote now');

  await lookIntoCamera(page, {withCard: false});
  await showCardToCamera(page, 'front-easy-004');
  await page.press('Vote now');
  await page.press('Start the face re-check');
  await page.press('Check my ID and open the ballot');
  await page.press('Ballot no. 001');
  await page.press('Next: Deputy leader');
  await page.press('Ballot no. 005');
  await page.press('Next: Secretary-General');
  await page.press('Ballot no. 008');
  await page.press('Review and cast');
  // The button ignores presses right after its page has opened.
  await page.see('Cast ballot');
  await wait(1000);
  await page.press('Cast ballot');
  await page.see('Your ballot is recorded');
  const receipts = () =>
    page.evaluate(() =>
      [...document.querySelectorAll<HTMLElement>('[data-spoken^="Receipt code"]')].map(
        ({dataset}) => dataset.spoken,
      ),
    );
  const receiptsAtCast = await receipts();
  expect(receiptsAtCast).toHaveLength(3);

  await page.reload();
  await page.press('Elections, 3 open to vote');
  await page.press('Details of Party leaders 2026');
  await page.press('View your receipt');
  await expect.poll(receipts).toEqual(receiptsAtCast);
});
