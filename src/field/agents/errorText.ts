import {type TextKey, tr} from '../../i18n';

/** What a failed request says for itself, or the page's own words. */
export const errorText = (error: unknown, otherwise: TextKey) =>
  (error instanceof Error && error.message) || tr(otherwise);
