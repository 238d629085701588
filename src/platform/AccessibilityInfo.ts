import {AccessibilityInfo as WebAccessibilityInfo} from 'react-native-web';

const READ_WITHIN_MS = 5000;
/** Where what had the focus is gone, the heading that takes it would be read over the words. */
const FOCUS_TAKEN_MS = 250;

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
    if (document.activeElement === document.body) setTimeout(say, FOCUS_TAKEN_MS);
    else say();
  }, 50);
  setTimeout(() => words.remove(), READ_WITHIN_MS);
}

export const AccessibilityInfo = {
  ...WebAccessibilityInfo,
  announceForAccessibility,
  announceForAccessibilityWithOptions: announceForAccessibility,
};
