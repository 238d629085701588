import {expect, test} from 'vitest';
import {practice} from './testing';

const post = (path: string, body: object, headers?: Record<string, string>) =>
  fetch(path, {method: 'POST', headers, body: JSON.stringify(body)});

test('a refresh token is good for one refresh', async () => {
  practice();
  const signedIn = await (await post('/api/auth/login-pin', {phone: '+254700000001', pin: '2638'})).json();
  const {refreshToken} = signedIn.data;
  expect((await post('/api/auth/refresh', {refreshToken})).status).toBe(200);
  expect((await post('/api/auth/refresh', {refreshToken})).status).toBe(401);
});
