import axe from 'axe-core';
import type {Page} from 'playwright';

/** Returns the accessibility faults that axe finds on the page. */
export async function accessibilityFaults(page: Page) {
  await page.evaluate(axe.source);
  const {violations} = await page.evaluate(() =>
    (window as unknown as {axe: typeof import('axe-core')}).axe.run({
      rules: {
        // A row's label is one sentence, which differs from its visible text with lines and icons.
        'label-content-name-mismatch': {enabled: false},
        // Browsers make a scrolling text without controls focusable themselves.
        'scrollable-region-focusable': {enabled: false},
      },
    }),
  );
  return violations.map(({id, nodes}) => `${id}: ${nodes.map(({html}) => html.slice(0, 160)).join(' | ')}`);
}
