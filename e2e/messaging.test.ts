import type {Page} from 'playwright';
import {expect, test} from 'vitest';
import {newPhone, openApp, signIn} from './phone';

const ESTHER = '0700 000 005';

/** Amina reads English and Esther Swahili. */
async function openTalk(page: Page, words: {messages: string; other: string}) {
  await page
    .getByRole('button', {name: new RegExp(`^${words.messages}`)})
    .first()
    .click();
  await page.getByRole('button', {name: new RegExp(words.other)}).click();
  await page.getByRole('textbox').waitFor();
}
const english = {messages: 'Messages', other: 'Esther Moraa'};
const swahili = {messages: 'Ujumbe', other: 'Amina Wekesa'};

async function write(page: Page, text: string) {
  await page.getByRole('textbox').fill(text);
  await page.getByRole('button', {name: /^(Send|Tuma)$/}).click();
}
const bubble = (page: Page, text: string) => page.getByTestId('messages').getByText(text, {exact: true});

test('two members talk; one goes offline, her phone ends the app, and her photo arrives once all the same', async () => {
  const aminasPhone = await newPhone();
  const amina = await openApp(aminasPhone);
  await signIn(amina);
  await openTalk(amina, english);
  const esther = await openApp(await newPhone());
  await signIn(esther, ESTHER);
  await openTalk(esther, swahili);

  await write(amina, 'Are you there?');
  await bubble(esther, 'Are you there?').waitFor();
  await write(esther, 'Niko hapa.');
  await bubble(amina, 'Niko hapa.').waitFor();
  // Esther has it before her.
  await amina.getByTestId('messages').getByText(/Read$/).last().waitFor();

  await aminasPhone.setOffline(true);
  await amina.getByRole('textbox').fill('The hall');
  await amina.getByRole('button', {name: 'Add a photo or PDF'}).click();
  const chooser = amina.waitForEvent('filechooser');
  await amina.getByRole('button', {name: 'Choose photo'}).click();
  const photo = await amina.screenshot();
  await (await chooser).setFiles({name: 'hall.png', mimeType: 'image/png', buffer: photo});
  await amina.getByText('Saved on phone').waitFor();
  await amina.close();
  await write(esther, 'Uko wapi?');

  await aminasPhone.setOffline(false);
  const again = await openApp(aminasPhone);
  await openTalk(again, english);
  await bubble(again, 'Uko wapi?').waitFor();
  await bubble(esther, 'The hall').waitFor();
  await expect.poll(() => again.getByText('Saved on phone').count()).toBe(0);
  expect(await bubble(esther, 'The hall').count()).toBe(1);
  expect(await bubble(again, 'The hall').count()).toBe(1);
});
