import type {Page} from 'playwright';

/** Returns the texts that nobody could read on the page at 200 %: cut off, or with only a letter or two per line. */
export async function unreadableWhenEnlarged(page: Page) {
  const usual = page.viewportSize()!;
  await page.setViewportSize({width: Math.round(usual.width / 2), height: Math.round(usual.height / 2)});
  // Wait for the re-render, in which some texts shrink to fit.
  await page.waitForTimeout(300);
  const texts = await page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('main [dir="auto"]')]
      .filter(text => {
        const words = text.textContent?.trim() ?? '';
        const isLeaf = !text.querySelector('[dir="auto"]');
        const isVisibleLeaf = isLeaf && text.checkVisibility() && !text.closest('[inert], [aria-hidden]');
        // A text for screen readers only is at most a pixel wide.
        if (!isVisibleLeaf || words.length < 7 || text.clientWidth <= 1) return false;
        const range = document.createRange();
        range.selectNodeContents(text);
        const lines = new Set([...range.getClientRects()].map(({top}) => Math.round(top))).size;
        const isCut = text.scrollWidth > text.clientWidth + 1 || text.scrollHeight > text.clientHeight + 4;
        return words.length / lines < 3 || isCut;
      })
      .map(({textContent}) => textContent),
  );
  await page.setViewportSize(usual);
  return texts;
}
