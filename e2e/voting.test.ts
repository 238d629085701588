import {expect, test} from 'vitest';
import {CAMERA, holdBeforeCamera, lookIntoCamera} from './camera';
import {newPhone, openApp, signIn} from './phone';

test('a member passes her checks and votes; her receipt, the election and home know it at once', async () => {
  const phone = await newPhone({}, CAMERA);
  const page = await openApp(phone);
  const press = (name: string | RegExp) => page.getByRole('button', {name, exact: true}).click();
  await signIn(page, '0700 000 005');
  await page.getByRole('button', {name: 'Piga kura sasa', exact: true}).waitFor();
  await lookIntoCamera(page, {withCard: false});
  await holdBeforeCamera(page, 'front-easy-004');

  await press('Piga kura sasa');
  await press('Anza ukaguzi upya wa uso');
  const compare = page.getByRole('button', {name: 'Kagua kitambulisho na ufungue kura'});
  await compare.click();
  for (const next of ['Endelea: Deputy leader', 'Endelea: Secretary-General', 'Kagua na upige kura']) {
    await page.getByRole('radio').first().click();
    await press(next);
  }
  // The cast takes no press right after the one that opened its page.
  const cast = page.getByRole('button', {name: 'Piga kura', exact: true});
  const receipt = page.getByText('Viti vyote 3 viko kwenye kura moja.');
  const pressed = async () => {
    await cast.click({timeout: 500}).catch(() => {});
    return receipt.isVisible();
  };
  await expect.poll(pressed).toBe(true);
  const code = await page
    .getByLabel(/^Msimbo wa risiti ([\dA-F] ){31}[\dA-F]$/)
    .first()
    .getAttribute('aria-label');

  await page.goBack();
  await page.getByRole('button', {name: 'Ona risiti yako'}).click();
  await page.getByLabel(code!).waitFor();
  expect(await page.getByRole('button', {name: /Kagua uso upige kura/}).count()).toBe(0);
});
