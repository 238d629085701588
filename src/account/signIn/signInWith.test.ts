import {beforeEach, expect, test} from 'vitest';
import {useAuthStore} from '../../core/session/session';
import {signInWith} from './signInWith';

const user = {id: 'amina'};
const session = () => useAuthStore.getState();
beforeEach(() => session().logout());

test.each([
  [{user, accessToken: 'a', refreshToken: 'r'}],
  [{data: {user, access_token: 'a', refresh_token: 'r'}}],
])('the response %j signs the member in', answer => {
  signInWith(answer, 'pin');
  expect(session()).toMatchObject({user, accessToken: 'a', refreshToken: 'r', isAuthenticated: true});
});

test.each([
  [{accessToken: 'a', refreshToken: 'r'}],
  [{user, accessToken: 'a'}],
  [{user, refreshToken: 'r', accessToken: ''}],
  [null],
])('the response %j signs nobody in', answer => {
  expect(() => signInWith(answer, 'pin')).toThrow('Invalid response');
  expect(session().isAuthenticated).toBe(false);
});
