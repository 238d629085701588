import {useWindowDimensions} from 'react-native';

const SHORT = 640;

/** On a phone that is this short a page is drawn smaller, so that what belongs together is in view together. */
export const useShortWindow = (short = SHORT) => useWindowDimensions().height < short;

const LOW = 400;

/** Above a small phone's keyboard, or on most held sideways: what always stays in view would leave the rest no room. */
export const useLowWindow = () => useShortWindow(LOW);

/** Side by side there is room for what would not fit one below the other, such as on a phone held sideways. */
export function useFlatWindow(short = SHORT) {
  const {width, height} = useWindowDimensions();
  return useShortWindow(short) && width > height;
}

/** No phone held sideways is higher, and no laptop's window lower. */
const SIDEWAYS = 490;

export const useHeldSideways = () => useFlatWindow(SIDEWAYS);
