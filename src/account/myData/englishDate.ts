import {validDate} from '../../i18n/dates';

/** 5 Mar 2026, in English whatever the member's language, as all of the page. */
export const englishDate = (value: unknown) =>
  validDate(value)?.toLocaleDateString('en-GB', {dateStyle: 'medium'}) ?? '';
