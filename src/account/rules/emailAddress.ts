import '../texts/signIn';
import type {TextKey} from '../../i18n';

export const EXAMPLE_EMAIL = 'amina@example.org';

export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(text);

/** Returns why this can't be an account's address, or null. Old accounts may have an address that `isEmail` refuses. */
export function emailProblem(email: string): TextKey | null {
  if (!email.trim()) return 'auth.email.required';
  return email.includes('@') ? null : 'auth.email.invalid';
}
