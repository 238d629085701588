import {type Browser, type BrowserContext, type BrowserContextOptions, chromium, type Page} from 'playwright';
import {afterAll, inject} from 'vitest';
import {testBrowser} from '../browser';

let browser: Browser | undefined;
afterAll(() => browser?.close());

/** A phone of its own with nothing on it, the width of a small one unless told otherwise. */
export async function newPhone(options: BrowserContextOptions = {}, args: string[] = []) {
  browser ??= await chromium.launch({executablePath: testBrowser(), args});
  const phone = await browser.newContext({
    baseURL: inject('address'),
    viewport: {width: 360, height: 740},
    hasTouch: true,
    ...options,
  });
  phone.setDefaultTimeout(15_000);
  return phone;
}

export async function openApp(phone: BrowserContext): Promise<Page> {
  const page = await phone.newPage();
  await page.goto('/');
  return page;
}
