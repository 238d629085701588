import type {Page, Request} from 'playwright';
import {expect, test} from 'vitest';
import {accessibilityFaults} from './accessibilityFaults';
import {newPhone, openApp, signIn} from './phone';

const ESTHER = '0700 000 005';

/** Amina uses the app in English, Esther in Swahili. */
async function openConversation(page: Page, words: {messages: string; other: string}) {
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
const bubble = (page: Page, text: string) => page.getByRole('listitem').getByText(text, {exact: true});

test('two members chat, and a photo sent offline arrives once, although the phone closed the app', async () => {
  const aminasPhone = await newPhone();
  const amina = await openApp(aminasPhone);
  await signIn(amina);
  await openConversation(amina, english);
  const esther = await openApp(await newPhone());
  await signIn(esther, ESTHER);
  await openConversation(esther, swahili);

  await write(amina, 'Are you there?');
  await bubble(esther, 'Are you there?').waitFor();
  await write(esther, 'Niko hapa.');
  await bubble(amina, 'Niko hapa.').waitFor();
  expect(await accessibilityFaults(amina)).toEqual([]);
  // Esther has read the message, since her chat is open.
  await amina.getByRole('listitem').getByText(/Read$/).last().waitFor();

  await aminasPhone.setOffline(true);
  await amina.getByRole('textbox').fill('The hall');
  await amina.getByRole('button', {name: 'Add a photo or PDF'}).click();
  const chooser = amina.waitForEvent('filechooser');
  await amina.getByRole('button', {name: 'Choose photo'}).click();
  const photo = await amina.screenshot();
  await (await chooser).setFiles({name: 'hall.png', mimeType: 'image/png', buffer: photo});
  await amina.getByText('Saved on phone').waitFor();
  // If the page closed while this picture loads, the browser would report a violation of the page's policy.
  await amina.locator('img[src^="blob:"]').waitFor({state: 'attached'});
  await amina.close();
  await write(esther, 'Uko wapi?');

  await aminasPhone.setOffline(false);
  const again = await openApp(aminasPhone);
  await openConversation(again, english);
  await bubble(again, 'Uko wapi?').waitFor();
  await bubble(esther, 'The hall').waitFor();
  await expect.poll(() => again.getByText('Saved on phone').count()).toBe(0);
  expect(await bubble(esther, 'The hall').count()).toBe(1);
  expect(await bubble(again, 'The hall').count()).toBe(1);
});

test.each([
  ['hasn’t reached the server is back in the field', 'silent', 'Tukutane shuleni'],
  ['has reached the server isn’t back in the field', 'stalled', 'Tukutane saa nane'],
])('if the phone closes the app during sending, a text that %s', async (_, kind, text) => {
  const phone = await newPhone();
  const page = await openApp(phone);
  await signIn(page);
  await openConversation(page, english);
  await phone.request.post('/practice/do/trouble', {form: {kind, path: '/api/chat/conversations'}});
  const isSending = (request: Request) =>
    request.method() === 'POST' && new URL(request.url()).pathname.endsWith('/messages');
  const sent =
    kind === 'silent'
      ? page.waitForRequest(isSending)
      : page.waitForResponse(answer => isSending(answer.request()));
  await write(page, text);
  await sent;
  await page.close();
  await phone.request.post('/practice/do/no-trouble', {form: {at: 0}});

  const again = await openApp(phone);
  await openConversation(again, english);
  const field = again.getByRole('textbox');
  if (kind === 'silent') {
    await expect.poll(() => field.inputValue()).toBe(text);
    await again.getByRole('button', {name: 'Send'}).click();
  }
  await bubble(again, text).waitFor();
  await expect.poll(() => field.inputValue()).toBe('');
  expect(await bubble(again, text).count()).toBe(1);
});

test('a member asks for help and reads the answer', async () => {
  const phone = await newPhone();
  const page = await openApp(phone);
  await signIn(page, '0700 000 007');
  await page
    .getByRole('button', {name: /^Messages/})
    .first()
    .click();
  await page.getByRole('tab', {name: /^Support tickets/}).click();
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.getByRole('button', {name: 'Ask for help'}).click();
  await page.getByLabel('Subject').fill('I can’t see my election');
  await page.getByLabel('Tell us what happened').fill('The list is empty.');
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.getByRole('button', {name: 'Submit ticket'}).click();
  await page.getByText(/^Waiting for Mbuyu Alliance/).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  const desk = await phone.newPage();
  await desk.goto('/practice');
  const ticket = desk.getByRole('listitem').filter({hasText: 'I can’t see my election'});
  await ticket.getByLabel('Answer').fill('It opens on Saturday.');
  await ticket.getByRole('button', {name: 'Send'}).click();
  await page.getByText('It opens on Saturday.').waitFor();
});
