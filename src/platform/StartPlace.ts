/** The page of another website shows this one within itself, and could guide a member's taps without her knowing. */
export function isInForeignFrame(): boolean {
  try {
    for (let page: Window = window; page !== page.parent; page = page.parent) {
      if (page.parent.location.origin !== location.origin) return true;
    }
    return false;
  } catch {
    // The browser lets nobody look at a page of another website.
    return true;
  }
}

/**
 * Whether the browser lets the page keep nothing at all. A phone too full to open its databases is no such browser: there
 * the app goes on from memory.
 */
export function refusesToKeep(): boolean {
  try {
    localStorage.getItem('');
    return false;
  } catch {
    return true;
  }
}
