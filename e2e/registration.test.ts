import type {BrowserContext, Page} from 'playwright';
import {expect, test} from 'vitest';
import {CAMERA_FLAGS, showCardToCamera} from './camera';
import {newPhone, openApp} from './phone';

/** Returns the code of the latest SMS, as the practice page shows it. */
async function codeFromSms(phone: BrowserContext) {
  const practicePage = await phone.request.get('/practice');
  return /Quillmere code is (\d{6})/.exec(await practicePage.text())![1]!;
}

/** Makes the next response from a path get lost, after the server has done what was asked. */
const loseAnswer = (phone: BrowserContext, path: string) =>
  phone.request.post('/practice/do/trouble', {form: {kind: 'lost', path, times: 1, seconds: 1}});

async function typePin(page: Page) {
  await page.getByLabel('PIN, 0 of 6 numbers typed').waitFor();
  await page.keyboard.type('7093');
  await page.keyboard.press('Enter');
}

const press = (page: Page, name: string | RegExp) => page.getByRole('button', {name, exact: true}).click();

/** Fills in a registration up to the review, with a card that is easy to read. */
async function fillInUpToReview(phone: BrowserContext, page: Page, phoneNumber: string) {
  await press(page, 'New member? Create an account');
  await page.getByRole('radio', {name: /Mbuyu Alliance/}).click();
  await showCardToCamera(page, 'front-easy-004');
  await press(page, 'Continue');
  await page.getByText('Turn your card over').waitFor();
  await showCardToCamera(page, 'back-easy-001');
  await press(page, 'Ready — scan now');

  await page.getByText('Check your details').waitFor();
  await expect.poll(() => page.getByLabel('Full name').inputValue()).toBe('CHEPKOECH HASSAN KAMAU');
  await page.locator('[data-spoken="ID number: 243524307, locked, confirmed by a check digit"]').waitFor();
  // The member votes in another county than the card's, where the card's sub-county doesn't exist.
  await expect.poll(() => page.getByLabel('Sub-county').inputValue()).toBe('WESTLANDS');
  await press(page, /^County: Nairobi/);
  await press(page, 'Mombasa');
  await expect.poll(() => page.getByLabel('Sub-county').inputValue()).toBe('');
  // The selfie comes next, so its face detector loads during the rest of the registration.
  const faceDetector = page.waitForResponse(/faceFinder/);
  await press(page, 'Continue');
  await faceDetector;
  for (const purpose of ['Membership register', 'Identity verification', 'Elections & receipts']) {
    await page.getByRole('checkbox', {name: purpose}).click();
  }
  await press(page, 'I agree, continue');

  await page.getByRole('textbox', {name: 'Phone number'}).fill(phoneNumber);
  await press(page, 'Send code');
  await page.getByText(/^A six-digit code was sent to/).waitFor();
  await page.getByLabel('Six-digit code').fill(await codeFromSms(phone));
  await press(page, 'Confirm');
  await press(page, 'Continue');
  await typePin(page);
  await typePin(page);
  await press(page, 'Skip, go to review');
}

test('a new member shows her card to the camera, confirms her phone, and signs in', async () => {
  const phone = await newPhone({}, CAMERA_FLAGS);
  const page = await openApp(phone);
  await fillInUpToReview(phone, page, '0722 111 222');

  // The phone's back button goes back one step of the registration, and no entry is lost.
  await page.goBack();
  await press(page, 'Skip, go to review');
  await page.getByRole('checkbox', {name: 'I am 18 or older'}).click();
  await loseAnswer(phone, '/api/auth/register-member');
  await press(page, 'Create account');
  await page.getByRole('alertdialog', {name: 'No answer yet'}).getByRole('button').click();
  await press(page, 'Create account');
  await page.getByText('Account created').waitFor();
  await page.getByRole('dialog').getByRole('button', {name: 'Sign in'}).click();

  await press(page, 'Continue');
  await typePin(page);
  await page.getByRole('tab', {name: 'Home'}).waitFor();
});

test('a person who already has an account needn’t enter her phone number again to sign in', async () => {
  const phone = await newPhone({}, CAMERA_FLAGS);
  const page = await openApp(phone);
  await fillInUpToReview(phone, page, '0700 000 001');
  await page.getByRole('checkbox', {name: 'I am 18 or older'}).click();
  const slow = {kind: 'slow', path: '/api/auth/register-member', times: 1, seconds: 3};
  await phone.request.post('/practice/do/trouble', {form: slow});
  await press(page, 'Create account');
  // The member can't leave before she knows whether her account was created.
  const signInButton = page.getByRole('button', {name: 'Already have an account? Sign in'});
  await expect.poll(() => signInButton.isDisabled()).toBe(true);
  await page
    .getByRole('alertdialog')
    .getByText(/already has an account/)
    .waitFor();
  await press(page, 'OK');
  await press(page, 'Already have an account? Sign in');
  await press(page, 'Leave');
  await expect.poll(() => page.getByLabel('Phone number').inputValue()).toBe('+254700000001');
});

test('a person who is about to leave an unfinished registration is asked first', async () => {
  const page = await openApp(await newPhone({}, CAMERA_FLAGS));
  await page.getByRole('button', {name: 'New member? Create an account'}).click();
  await page.getByRole('radio', {name: /Mbuyu Alliance/}).click();
  await showCardToCamera(page, 'front-easy-004');
  await page.getByRole('button', {name: 'Continue'}).click();
  await page.getByText('Turn your card over').waitFor();

  const dialog = page.waitForEvent('dialog');
  await page.close({runBeforeUnload: true});
  const question = await dialog;
  expect(question.type()).toBe('beforeunload');
  await question.dismiss();
  await page.getByRole('button', {name: 'Already have an account? Sign in'}).click();
  await page.getByRole('alertdialog').getByRole('button', {name: 'Stay'}).click();
  await page.getByText('Create account').first().waitFor();
});
