import type {Page} from 'playwright';
import {expect, onTestFinished, test} from 'vitest';
import {sampleConversationId} from '../server/messaging/sampleChat';
import {sampleId} from '../server/sample/people';
import {accessibilityFaults} from './accessibilityFaults';
import {CAMERA_FLAGS, lookIntoCamera, showCardToCamera} from './camera';
import {appAddress, enterPhoneAndPin, goBack, newPhone, openApp} from './phone';
import {unreadableWhenEnlarged} from './unreadable';

/** Signs a member in on a phone whose cameras see her and her ID card. Notifications are allowed. */
async function signInVoter(phoneNumber = '0700 000 001') {
  const phone = await newPhone({permissions: ['camera', 'notifications']}, CAMERA_FLAGS);
  const page = await openApp(phone);
  await enterPhoneAndPin(page, phoneNumber);
  await page.getByRole('tab').first().waitFor();
  await lookIntoCamera(page, {withCard: false});
  await showCardToCamera(page, 'front-easy-004');
  const press = (name: string | RegExp) => page.getByRole('button', {name, exact: true}).last().click();
  return {phone, page, press};
}

/** Presses until the receipt shows, since a page ignores presses right after it has opened. */
async function cast(page: Page, name: string, receipt: string) {
  const pressed = async () => {
    await page
      .getByRole('button', {name, exact: true})
      .click({timeout: 500})
      .catch(() => {});
    return page.getByRole('heading', {name: receipt}).isVisible();
  };
  await expect.poll(pressed).toBe(true);
}

test('a member passes her checks and votes, and the election then shows her receipt', async () => {
  const {page, press} = await signInVoter('0700 000 005');
  await press('Piga kura sasa');
  await press('Anza ukaguzi upya wa uso');
  await press('Kagua kitambulisho na ufungue kura');
  for (const next of ['Endelea: Deputy leader', 'Endelea: Secretary-General', 'Kagua na upige kura']) {
    await page.getByRole('radio').first().click();
    expect(await accessibilityFaults(page)).toEqual([]);
    expect(await unreadableWhenEnlarged(page)).toEqual([]);
    await press(next);
  }
  await cast(page, 'Piga kura', 'Kura yako imerekodiwa');
  await page.getByText('Viti vyote 3 viko kwenye kura moja.').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  const code = await page.locator('[data-spoken^="Msimbo wa risiti "]').first().getAttribute('data-spoken');
  expect(code).toMatch(/ ([\dA-F] ){31}[\dA-F]$/);

  await page.goBack();
  const sizeOf = (label: string) =>
    page
      .getByText(label, {exact: true})
      .last()
      .evaluate(text => getComputedStyle(text).fontSize);
  await expect.poll(() => sizeOf('Hadi kufungwa')).toBe(await sizeOf('Viti'));
  await press('Ona risiti yako');
  await page.locator(`[data-spoken="${code}"]`).waitFor();
  expect(await page.getByRole('button', {name: /Kagua uso upige kura/}).count()).toBe(0);
  expect(await accessibilityFaults(page)).toEqual([]);
});

test('a member whose organisation uses nothing but elections votes, and reads no error on home', async () => {
  const onPracticePage = async (action: string, form: Record<string, string>) =>
    fetch(new URL(`practice/do/${action}`, await appAddress()), {
      method: 'POST',
      body: new URLSearchParams(form),
    });
  const used = ['auth', 'users/me', 'elections', 'candidates', 'voting', 'verification/re-auth'];
  // The first trouble that fits a path counts: these paths answer as usual, and all others refuse.
  for (const path of used)
    await onPracticePage('trouble', {kind: 'slow', path: `/api/${path}`, seconds: '0.001'});
  await onPracticePage('trouble', {kind: '403', path: '/api/'});
  onTestFinished(async () => {
    for (const _ of [...used, 'others']) await onPracticePage('no-trouble', {at: '0'});
  });
  const {page, press} = await signInVoter();
  await press('Vote now');
  await press('Start the face re-check');
  await press('Check my ID and open the ballot');
  for (const next of [/^Next: /, /^Next: /, 'Review and cast']) {
    await page.getByRole('radio').first().click();
    await press(next);
  }
  await cast(page, 'Cast ballot', 'Your ballot is recorded');

  await page.reload();
  await page.getByRole('button', {name: 'Vote now'}).waitFor();
  await page.waitForLoadState('networkidle');
  expect(await page.getByRole('button', {name: 'Retry'}).count()).toBe(0);
  expect(await page.getByRole('alert').count()).toBe(0);
});

test('a slow voter repeats her checks and keeps her ticks; then she ranks candidates, all on accessible pages', async () => {
  const {phone, page, press} = await signInVoter();
  const setCheckLifetime = (seconds: string) =>
    phone.request.post('/practice/do/recheck-lifetime', {form: {choice: seconds}});
  const passChecks = async () => {
    await press('Start the face re-check');
    await press('Check my ID and open the ballot');
  };
  const openBallot = async (title: string) => {
    await press(`Details of ${title}`);
    await press(/^Re-check/);
    await page.getByText(title).last().waitFor();
    await passChecks();
  };

  await page.getByRole('tab', {name: /^Elections/}).click();
  await setCheckLifetime('60');
  await openBallot('Policy council');
  await page.getByRole('checkbox').first().click();
  expect(await accessibilityFaults(page)).toEqual([]);
  await setCheckLifetime('600');
  await page.getByRole('link', {name: 'Re-check face'}).click();
  await page.getByText(/^Do these checks once more. Your choices are kept/).waitFor();
  await passChecks();
  await page.getByRole('checkbox', {checked: true}).waitFor();
  expect(await page.getByRole('link', {name: 'Re-check face'}).count()).toBe(0);

  // The member opens a new message, and going back from it leads home. When she then opens the elections, the app asks
  // before it drops her marks.
  const message = {id: sampleConversationId.group, writerId: sampleId('esther'), text: 'Are you there?'};
  await phone.request.post('/practice/do/write-message', {form: message});
  await press(/^New message/);
  await goBack(page);
  await press(/^Elections, /);
  await page.getByRole('alertdialog').getByRole('button', {name: 'Keep voting'}).click();
  await page.getByRole('checkbox', {checked: true}).waitFor();

  await press('Back');
  await page.getByRole('alertdialog').getByRole('button', {name: 'Leave'}).click();
  await page.getByRole('button', {name: 'Continue to your ID'}).waitFor();
  await goBack(page);
  await goBack(page);
  await openBallot('Candidate for Governor');
  for (const nth of ['1st', '2nd']) {
    await page
      .getByRole('button', {name: /, not ranked$/})
      .last()
      .click();
    await page.getByRole('button', {name: new RegExp(`, ${nth} choice$`)}).waitFor();
  }
  expect(await accessibilityFaults(page)).toEqual([]);
  await press('Review and cast');
  await cast(page, 'Cast ballot', 'Your ballot is recorded');
  expect(await accessibilityFaults(page)).toEqual([]);
});
