import {expect, test} from 'vitest';
import {accessibilityFaults} from './accessibilityFaults';
import {CAMERA_FLAGS} from './camera';
import {newPhone, openApp, signIn} from './phone';

test('an officer checks one member and lets another vote, despite a reload and a lost connection', async () => {
  const tablet = await newPhone(
    {viewport: {width: 800, height: 1280}, permissions: ['camera']},
    CAMERA_FLAGS,
  );
  const page = await openApp(tablet);
  const press = (name: string | RegExp) => page.getByRole('button', {name, exact: true}).last().click();
  const waitForText = (text: string | RegExp) => page.getByText(text).last().waitFor();
  const practicePage = async () => (await tablet.request.get('/practice')).text();
  const openStationMode = async () => {
    await page.getByRole('tab', {name: /^Profile/}).click();
    await page.getByRole('button', {name: /^Station mode/}).click();
  };
  const identifyInPerson = async (name: string) => {
    await page.getByLabel('Member number, phone or name').fill(name);
    await press('Find member');
    await press(new RegExp(`^${name}`));
    await page.getByRole('radio', {name: 'In person'}).click();
    await page.getByLabel('Why you confirm in person').fill('I know them from the branch');
  };

  await signIn(page, '0700 000 013');
  await openStationMode();
  await tablet.request.post('/practice/do/station-code', {form: {label: 'Stream 7'}});
  const [, code] = /Stream 7: <code>(\w+)/.exec(await practicePage())!;
  await page.getByLabel('Enrolment code').fill(code!);
  await press('Approve this tablet');

  await identifyInPerson('Brian');
  await press('Start the check');
  await waitForText('0 of 3 done');
  await press('Stop');
  await page.getByRole('alertdialog').getByRole('button', {name: 'Stop'}).click();
  await identifyInPerson('Brian');
  await press('Start the check');
  await waitForText('0 of 3 done');
  // The practice page does the steps for which the member would need a camera.
  const [, id] = /do\/camera-steps">\s*<input type="hidden" name="id" value="([\w-]+)"/.exec(
    await practicePage(),
  )!;
  await tablet.request.post('/practice/do/camera-steps', {form: {id: id!}});
  await tablet.request.post('/practice/do/identity-seconds', {form: {seconds: 2}});
  await page.reload();
  await openStationMode();
  await identifyInPerson('Brian');
  await press('Start the check');
  await waitForText('3 of 3 done');
  await press('Send for review');
  await waitForText('ID card, selfie and liveness are done.');
  await press('Send for review');
  await press('Next member');

  await identifyInPerson('Amina');
  await press('Choose the election');
  await press(/^Party leaders/);
  const handOverButton = page.getByRole('button', {name: 'Hand the tablet to the member'});
  // A page ignores presses right after it has opened, and until its camera shows a picture.
  const photograph = async () => {
    await page
      .getByRole('button', {name: 'Take the photo'})
      .last()
      .click({timeout: 1000})
      .catch(() => {});
    return handOverButton.count();
  };
  await expect.poll(photograph, {interval: 500}).toBe(1);
  await handOverButton.click();
  for (const race of ['Party leader', 'Deputy leader', 'Secretary-General']) {
    await page.getByRole('heading', {name: race, exact: true}).waitFor();
    await page.getByRole('radio').first().click();
    expect(await accessibilityFaults(page)).toEqual([]);
    await press(/^(Next: |Review and cast)/);
  }
  await tablet.setOffline(true);
  await press('Cast ballot');
  await waitForText('Not known yet');
  // Once online, the app asks the server by itself whether the ballot was cast.
  await tablet.setOffline(false);
  await page.getByRole('alertdialog', {name: 'Ballot not cast'}).getByRole('button').click();
  await press('Review and cast');
  await press('Cast ballot');
  await waitForText(/^Write down or photograph your code/);
  expect(await accessibilityFaults(page)).toEqual([]);
  await press('Done · give the tablet back');
  await waitForText('Today on this tablet');
  expect(await accessibilityFaults(page)).toEqual([]);
  expect(await practicePage()).toContain('Amina Wekesa Barasa: cast');

  await press('Leave');
  await page.getByRole('tab', {name: /^Identity/}).click();
  await waitForText('You are verified');
});
