import {type Browser, type BrowserContext, type BrowserContextOptions, chromium, type Page} from 'playwright';
import {type PreviewServer, preview} from 'vite';
import {afterAll, expect, onTestFailed, onTestFinished} from 'vitest';
import {testBrowser} from '../browser.mjs';

let browser: Browser | undefined;
let server: Promise<PreviewServer> | undefined;
afterAll(async () => {
  await browser?.close();
  await (await server)?.close();
});

/** Returns the address of the built app. Each test file has a practice server of its own. */
export async function appAddress() {
  server ??= preview({preview: {port: 0, strictPort: false}, logLevel: 'warn'});
  return (await server).resolvedUrls!.local[0]!;
}

/**
 * Opens a new phone with nothing saved on it. By default, its screen is small. All phones of a test file share one
 * browser, so only the first can set the browser's flags (`args`).
 */
export async function newPhone(options: BrowserContextOptions = {}, args: string[] = []) {
  browser ??= await chromium.launch({executablePath: testBrowser(), args});
  const phone = await browser.newContext({
    baseURL: options.baseURL ?? (await appAddress()),
    viewport: {width: 360, height: 740},
    hasTouch: true,
    // Otherwise, a press on a busy computer may begin on a row of a sheet that slides up, and end beside it.
    reducedMotion: 'reduce',
    ...options,
  });
  phone.setDefaultTimeout(60_000);
  phone.on('page', ignoreAnnouncements);
  // The content security policy must allow everything that the app does.
  const refused: string[] = [];
  phone.on('console', message => {
    if (message.text().includes('Content Security Policy')) refused.push(message.text());
  });
  onTestFinished(() => expect(refused).toEqual([]));
  // Add what the pages showed, since the error names only the element that was missing.
  onTestFailed(async ({task}) => {
    const [error] = task.result?.errors ?? [];
    for (const page of phone.pages()) {
      if (error) error.message += `\nA page showed:\n${await page.locator('body').ariaSnapshot()}`;
    }
  });
  return phone;
}

/** Makes `getByText` ignore announcements: for some seconds, they repeat a text of the page for screen readers. */
function ignoreAnnouncements(page: Page) {
  const find = page.getByText.bind(page);
  const notAnnounced = page.locator(':not(body > [aria-live] > p)');
  page.getByText = (...text) => find(...text).and(notAnnounced);
}

/** Goes back one page and waits until the old one has gone: before that, another press would do nothing. */
export async function goBack(page: Page) {
  const button = await page.getByRole('button', {name: 'Back'}).last().elementHandle();
  await button!.click();
  await button!.waitForElementState('hidden');
}

export async function openApp(phone: BrowserContext): Promise<Page> {
  const page = await phone.newPage();
  await page.goto('/');
  return page;
}

/** Enters a sample member's phone number and PIN. */
export async function enterPhoneAndPin(page: Page, phoneNumber: string) {
  await page.getByLabel('Phone number').fill(phoneNumber);
  await page.getByRole('button', {name: 'Continue'}).click();
  await page.getByRole('button', {name: '2', exact: true}).waitFor();
  await page.keyboard.type('2638');
  await page.keyboard.press('Enter');
}

/** Signs a sample member in, Amina by default, and answers "Not now" to the question about notifications. */
export async function signIn(page: Page, phoneNumber = '0700 000 001') {
  await enterPhoneAndPin(page, phoneNumber);
  await page
    .getByRole('alertdialog')
    .getByRole('button', {name: /^(Not now|Si sasa)$/})
    .click();
}
