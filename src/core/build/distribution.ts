import {buildConstant} from './buildConstants';

/** How the app came to this phone: through the app store, or directly. */
type Distribution = 'play' | 'direct';

let known: Distribution | null = null;

export function appDistribution(): Distribution {
  if (!known) {
    const value = buildConstant('distribution');
    known = typeof value === 'string' && value.trim().toLowerCase() === 'play' ? 'play' : 'direct';
  }
  return known;
}

// The app store forbids gifts to organisations, and updates from anywhere else.
export const givingInApp = () => appDistribution() !== 'play';
export const appUpdatesItself = () => appDistribution() !== 'play';

/** The app's own page in the store app. */
export const PLAY_LISTING_URL: string = import.meta.env.VITE_STORE_LISTING_URL ?? '';
