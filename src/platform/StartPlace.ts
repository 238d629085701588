import {AsyncStorage} from './AsyncStorage';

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

/** Whether the browser refuses to keep anything for this page. One that gives no answer doesn't refuse. */
export const refusesToKeep = (): Promise<boolean> =>
  AsyncStorage.getItem('').then(
    () => false,
    () => true,
  );
