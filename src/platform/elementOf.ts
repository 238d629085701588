import type {View} from 'react-native';

/** Returns the browser's element of a mounted view. */
export const elementOf = (view: View | null) => view as unknown as HTMLElement;
