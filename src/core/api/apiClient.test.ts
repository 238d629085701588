import {describe, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {useAuthStore} from '../session/session';
import type {ApiError} from './ApiError';
import {apiClient} from './apiClient';
import {IdempotencyKey} from './IdempotencyKey';

const session = () => useAuthStore.getState();
const failure = (call: Promise<unknown>) =>
  call.then(
    () => {
      throw new Error('The call did not fail.');
    },
    (error: ApiError) => error,
  );

test('parallel calls with an expired token share one refresh, and all succeed', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.expireAccessTokens();
  const answers = await Promise.all([1, 2, 3, 4, 5].map(() => apiClient.getProfile()));
  expect(answers).toHaveLength(5);
  expect(answers[4]).toMatchObject({fullName: 'Amina Wekesa Barasa'});
  expect(server.requestsTo('/api/auth/refresh')).toHaveLength(1);
});

test('a call made while the tokens are being renewed waits for the new ones', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.expireAccessTokens();
  server.trouble('slow', {path: '/api/auth/refresh', seconds: 0.3});
  const first = apiClient.getProfile();
  await vi.waitFor(() => expect(server.requestsTo('/api/auth/refresh')).toHaveLength(1));
  await Promise.all([first, apiClient.getMyConsent()]);
  expect(server.requestsTo('/api/users/me/consent')).toHaveLength(1);
});

test('a call whose 401 comes late is retried with the token that another call has renewed', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.expireAccessTokens();
  server.trouble('slow', {path: '/api/users/me/consent', seconds: 0.3});
  await Promise.all([apiClient.getMyConsent(), apiClient.getProfile()]);
  expect(server.requestsTo('/api/auth/refresh')).toHaveLength(1);
});

describe('late responses of an ended session change nothing', () => {
  test('tokens renewed for one member are dropped if the next has signed in meanwhile', async () => {
    const server = practice();
    await server.signInAs('amina');
    server.expireAccessTokens();
    server.trouble('slow', {path: '/api/auth/refresh', seconds: 0.3});
    const late = failure(apiClient.getProfile());
    await vi.waitFor(() => expect(server.requestsTo('/api/auth/refresh')).toHaveLength(1));
    session().logout();
    await server.signInAs('brian');
    const {accessToken, refreshToken} = session();

    expect(await late).toMatchObject({status: 401, code: 'unauthorized'});
    expect(session()).toMatchObject({accessToken, refreshToken, isAuthenticated: true});
    expect(server.requestsTo('/api/users/me')).toHaveLength(1);
  });

  test('a profile requested by one member neither replaces the next member’s nor signs her out', async () => {
    const server = practice();
    await server.signInAs('amina');
    server.trouble('slow', {path: '/api/users/me', seconds: 0.3});
    const late = session().refreshProfile();
    session().logout();
    await server.signInAs('brian');
    await late;
    expect(session().user?.fullName).toBe('Brian Otieno Mutua');
  });

  test('a refresh refused to one member doesn’t sign out the next', async () => {
    const server = practice();
    await server.signInAs('amina');
    useAuthStore.getState().setTokens('stale', 'stale');
    server.trouble('slow', {path: '/api/auth/refresh', seconds: 0.3});
    const late = failure(apiClient.getProfile());
    await vi.waitFor(() => expect(server.requestsTo('/api/auth/refresh')).toHaveLength(1));
    await server.signInAs('brian');
    await late;
    expect(session().isAuthenticated).toBe(true);
  });

  test('a call of one member whose 401 comes late isn’t signed again with the next member’s key', async () => {
    const server = practice();
    await server.signInAs('amina');
    const answer = Promise.withResolvers<Response>();
    const signAndSend = vi.fn(() => answer.promise);
    const late = failure(apiClient.exchange(signAndSend, {path: '/signed'}));
    await server.signInAs('brian');
    answer.resolve(new Response(null, {status: 401}));
    expect(await late).toMatchObject({code: 'unauthorized'});
    expect(signAndSend).toHaveBeenCalledOnce();
  });

  test('a verification isn’t started if the member signs out before the request is sent', async () => {
    const server = practice();
    await server.signInAs('amina');
    const late = failure(apiClient.createVerificationSession());
    session().logout();
    expect(await late).toMatchObject({code: 'unauthorized'});
    expect(server.requestsTo('/api/verification/sessions')).toEqual([]);
  });
});

test.each([
  ['no answer to the refresh', 'cut', {status: 0, code: 'network'}, true],
  ['a refresh that the server cannot serve', '503', {status: 0, code: 'network'}, true],
  ['a refused refresh', '401', {status: 401, code: 'unauthorized'}, false],
  ['a refresh refused with status 200', '200', {status: 401, code: 'unauthorized'}, false],
] as const)('only a refusal signs the member out: %s', async (_, kind, error, staysSignedIn) => {
  const server = practice();
  await server.signInAs('amina');
  server.expireAccessTokens();
  server.trouble(kind, {path: '/api/auth/refresh', seconds: 0.1});
  expect(await failure(apiClient.getProfile())).toMatchObject(error);
  expect(session().isAuthenticated).toBe(staysSignedIn);
});

/** Answers every request to `path` from now on. Returns a function that counts these requests. */
function answerWith(path: string, answer: () => Response) {
  const {fetch} = globalThis;
  let requests = 0;
  globalThis.fetch = async (input, init) => {
    if (!String(input).endsWith(path)) return fetch(input, init);
    requests += 1;
    return answer();
  };
  return () => requests;
}
const inPlainText = (status: number, headers = {}) => new Response('Token expired', {status, headers});

test('expired tokens are renewed even if a gateway reports them in plain text', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {fetch} = globalThis;
  server.expireAccessTokens();
  globalThis.fetch = async (input, init) => {
    const answer = await fetch(input, init);
    return answer.status === 401 ? inPlainText(401) : answer;
  };
  expect(await apiClient.getProfile()).toMatchObject({fullName: 'Amina Wekesa Barasa'});
});

test('a path that refuses renewed tokens too causes one refresh in five minutes; other paths refresh as usual', async () => {
  const server = practice();
  await server.signInAs('amina');
  const countRequests = answerWith('/users/me/consent', () => inPlainText(401));
  const refreshes = () => server.requestsTo('/api/auth/refresh').length;
  for (let times = 0; times < 5; times++) {
    expect(await failure(apiClient.getMyConsent())).toMatchObject({status: 0, code: 'network'});
  }
  expect([countRequests(), refreshes()]).toEqual([6, 1]);
  server.expireAccessTokens();
  await apiClient.getProfile();
  expect(refreshes()).toBe(2);
  expect(session().isAuthenticated).toBe(true);
});

test.each([
  ['12', 12],
  ['Sat, 02 Jan 2027 12:00:00 GMT', 30],
])('a 429 is reported even if a gateway sends it in plain text (%s)', async (after, seconds) => {
  practice();
  answerWith('/public/geo/counties', () => inPlainText(429, {'Retry-After': after}));
  expect(await failure(apiClient.getGeoCounties())).toMatchObject({
    status: 429,
    message: `Too many requests. Please wait ${seconds} seconds and try again.`,
  });
});

test('`success: false` with status 200 refuses a change for good, but a read may be tried again', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('200', {times: 3});
  const message = 'This is not possible now.';
  expect(await failure(apiClient.withdrawConsent())).toMatchObject({status: 422, message});
  expect(await failure(apiClient.getMyConsent())).toMatchObject({status: 503, message});
  expect(await apiClient.sendOtp('+254712000111')).toMatchObject({success: false});
  answerWith('/users/me/consent/withdraw', () => Response.json({success: false, error: 'In bare words.'}));
  expect(await failure(apiClient.withdrawConsent())).toMatchObject({message: 'In bare words.'});
  const refusal = {message: 'The reason.', details: []};
  answerWith('/users/me/consent/withdraw', () => Response.json({error: refusal}, {status: 422}));
  expect(await failure(apiClient.withdrawConsent())).toMatchObject({message: 'The reason.'});
});

test('an empty response means success, unless it is declared as JSON', async () => {
  const server = practice();
  await server.signInAs('amina');
  const headers = new Headers();
  answerWith('/users/me/consent/withdraw', () => new Response(null, {status: 201, headers}));
  await apiClient.withdrawConsent();
  headers.set('Content-Type', 'application/json; charset=utf-8');
  expect(await failure(apiClient.withdrawConsent())).toMatchObject({status: 0, code: 'network'});
});

test.each<[string, () => Promise<unknown>]>([
  ['/verification/sessions/s1/process', () => apiClient.processVerification('s1')],
  [
    '/auth/pin/verify-code',
    () => apiClient.verifyPinResetCode('+254712000111', '123456', new IdempotencyKey()),
  ],
  ['/station/enrol', () => apiClient.stationEnrol({code: 'ABCDEFGH', challenge: '', chain: []})],
  ['/station/members/search', () => apiClient.stationSearch('Amina')],
  ['/station/vote/elections', () => apiClient.stationVoteElections('m1')],
  ['/station/vote/e1/cast', () => apiClient.stationVoteCast('e1', 'token', {})],
])('an empty response to %s counts as lost, because the app needs its data', async (path, ask) => {
  await practice().signInAs('amina');
  answerWith(path, () => new Response(null, {status: 200}));
  expect(await failure(ask())).toMatchObject({status: 0, code: 'network'});
});

test.each([
  ['an outage with the text “not found”', 503, true],
  ['a refusal with the text “not found”', 400, false],
])('%s (status %s) leaves the member signed in: %s', async (_, status, staysSignedIn) => {
  const server = practice();
  await server.signInAs('amina');
  answerWith('/users/me', () => Response.json({message: 'Upstream not found'}, {status}));
  await session().refreshProfile();
  expect(session().isAuthenticated).toBe(staysSignedIn);
});

test('a proxy’s page in place of the profile doesn’t sign the member out', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('proxy', {path: '/api/users/me'});
  await session().refreshProfile();
  expect(session().isAuthenticated).toBe(true);
  server.trouble('proxy', {path: '/api/users/me'});
  expect(await failure(apiClient.getProfile())).toMatchObject({status: 0, code: 'network'});
});

test('a token refresh whose response was lost is repeated by the next call', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.expireAccessTokens();
  server.trouble('lost', {path: '/api/auth/refresh'});
  expect(await failure(apiClient.getProfile())).toMatchObject({code: 'network'});
  expect(await apiClient.getProfile()).toMatchObject({fullName: 'Amina Wekesa Barasa'});
});

test('a response whose body stalls ends with a timeout', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('stalled', {path: '/api/users/me'});
  expect(await failure(apiClient.call('GET', '/users/me', undefined, {timeoutMs: 200}))).toMatchObject({
    code: 'timeout',
    message: 'Quillmere took too long to answer. Check your connection and try again.',
  });
});

test('a request gets more time while a photo is uploading, because it waits behind the photo', async () => {
  vi.useFakeTimers();
  vi.spyOn(globalThis, 'fetch').mockImplementation(
    (_, request) =>
      new Promise((resolve, reject) => {
        setTimeout(() => resolve(Response.json({verified: true})), 40_000);
        request!.signal!.addEventListener('abort', () => reject(request!.signal!.reason));
      }),
  );
  vi.spyOn(XMLHttpRequest.prototype, 'status', 'get').mockReturnValue(204);
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest) {
    setTimeout(() => this.dispatchEvent(new ProgressEvent('load')), 60_000);
  });
  const confirmPhone = () => apiClient.call('POST', '/auth/verify-otp', {code: '123456'});
  const form = new FormData();
  form.append('photo', new Blob(['photo']));

  const upload = apiClient.uploadFile('/photo', form);
  await vi.advanceTimersByTimeAsync(0);
  const beside = confirmPhone();
  await vi.advanceTimersByTimeAsync(60_000);
  expect(await beside).toEqual({verified: true});
  await upload;

  const alone = failure(confirmPhone());
  await vi.advanceTimersByTimeAsync(15_000);
  expect(await alone).toMatchObject({code: 'timeout'});
});
