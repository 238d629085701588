import {isRecord} from '../../core/readers';
import {useAuthStore} from '../../core/session/session';
import {readProfile} from '../../core/session/UserProfile';
import {AsyncStorage} from '../../platform/AsyncStorage';

export type SignInMethod = 'pin' | 'email';

/** Opens another page from the sign-in page, which keeps what was typed. */
export type LeaveSignIn = (
  ...to: ['Register'] | ['ForgotPin', {phone?: string}] | ['ForgotPassword', {email?: string}]
) => void;

const LAST_METHOD = 'qm.auth.lastSignInMethod';

/** Returns how a member last signed in on this phone, or null. */
export async function readLastSignIn(): Promise<SignInMethod | null> {
  const method = await AsyncStorage.getItem(LAST_METHOD).catch(() => null);
  return method === 'pin' || method === 'email' ? method : null;
}

export const rememberSignIn = (method: SignInMethod) =>
  AsyncStorage.setItem(LAST_METHOD, method).catch(() => {});

/** Signs in the member of a sign-in response. Throws if anything is missing in it. */
export function signInWith(answer: unknown, method: SignInMethod) {
  const outer = isRecord(answer) ? answer : {};
  const record = isRecord(outer.data) ? outer.data : outer;
  const user = readProfile(record.user);
  const accessToken = record.accessToken ?? record.access_token;
  const refreshToken = record.refreshToken ?? record.refresh_token;
  if (!user || !isToken(accessToken) || !isToken(refreshToken)) throw new Error('Invalid response');
  void rememberSignIn(method);
  useAuthStore.getState().login(user, accessToken, refreshToken);
}

const isToken = (value: unknown): value is string => typeof value === 'string' && value !== '';
