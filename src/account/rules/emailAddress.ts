import '../texts/signIn';
import type {TextKey} from '../../i18n';

export const EXAMPLE_EMAIL = 'amina@example.org';

export const isEmail = (text: string) => /^[^\s@]+@[^\s@]+\.[^\s@]{2,}$/.test(text);

/** For addresses of existing accounts: only what can't be right, since the rule above is younger than some of them. */
export function emailProblem(email: string): TextKey | null {
  if (!email.trim()) return 'auth.email.required';
  return email.includes('@') ? null : 'auth.email.invalid';
}
