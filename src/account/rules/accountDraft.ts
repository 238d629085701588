import {toE164} from '../../core/phoneNumber';
import {isEmail} from './emailAddress';
import {pinComplete, weakPinReason} from './pinRules';

/** How a new member will sign in, as typed so far. */
export interface AccountDraft {
  phone: string;
  /** The phone passed the code check, or needs none. */
  phoneConfirmed: boolean;
  /** What the code check gave, which goes out with the registration. */
  phoneToken: string;
  pin: string;
  pinAgain: string;
  email: string;
  password: string;
  confirmPassword: string;
  /** Read from the ID card. */
  dateOfBirth: string | null;
}

const PIN_PAGES = ['phone', 'pin', 'pinAgain', 'email'] as const;
const EMAIL_PAGES = ['phone', 'emailPassword'] as const;
export type AccountPage = (typeof PIN_PAGES | typeof EMAIL_PAGES)[number];

export const accountPages = (useEmail: boolean): readonly AccountPage[] =>
  useEmail ? EMAIL_PAGES : PIN_PAGES;

/** For a new password; an existing one may be older than this rule. */
export const passwordMeetsRule = (password: string) =>
  password.length >= 8 && /[a-z]/.test(password) && /[A-Z]/.test(password) && /\d/.test(password);

const pageRules: Record<AccountPage, (account: AccountDraft, useEmail: boolean) => boolean> = {
  phone: ({phone, phoneConfirmed, phoneToken}, useEmail) =>
    toE164(phone) !== null && phoneConfirmed && (useEmail || phoneToken !== ''),
  pin: ({pin, dateOfBirth, phone}) => !weakPinReason(pin, {dateOfBirth, phone: toE164(phone)}),
  pinAgain: ({pin, pinAgain}) => pinComplete(pinAgain) && pinAgain === pin,
  email: ({email}) => !email.trim() || isEmail(email.trim()),
  emailPassword: ({email, password, confirmPassword}) =>
    isEmail(email.trim()) && passwordMeetsRule(password) && password === confirmPassword,
};

/** Whether the member may go on from a page of the account setup. */
export const accountPageReady = (page: AccountPage, account: AccountDraft, useEmail: boolean) =>
  pageRules[page]?.(account, useEmail) ?? false;

/** The account's fields of the registration. What has no value isn't sent at all. */
export function accountPayload({phone, email, password, pin, phoneToken}: AccountDraft, useEmail: boolean) {
  return {
    phone: toE164(phone) ?? phone,
    ...(email.trim() && {email: email.trim()}),
    ...(useEmail ? {password} : {pin}),
    ...(phoneToken && {phoneVerificationToken: phoneToken}),
  };
}
