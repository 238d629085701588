/** True when another website shows the app in a frame. It could then guide the member's taps without her knowing. */
export function isInForeignFrame(): boolean {
  try {
    for (let page: Window = window; page !== page.parent; page = page.parent) {
      if (page.parent.location.origin !== location.origin) return true;
    }
    return false;
  } catch {
    // Browsers throw when a page looks at one from another website.
    return true;
  }
}

/**
 * True when the browser lets the page store nothing at all. A full phone whose databases don't open is no such case:
 * there, the app works from memory.
 */
export function isStorageBlocked(): boolean {
  try {
    localStorage.getItem('');
    return false;
  } catch {
    return true;
  }
}
