import type {Page} from 'playwright';

/**
 * The texts that nobody could read on the page as it stands, enlarged to 200 %: cut, or with a letter or two a line.
 */
export async function unreadableEnlarged(page: Page) {
  const usual = page.viewportSize()!;
  await page.setViewportSize({width: Math.round(usual.width / 2), height: Math.round(usual.height / 2)});
  // Drawn anew, with texts that shrink to fit.
  await page.waitForTimeout(300);
  const texts = await page.evaluate(() =>
    [...document.querySelectorAll<HTMLElement>('main [dir="auto"]')]
      .filter(text => {
        const words = text.textContent?.trim() ?? '';
        const isWhole = !text.querySelector('[dir="auto"]') && !text.closest('[inert], [aria-hidden]');
        // Some words are only heard.
        if (!isWhole || words.length < 7 || text.clientWidth <= 1) return false;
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
