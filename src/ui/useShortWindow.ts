import {useWindowDimensions} from 'react-native';

const SHORT = 640;

/** On a phone that is this short a page is drawn smaller, so that what belongs together is in view together. */
export const useShortWindow = (short = SHORT) => useWindowDimensions().height < short;
