import {AccessibilityInfo as WebAccessibilityInfo} from 'react-native-web';
import {TAKEN_WITHIN_MS} from './focus/pageFocus';

const READ_WITHIN_MS = 5000;

let region: HTMLElement | null = null;

function liveRegion() {
  if (region?.isConnected) return region;
  region = document.createElement('div');
  region.setAttribute('aria-live', 'polite');
  region.style.cssText = 'position:fixed;width:1px;height:1px;overflow:hidden;clip-path:inset(50%)';
  document.body.append(region);
  return region;
}

/** Has the screen reader say a text, also the same one twice. */
function announceForAccessibility(text: string) {
  const words = document.createElement('p');
  liveRegion().append(words);
  const say = () => {
    words.textContent = text;
  };
  // A reader hears of what changes in a region that it knows already.
  setTimeout(() => {
    // Where what had the focus is gone, the heading that takes it would be read over the words.
    if (document.activeElement === document.body) setTimeout(say, TAKEN_WITHIN_MS + 50);
    else say();
  }, 50);
  setTimeout(() => words.remove(), READ_WITHIN_MS);
}

/** What was said stays readable for a while, but not for whoever has the device next. */
export const forgetAnnouncements = () => region?.replaceChildren();

export const AccessibilityInfo = {
  ...WebAccessibilityInfo,
  announceForAccessibility,
  announceForAccessibilityWithOptions: announceForAccessibility,
};
