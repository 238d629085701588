import type {BrowserContext} from 'playwright';
import {test} from 'vitest';
import {newPhone, openApp, signIn} from './phone';

const onPracticePage = (phone: BrowserContext, action: string, form: Record<string, string | number>) =>
  phone.request.post(`/practice/do/${action}`, {form});

/** Returns the id of the newest session, as the practice page lists it. */
async function newestSession(phone: BrowserContext) {
  const page = await (await phone.request.get('/practice')).text();
  return /do\/camera-steps">\s*<input type="hidden" name="id" value="([\w-]+)"/.exec(page)![1]!;
}

test('a member sends her identity for review, is asked for a new selfie, and is verified', async () => {
  const phone = await newPhone();
  const page = await openApp(phone);
  const press = (name: string | RegExp) => page.getByRole('button', {name}).click();
  await signIn(page, '0700 000 004');
  await onPracticePage(phone, 'identity-seconds', {seconds: 2});
  await page.getByRole('tab', {name: /^Identity/}).click();

  await press('Fill in your details');
  await press('Save and continue');
  await page.getByText('Step 2 · next').waitFor();
  const id = await newestSession(phone);
  await onPracticePage(phone, 'camera-steps', {id});
  await page.getByRole('tab', {name: /^Home/}).click();
  await page.getByRole('tab', {name: /^Identity/}).click();

  // This machine has no fingerprint sensor, so the member goes on without one.
  await press('Set up your fingerprint');
  await press('Continue without fingerprint');
  await page.getByRole('alertdialog').getByRole('button', {name: 'Continue'}).click();
  await onPracticePage(phone, 'trouble', {
    kind: 'lost',
    path: `/api/verification/sessions/${id}/process`,
    times: 1,
    seconds: 1,
  });
  await press('Send for review');
  await page.getByText('Sent · checks finished').waitFor();

  await onPracticePage(phone, 'decide', {
    id,
    decision: 'change',
    notes: 'Your hand is before your face.',
    redo: 'selfie_with_id',
  });
  await press('Done');
  await page.getByText('“Your hand is before your face.”').waitFor();
  await page.getByRole('button', {name: 'Take the selfie'}).waitFor();
  await onPracticePage(phone, 'camera-steps', {id});
  await page.reload();
  await page.getByRole('tab', {name: /^Identity/}).click();
  await press('Review and send');
  await press('Send for review');
  await page.getByText('Sent · checks finished').waitFor();

  await onPracticePage(phone, 'decide', {id, decision: 'accept'});
  await press('Done');
  await page.getByText('You are verified').waitFor();
  await page.locator('[data-spoken="6 of 6 steps done"]').waitFor();
});
