import type {View} from 'react-native';
import {focusHeading} from './focus/pageFocus';

/** As a ref: scrolls to what has just appeared, where it lies outside of what the member sees. */
export function comeIntoView(appeared: View | null) {
  (appeared as unknown as Element | null)?.scrollIntoView({block: 'nearest'});
}

/** Leads the member to a section further down or up the page, wherever it stands by now. */
export function leadTo(section: View | null) {
  const element = section as unknown as HTMLElement | null;
  element?.scrollIntoView({block: 'start', behavior: 'smooth'});
  if (element) focusHeading(element);
}
