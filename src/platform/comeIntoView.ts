import type {View} from 'react-native';

/** As a ref: scrolls to what has just appeared, where it lies outside of what the member sees. */
export function comeIntoView(appeared: View | null) {
  (appeared as unknown as Element | null)?.scrollIntoView({block: 'nearest'});
}
