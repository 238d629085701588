import {AccessibilityInfo as WebAccessibilityInfo} from 'react-native-web';
import {REFOCUS_DELAY_MS} from './focus/pageFocus';

const REMOVED_AFTER_MS = 5000;

let region: HTMLElement | null = null;

function liveRegion() {
  if (region?.isConnected) return region;
  region = document.createElement('div');
  region.setAttribute('aria-live', 'polite');
  region.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
  document.body.append(region);
  return region;
}

/** Has the screen reader say a text, even the same one twice in a row. */
function announceForAccessibility(text: string) {
  const paragraph = document.createElement('p');
  liveRegion().append(paragraph);
  const say = () => {
    paragraph.textContent = text;
  };
  // Screen readers announce only changes in a live region that they already know, hence the delay.
  setTimeout(() => {
    // When the focused element has gone, a heading soon takes the focus. Reading that heading would cut off this text.
    if (document.activeElement === document.body) setTimeout(say, REFOCUS_DELAY_MS + 50);
    else say();
  }, 50);
  setTimeout(() => paragraph.remove(), REMOVED_AFTER_MS);
}

/** Removes all announcements. They'd stay readable for some seconds, even for whoever uses the device next. */
export const forgetAnnouncements = () => region?.replaceChildren();

export const AccessibilityInfo = {...WebAccessibilityInfo, announceForAccessibility};
