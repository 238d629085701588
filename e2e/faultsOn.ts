import axe from 'axe-core';
import type {Page} from 'playwright';

/** What screen readers and weak eyes would stumble over on the page as it stands. */
export async function faultsOn(page: Page) {
  await page.evaluate(axe.source);
  const {violations} = await page.evaluate(() =>
    (window as unknown as {axe: typeof import('axe-core')}).axe.run({
      // Rows are spoken as one sentence, which has commas and words where the eye has lines and icons.
      rules: {
        'label-content-name-mismatch': {enabled: false},
        // Browsers let the keyboard into a scrolling text that holds no control.
        'scrollable-region-focusable': {enabled: false},
      },
    }),
  );
  return violations.map(({id, nodes}) => `${id}: ${nodes.map(({html}) => html.slice(0, 160)).join(' | ')}`);
}
