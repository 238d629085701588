import type {Page} from 'playwright';
import {expect, test} from 'vitest';
import {sampleId} from '../server/sample/people';
import {CAMERA, holdBeforeCamera, lookIntoCamera} from './camera';
import {newPhone, openApp, signIn} from './phone';

/** From now on the phone has room for nothing more. */
async function fillUp(page: Page) {
  const tools = await page.context().newCDPSession(page);
  await tools.send('Storage.overrideQuotaForOrigin', {origin: new URL(page.url()).origin, quotaSize: 1});
}

const pressOn = (page: Page) => (name: string | RegExp) =>
  page.getByRole('button', {name, exact: true}).last().click();

test('a member whose phone is full votes and stays signed in', async () => {
  const phone = await newPhone({reducedMotion: 'reduce'}, CAMERA);
  const page = await openApp(phone);
  const press = pressOn(page);
  await signIn(page, '0700 000 005');
  await page.getByRole('tab').first().waitFor();
  await lookIntoCamera(page, {withCard: false});
  await holdBeforeCamera(page, 'front-easy-004');
  await fillUp(page);
  await press('Piga kura sasa');
  await press('Anza ukaguzi upya wa uso');
  await press('Kagua kitambulisho na ufungue kura');
  for (const next of ['Endelea: Deputy leader', 'Endelea: Secretary-General', 'Kagua na upige kura']) {
    await page.getByRole('radio').first().click();
    await press(next);
  }
  const receipt = page.getByRole('heading', {name: 'Kura yako imerekodiwa'});
  // The cast takes no press right after the one that opened its page.
  const cast = page.getByRole('button', {name: 'Piga kura', exact: true});
  await expect
    .poll(async () => (await cast.click({timeout: 500}).catch(() => {})) ?? receipt.isVisible())
    .toBe(true);

  for (let restarts = 0; restarts < 3; restarts++) {
    // Each start has to renew the session.
    await phone.request.post('/practice/do/expire-token', {form: {id: sampleId('esther')}});
    await page.reload();
    await page.getByRole('tab').first().waitFor();
  }
});
