import {toE164} from '../../core/phoneNumber';
import {isEmail} from './emailAddress';
import {pinComplete, weakPinReason} from './pinRules';

/** What a new member has typed so far about how she will sign in. */
export interface AccountDraft {
  phone: string;
  /** True if the phone number is confirmed or needn't be. */
  phoneConfirmed: boolean;
  /** The server's proof that the number is confirmed, sent with the registration. */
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

export const accountPages = (signsInByEmail: boolean): readonly AccountPage[] =>
  signsInByEmail ? EMAIL_PAGES : PIN_PAGES;

/** The rule for new passwords. Existing ones may be older than this rule. */
export const passwordMeetsRule = (password: string) =>
  password.length >= 8 && /[a-z]/.test(password) && /[A-Z]/.test(password) && /\d/.test(password);

const pageRules: Record<AccountPage, (account: AccountDraft, signsInByEmail: boolean) => boolean> = {
  phone: ({phone, phoneConfirmed, phoneToken}, signsInByEmail) =>
    toE164(phone) !== null && phoneConfirmed && (signsInByEmail || phoneToken !== ''),
  pin: ({pin, dateOfBirth, phone}) => !weakPinReason(pin, {dateOfBirth, phone: toE164(phone)}),
  pinAgain: ({pin, pinAgain}) => pinComplete(pinAgain) && pinAgain === pin,
  email: ({email}) => !email.trim() || isEmail(email.trim()),
  emailPassword: ({email, password, confirmPassword}) =>
    isEmail(email.trim()) && passwordMeetsRule(password) && password === confirmPassword,
};

/** Whether the member may go on from a page of the account setup. */
export const accountPageReady = (page: AccountPage, account: AccountDraft, signsInByEmail: boolean) =>
  pageRules[page]?.(account, signsInByEmail) ?? false;

/** Returns the part of the registration request that is about signing in. Empty fields are left out. */
export function accountPayload(
  {phone, email, password, pin, phoneToken}: AccountDraft,
  signsInByEmail: boolean,
) {
  return {
    phone: toE164(phone) ?? phone,
    ...(email.trim() && {email: email.trim()}),
    ...(signsInByEmail ? {password} : {pin}),
    ...(phoneToken && {phoneVerificationToken: phoneToken}),
  };
}
