import type {Locator} from 'playwright';
import {expect, test} from 'vitest';
import {accessibilityFaults} from './accessibilityFaults';
import {newPhone, openApp, signIn} from './phone';

test('a member goes from sign-in through all tabs to a dialog by keyboard, and every page is accessible', async () => {
  const page = await openApp(await newPhone());
  await page.getByRole('button', {name: 'Continue'}).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);

  const press = async (...keys: string[]) => {
    for (const key of keys) await page.keyboard.press(key);
  };
  await page.getByLabel('Phone number').focus();
  await page.keyboard.type('0700000001');
  await press('Enter');
  await page.getByRole('heading', {name: 'Enter your PIN'}).waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await page.keyboard.type('2638');
  await press('Enter');
  // The dialog that asks about notifications.
  await page.getByRole('alertdialog').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await press('Escape');

  for (const tab of ['Home', 'Elections', 'Identity', 'Profile']) {
    await page.getByRole('tab', {name: tab}).focus();
    await press('Enter');
    await expect.poll(() => page.getByRole('tab', {name: tab}).getAttribute('aria-selected')).toBe('true');
    // The tab's page comes a moment later.
    await page.getByRole('heading', {level: 1}).first().waitFor();
    expect(await accessibilityFaults(page)).toEqual([]);
  }

  // Screen readers read a row as one text, without its icon.
  expect(await page.getByRole('main').ariaSnapshot()).toMatch(
    /text: "Organisation: Mbuyu Alliance Membership no/,
  );
  await page.getByRole('button', {name: 'Sign out', exact: true}).focus();
  await press('Enter');
  await page.getByRole('alertdialog').waitFor();
  expect(await accessibilityFaults(page)).toEqual([]);
  await press('Escape');
  await page.getByRole('alertdialog').waitFor({state: 'detached'});
});

test('with forced colours, a member sees how many digits of her PIN she has typed', async () => {
  const page = await openApp(await newPhone({forcedColors: 'active'}));
  await page.getByLabel('Phone number').fill('0700 000 001');
  await page.getByRole('button', {name: 'Continue'}).click();
  const dots = page.getByRole('img', {name: /^PIN, /});
  await dots.waitFor();
  const seenAfter = async (digit: string, count: number) => {
    await page.keyboard.type(digit);
    await page.getByRole('img', {name: `PIN, ${count} of 6`}).waitFor();
    return dots.screenshot();
  };
  const one = await seenAfter('2', 1);
  expect(one.equals(await seenAfter('6', 2))).toBe(false);
});

test('a mouse that slips a few pixels and a finger that rests on a button or link still press it', async () => {
  const phone = await newPhone({hasTouch: false});
  const page = await openApp(phone);
  await page.getByRole('radio', {name: 'Kiswahili'}).click();
  const english = (await page.getByRole('radio', {name: 'English'}).boundingBox())!;
  const [left, middle] = [english.x + english.width / 2 - 6, english.y + english.height / 2];
  await page.mouse.move(left, middle);
  await page.mouse.down();
  await page.mouse.move(left + 12, middle, {steps: 4});
  await page.mouse.up();
  await page.getByLabel('Phone number').fill('0700 000 001');

  const devTools = await phone.newCDPSession(page);
  // From here on, the mouse counts as a finger.
  await devTools.send('Emulation.setEmitTouchEventsForMouse', {enabled: true, configuration: 'mobile'});
  const restOn = async (control: Locator) => {
    await control.scrollIntoViewIfNeeded();
    const {x, y, width, height} = (await control.boundingBox())!;
    const finger = (type: 'mousePressed' | 'mouseReleased') => {
      const at = {x: x + width / 2, y: y + height / 2, button: 'left', clickCount: 1} as const;
      // Don't wait for the answer: the browser gives none while the mouse counts as a finger.
      devTools.send('Input.dispatchMouseEvent', {type, ...at}).catch(() => {});
    };
    // The page must listen before the press begins: on a busy machine, the next command may reach it too late.
    const held = await page.evaluateHandle(() => ({
      menu: new Promise<void>(resolve => window.addEventListener('contextmenu', () => resolve())),
    }));
    finger('mousePressed');
    await held.evaluate(({menu}) => menu);
    finger('mouseReleased');
  };
  await restOn(page.getByRole('button', {name: 'Continue'}));
  await page.getByRole('heading', {name: 'Enter your PIN'}).waitFor();
  await restOn(page.getByRole('link', {name: 'Forgot PIN?'}));
  await page.getByRole('heading', {name: 'Forgot your PIN?'}).waitFor();
});

test('a slow press of 800 ms still opens a tab', async () => {
  const page = await openApp(await newPhone());
  await signIn(page);
  await page.getByRole('tab', {name: /^Profile/}).click({delay: 800});
  await page.getByRole('button', {name: /^My data/}).waitFor();
});

test('a logo and a candidate’s photo keep their colours in a browser that darkens pages', async () => {
  const phone = await newPhone({colorScheme: 'dark'});
  const page = await openApp(phone);
  const devTools = await phone.newCDPSession(page);
  const darken = (enabled: boolean) => devTools.send('Emulation.setAutoDarkModeOverride', {enabled});
  const expectSameColours = async (image: Locator, area = image) => {
    await expect.poll(() => image.evaluate(({naturalWidth}: HTMLImageElement) => naturalWidth)).not.toBe(0);
    // Wait until the picture has stopped moving.
    await area.hover({trial: true});
    const {x, y, width, height} = (await area.boundingBox())!;
    // Compare only a strip down the middle: at the picture's round corners, the darkened page shows.
    const clip = {x: x + width / 2 - 2, y: y + 1, width: 4, height: height - 2};
    const before = await page.screenshot({clip});
    await darken(true);
    expect(await page.screenshot({clip})).toEqual(before);
    await darken(false);
  };
  await signIn(page);
  const logo = page.locator('img[src*="logo"]').first();
  // Compare the white tile behind the logo too: a black logo can't be seen on a darkened one.
  await expectSameColours(logo, logo.locator('../..'));
  await page.getByRole('tab', {name: /^Elections/}).click();
  await page.getByRole('button', {name: /^Details of Party leaders/}).click();
  await page.getByRole('button', {name: /^Baraka Muriuki/}).click();
  await expectSameColours(page.locator('img[src*="portrait"]'));
});
