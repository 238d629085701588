import type {View} from 'react-native';

/** The browser's element of a view that has been drawn. */
export const elementOf = (view: View | null) => view as unknown as HTMLElement;
