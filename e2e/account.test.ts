import {expect, test} from 'vitest';
import {newPhone, openApp, signIn} from './phone';

test('on a small phone, a member who forgot her PIN scrolls to the form, chooses a new one and signs in', async () => {
  const phone = await newPhone({viewport: {width: 360, height: 560}});
  const page = await openApp(phone);
  const headline = page.getByRole('heading').first();
  await headline.waitFor();
  const top = (await headline.boundingBox())!.y;
  await page.mouse.move(180, 400);
  await page.mouse.wheel(0, 300);
  await expect.poll(async () => (await headline.boundingBox())!.y).toBeLessThan(top);

  await page.getByLabel('Phone number').fill('0700 000 017');
  await page.getByRole('button', {name: 'Continue'}).click();
  await page.getByRole('link', {name: 'Forgot PIN?'}).click();
  await page.getByRole('button', {name: 'Text me a code'}).click();
  const practice = await phone.newPage();
  await practice.goto('/practice');
  const sms = practice.locator('li', {hasText: 'to +254700000017'}).filter({hasText: /code is \d{6}/});
  const [code] = /\d{6}(?=\. )/.exec(await sms.first().innerText())!;
  await practice.close();
  await page.getByLabel('Six-digit code').fill(code);
  await page.keyboard.press('Enter');
  for (const heading of ['Choose a new PIN', 'Type it again']) {
    await page.getByRole('heading', {name: heading}).waitFor();
    await page.keyboard.type('7093');
    await page.keyboard.press('Enter');
  }
  await page.getByRole('button', {name: 'Sign in'}).click();
  await page.getByRole('button', {name: 'Continue'}).click();
  await page.getByRole('button', {name: '7', exact: true}).waitFor();
  await page.keyboard.type('7093');
  await page.keyboard.press('Enter');
  await page.getByRole('tab', {name: 'Home'}).waitFor();
});

test('a language chosen offline is kept after a reload and saved to the profile once online', async () => {
  const phone = await newPhone();
  const page = await openApp(phone);
  await signIn(page, '0700 000 018');
  await page.getByRole('tab', {name: 'Profile'}).click();
  await page.getByText('Your things').waitFor();
  await page.evaluate(() => navigator.serviceWorker.ready);
  await phone.setOffline(true);
  await page.getByRole('radio', {name: 'Kiswahili'}).click();
  await page.getByText('Vitu vyako').waitFor();
  await page.reload();
  await page.getByRole('tab', {name: 'Wasifu'}).click();
  await page.getByText('Badilisha PIN').waitFor();

  const saved = page.waitForRequest(request => request.method() === 'PATCH');
  await phone.setOffline(false);
  await page.reload();
  expect((await saved).postDataJSON()).toEqual({preferredLanguage: 'sw'});
});
