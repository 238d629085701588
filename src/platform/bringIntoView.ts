import type {View} from 'react-native';

/**
 * Scrolls the page until this can be seen, and no further. As the `ref` of something that appears by itself, it keeps
 * members with a short phone from waiting for what is already there.
 */
export function bringIntoView(view: View | null) {
  const node = view as unknown as HTMLElement | null;
  node?.scrollIntoView({block: 'nearest', behavior: 'smooth'});
}
