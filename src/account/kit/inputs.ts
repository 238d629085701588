import {EXAMPLE_PHONE} from '../../core/phoneNumber';
import {EXAMPLE_EMAIL} from '../rules/emailAddress';

/** Props of a `TextField` for an e-mail address: the right keyboard, and suggestions by the phone. */
export const EMAIL_INPUT = {
  placeholder: EXAMPLE_EMAIL,
  keyboardType: 'email-address',
  autoCapitalize: 'none',
  autoCorrect: false,
  autoComplete: 'email',
} as const;

export const PHONE_INPUT = {
  placeholder: EXAMPLE_PHONE,
  mono: true,
  keyboardType: 'phone-pad',
  autoComplete: 'tel',
} as const;
