import {useWindowDimensions} from 'react-native';

const SHORT = 640;

/** True on short phones, where pages are drawn smaller so that what belongs together fits on the screen. */
export const useShortWindow = (short = SHORT) => useWindowDimensions().height < short;

const VERY_SHORT = 400;

/**
 * True above the keyboard of a small phone and on most phones in landscape. A fixed header and footer would leave the
 * content no room there.
 */
export const useVeryShortWindow = () => useShortWindow(VERY_SHORT);

/**
 * True in a window that is short and wide, such as on a phone in landscape. Parts that don't fit below each other go
 * side by side.
 */
export function useShortWideWindow(short = SHORT) {
  const {width, height} = useWindowDimensions();
  return useShortWindow(short) && width > height;
}

/** Phones in landscape are lower than this, windows of laptops higher. */
const LANDSCAPE_PHONE = 490;

export const useIsLandscapePhone = () => useShortWideWindow(LANDSCAPE_PHONE);
