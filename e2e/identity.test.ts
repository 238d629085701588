import {expect, test} from 'vitest';
import {CAMERA_FLAGS, holdPhoneUpright, lookIntoCamera, showCardToCamera} from './camera';
import {newPhone, openApp, signIn} from './phone';

test('a member photographs her card and herself, and her phone finds both faces', async () => {
  const page = await openApp(await newPhone({}, CAMERA_FLAGS));
  const press = (name: string | RegExp) => page.getByRole('button', {name, exact: true}).click();
  await signIn(page, '0700 000 002');
  await page.getByRole('tab', {name: 'Identity'}).click();
  await press('Fill in your details');
  await press('Save and continue');

  await holdPhoneUpright(page);
  await showCardToCamera(page, 'front-easy-004');
  await press('Scan your ID card');
  await page.getByText('Turn your card over', {exact: true}).waitFor();
  await showCardToCamera(page, 'back-easy-001');
  await press('Ready — scan now');
  await page.getByText('CHEPKOECH HASSAN KAMAU').waitFor();

  await lookIntoCamera(page);
  await press('Continue to selfie');
  await page.getByText('Selfie with ID captured').waitFor();
  await page.getByText('This phone only checked that both faces were in view.').waitFor();
  expect(await page.getByText('Not sent yet').count()).toBe(0);
});
