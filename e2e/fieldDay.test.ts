import {expect, test} from 'vitest';
import {accessibilityFaults} from './accessibilityFaults';
import {CAMERA_FLAGS} from './camera';
import {goBack, newPhone, openApp, signIn} from './phone';

const lastMinutesInKenya = () =>
  Array.from({length: 5}, (_, minutes) =>
    new Date(Date.now() - minutes * 60_000).toLocaleTimeString('en-GB', {
      timeZone: 'Africa/Nairobi',
      timeStyle: 'short',
    }),
  );

test('an offline agent’s reports and five canvassed doors arrive once, although the app was closed in between', async () => {
  // Whatever time zone a phone is set to, the app must show Kenyan time.
  const elsewhere = {timezoneId: 'Pacific/Honolulu', locale: 'de-DE'};
  const phone = await newPhone({permissions: ['camera'], ...elsewhere}, CAMERA_FLAGS);
  let page = await openApp(phone);
  const press = (name: string | RegExp) => page.getByRole('button', {name, exact: true}).last().click();
  const pressTile = (name: string | RegExp) => page.getByRole('button', {name}).first().click();
  const back = () => goBack(page);
  const expectAccessible = async () => expect(await accessibilityFaults(page)).toEqual([]);

  await signIn(page);
  await pressTile(/^Canvass/);
  await pressTile(/^Kangemi, market/);
  await page.getByText('Next door').waitFor();
  await back();
  await back();
  await pressTile(/^Agent mode/);
  await page.getByText('Next: Arrived').waitFor();
  await page.evaluate(() => navigator.serviceWorker.ready);
  await phone.setOffline(true);

  await pressTile(/^Check in,/);
  await press('Continue');
  await press(/^Arrived/);
  await page.getByText('Sent without your place').waitFor();

  await page.close();
  page = await openApp(phone);
  await pressTile(/^Agent mode/);
  await page.getByText('Next: Opened').waitFor();
  const checkIn = await page
    .getByRole('button', {name: /^Check in,/})
    .first()
    .ariaSnapshot();
  expect(lastMinutesInKenya()).toContain(/\d\d:\d\d/.exec(checkIn)?.[0]);
  await pressTile(/^Check in,/);
  await press(/^Opened/);
  await page.getByText('Sent without your place').waitFor();
  await back();
  await pressTile(/^Turnout,/);
  for (const digit of ['2', '1', '4']) await press(digit);
  await press('Send');
  await page.getByText('Saved on phone').first().waitFor();
  await expectAccessible();
  await back();

  await pressTile(/^Results forms/);
  await pressTile(/^Form.34A/);
  await press('Take photo');
  await press(/^Send( anyway)?$/);
  const figures = {'Imani Waweru': 212, 'Barasa Simiyu': 145, 'Halima Noor': 38, Rejected: 4};
  for (const [label, votes] of Object.entries({...figures, 'Total valid votes': 395})) {
    await page
      .getByLabel(label === 'Total valid votes' ? label : `${label} votes`, {exact: true})
      .fill(String(votes));
  }
  await press('Send numbers');
  await page.getByText('Your numbers').waitFor();
  await expectAccessible();
  await back();
  await back();

  await pressTile(/^Incidents/);
  await press('Report a problem');
  await press('Late opening');
  await press('Add photo or video');
  await press('Take photo');
  await page.getByRole('button', {name: 'Remove'}).waitFor();
  await press('Send');
  await page.getByText('Saved on phone').first().waitFor();
  await back();
  await back();

  await pressTile(/^Canvass/);
  await pressTile(/^Kangemi, market/);
  await press('Next door');
  for (const name of ['Atieno', 'Baraka', 'Chepkemoi', 'Dida', 'Elijah']) {
    await page
      .getByRole('heading', {name: new RegExp(name)})
      .last()
      .waitFor();
    await press('Not home');
    await press('Save');
  }
  await page
    .getByRole('heading', {name: /Fatuma/})
    .last()
    .waitFor();
  await expectAccessible();

  await phone.setOffline(false);
  // Some versions of Chromium don't send this event to a page that was opened offline.
  await page.evaluate(() => window.dispatchEvent(new Event('online')));
  const practicePage = async () => (await phone.request.get('/practice')).text();
  const count = (text: string, found: RegExp) => text.match(found)?.length ?? 0;
  await expect
    .poll(async () => {
      const text = await practicePage();
      return [
        count(text, /OPENED at/g),
        count(text, /214 have voted/g),
        count(text, /34A, station 047001 <code>AGENT_CONFIRMED/g),
        count(text, /Late opening<\/strong>/g),
        count(text, />PHOTO</g),
        count(text, /: Not home/g),
      ];
    })
    .toEqual([1, 1, 1, 1, 1, 5]);
});
