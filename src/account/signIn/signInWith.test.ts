import {beforeEach, expect, test} from 'vitest';
import {useAuthStore} from '../../core/session/session';
import {signInWhenAnswered, signInWith} from './signInWith';

const user = {id: 'amina'};
const session = () => useAuthStore.getState();
beforeEach(() => session().logout());

test.each([
  [{user, accessToken: 'a', refreshToken: 'r'}],
  [{data: {user, access_token: 'a', refresh_token: 'r'}}],
])('%j signs in', answer => {
  signInWith(answer, 'pin');
  expect(session()).toMatchObject({user, accessToken: 'a', refreshToken: 'r', isAuthenticated: true});
});

test.each([
  [{accessToken: 'a', refreshToken: 'r'}],
  [{user, accessToken: 'a'}],
  [{user, refreshToken: 'r', accessToken: ''}],
  [null],
])('%j signs nobody in', answer => {
  expect(() => signInWith(answer, 'pin')).toThrow('Invalid response');
  expect(session().isAuthenticated).toBe(false);
});

test('an answer that comes after another member has signed in is dropped', async () => {
  let answer = (_: unknown) => {};
  const late = signInWhenAnswered(new Promise(resolve => (answer = resolve)), 'pin');
  session().login({id: 'brian'}, 'a', 'r');
  answer({user, accessToken: 'late', refreshToken: 'late'});
  await late;
  expect(session().user?.id).toBe('brian');
});
