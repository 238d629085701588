import '../texts/signIn';
import type {TextKey} from '../../i18n';

export const EXAMPLE_EMAIL = 'amina@example.org';

export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(text);

/** Returns what is surely wrong with the address of an existing account, which may be older than the rule above. */
export function emailProblem(email: string): TextKey | null {
  if (!email.trim()) return 'auth.email.required';
  return email.includes('@') ? null : 'auth.email.invalid';
}
