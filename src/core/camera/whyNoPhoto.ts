import type {TextKey} from '../../i18n';
import './texts';

/** What to say of a picture that failed: on a full phone another try would be in vain. */
export const whyNoPhoto = (failure: unknown, otherwise: TextKey): TextKey =>
  failure instanceof Error && failure.name === 'QuotaExceededError' ? 'phone.mayBeFull' : otherwise;
