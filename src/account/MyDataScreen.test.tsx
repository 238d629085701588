import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {afterEach, expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {field, openApp, press, pressUntil, says} from '../app/testing';
import {useAuthStore} from '../core/session/session';
import {readDataRequest, statusLine} from './myData/dataRequests';

afterEach(cleanup);

async function openMyData(prepare = (_: ReturnType<typeof practice>) => {}) {
  const server = practice();
  await server.signInAs('amina');
  prepare(server);
  openApp();
  await press('tab', 'Profile');
  await press('button', /^My data/);
  return server;
}

test('consent that couldn’t be loaded isn’t shown as "Nothing agreed", but withdrawn consent is', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  // The app asks for the consent when it starts. Wait for that request: the trouble below is meant for the page's own.
  await expect.poll(() => server.requestsTo('/api/users/me/consent')).toHaveLength(1);
  server.trouble('503', {path: '/api/users/me/consent'});
  await press('button', /^My data/);
  await says('This could not be read');
  expect(screen.queryByText('Nothing agreed')).toBeNull();
  await press('button', /^This could not be read/);
  await press('button', /^Withdraw consent, Agreed 11 Feb 2026/);
  await press('button', 'Withdraw');
  await says('Your consent is withdrawn.');
  await press('button', 'OK');
  await says('Nothing agreed');
  expect(server.world.consents.byMember[amina.profile.id]).toBeUndefined();
});

test('a purpose that the member did not agree to is marked "Not agreed"', async () => {
  const {world, signInAs} = practice();
  const {profile} = await signInAs('amina');
  const consent = world.consents.byMember[profile.id]!;
  consent.purposes = consent.purposes.filter(key => key !== 'organisation_messages');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^My data/);
  await says(/^Not agreed · News and alerts/);
});

test('the details of a request stay in the form when the member taps the tab; once sent, the request is in the list', async () => {
  const server = await openMyData();
  fireEvent.change(await field('Details (optional)'), {target: {value: ' My ward is Kangemi. '}});
  await pressUntil('tab', 'Profile', () => expect(screen.queryByLabelText('Details (optional)')).toBeNull());
  await press('button', /^My data/);
  await press('button', /^Correct my data/);
  await press('button', 'Send');
  await says('Sent. The answer comes here.');
  expect(server.world.dataRequests).toMatchObject([{type: 'CORRECTION', details: 'My ward is Kangemi.'}]);
  await press('button', 'OK');
  await says(/^Received · by /);
  expect(screen.getByLabelText('Details (optional)')).toHaveProperty('value', '');
});

test('what the member writes while an earlier request is being sent stays in the form', async () => {
  const server = await openMyData();
  fireEvent.change(await field('Details (optional)'), {target: {value: 'My ward is Kangemi.'}});
  const released = Promise.withResolvers<void>();
  interceptRequests((request, pass) =>
    createsDataRequest(request) ? released.promise.then(pass) : undefined,
  );
  await press('button', /^Correct my data/);
  await press('button', 'Send');
  await pressUntil('tab', 'Profile', () => expect(screen.queryByLabelText('Details (optional)')).toBeNull());
  await press('button', /^My data/);
  fireEvent.change(await field('Details (optional)'), {target: {value: 'My name has two t.'}});
  released.resolve();
  await expect.poll(() => server.world.dataRequests).toHaveLength(1);
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(await field('Details (optional)')).toHaveProperty('value', 'My name has two t.');
});

test('a request whose response is lost is shown as sent if the organisation has it', async () => {
  const server = await openMyData();
  // Once the list shows an earlier request, the page knows how long it was before.
  await press('button', /^Everything they hold/);
  await press('button', 'Send');
  await press('button', 'OK');
  await says('Everything you hold about me');
  server.trouble('lost', {path: '/api/privacy/me/requests'});
  await press('button', /^Correct my data/);
  await press('button', 'Send');
  await says('Sent. The answer comes here.');
  expect(server.world.dataRequests).toHaveLength(2);
  await press('button', 'OK');
});

const clock = {dueAt: '2026-03-05T08:00:00Z'};
test.each([
  [{status: 'IN_PROGRESS', clock}, 'Being handled · by 5 Mar 2026'],
  [{status: 'IN_PROGRESS', clock, letter: 'Done.'}, 'Being handled'],
  [{status: 'ESCALATED'}, 'ESCALATED'],
])('the request %j is shown as "%s"', (answer, line) =>
  expect(statusLine(readDataRequest(answer))).toBe(line),
);

test('a withdrawal whose response is lost is shown as done if the organisation has recorded it', async () => {
  const server = practice();
  await server.signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  server.trouble('503', {path: '/api/privacy/me/requests'});
  await press('button', /^My data/);
  await press('button', /^These could not be read/);
  await expect.poll(() => screen.queryByText('These could not be read')).toBeNull();
  server.trouble('lost', {path: '/api/users/me/consent/withdraw'});
  await press('button', /^Withdraw consent/);
  await press('button', 'Withdraw');
  await says('Your consent is withdrawn.');
  await press('button', 'OK');
  await says('Nothing agreed');
  expect(screen.queryByText(/^No answer came/)).toBeNull();
});

/** Answers requests in place of the server, unless `answer` returns undefined. */
function interceptRequests(
  answer: (request: Request, pass: () => Promise<Response>) => Promise<Response> | undefined,
) {
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) => {
    const request = new Request(input, init);
    const pass = () => fetch(request.clone());
    return answer(request, pass) ?? pass();
  };
}
const listsDataRequests = ({method, url}: Request) =>
  method === 'GET' && url.endsWith('/privacy/me/requests');
const createsDataRequest = ({method, url}: Request) =>
  method === 'POST' && url.endsWith('/privacy/me/requests');

test('a copy of the member’s data that comes after she has signed out isn’t saved for the next member', async () => {
  const save = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
  onTestFinished(() => save.mockRestore());
  const server = await openMyData();
  server.trouble('slow', {path: '/api/users/me/export', seconds: 1});
  await press('button', /^Download my data/);
  useAuthStore.getState().logout();
  await server.signInAs('grace');
  await new Promise(resolve => setTimeout(resolve, 1500));
  expect(save).not.toHaveBeenCalled();
});

test('a request that never arrived isn’t shown as sent, even if an earlier one has just appeared in the list', async () => {
  const server = await openMyData();
  await expect.poll(() => server.requestsTo('/api/privacy/me/requests')[0]?.status).toBe(200);
  let isLost = true;
  const failToFetch = vi.fn(() => Promise.reject(new TypeError('Failed to fetch')));
  interceptRequests(request => (listsDataRequests(request) && isLost ? failToFetch() : undefined));
  await press('button', /^Correct my data/);
  await press('button', 'Send');
  await press('button', 'OK');
  await expect.poll(() => failToFetch.mock.calls.length).toBe(1);
  isLost = false;
  interceptRequests(request => (createsDataRequest(request) ? failToFetch() : undefined));
  await press('button', /^Stop using my data/);
  await press('button', 'Send');
  await says(/^No answer came/);
  expect(server.world.dataRequests).toHaveLength(1);
});

test('the error of a failed download stays when the list of requests loads later', async () => {
  const server = practice();
  await server.signInAs('amina');
  let releaseList = () => {};
  const listReleased = new Promise<void>(resolve => {
    releaseList = resolve;
  });
  interceptRequests((request, pass) => {
    if (listsDataRequests(request)) return listReleased.then(pass);
    return request.url.endsWith('/users/me/export')
      ? Promise.reject(new TypeError('Failed to fetch'))
      : undefined;
  });
  openApp();
  await press('tab', 'Profile');
  await press('button', /^My data/);
  await press('button', /^Download my data/);
  const failure = await says(/^Could not reach/);
  releaseList();
  await expect.poll(() => server.requestsTo('/api/privacy/me/requests')[0]?.status).toBe(200);
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(failure.isConnected).toBe(true);
});

test('if a withdrawal of consent succeeds after the member has left the page, she doesn’t see the old consent offline', async () => {
  const server = await openMyData();
  const path = '/api/users/me/consent';
  server.trouble('slow', {path: `${path}/withdraw`, seconds: 0.5});
  await press('button', /^Withdraw consent/);
  await press('button', 'Withdraw');
  await press('button', 'Back');
  await expect.poll(() => server.requestsTo(`${path}/withdraw`)[0]?.status).toBe(200);
  server.trouble('cut', {path, times: Infinity});
  await press('button', /^My data/);
  await says('This could not be read');
});

test('the error of a withdrawal disappears once the page shows that consent is withdrawn, even if the organisation refuses to list requests', async () => {
  const server = await openMyData(({trouble}) => trouble('403', {path: '/api/privacy', times: Infinity}));
  await expect.poll(() => server.requestsTo('/api/privacy/me/requests')[0]?.status).toBe(403);
  await server.allAnswered();
  // Give the page time to read the refusal: nothing on it shows when it has.
  await new Promise(resolve => setTimeout(resolve, 500));
  const path = '/api/users/me/consent';
  server.trouble('lost', {path: `${path}/withdraw`});
  server.trouble('cut', {path});
  await press('button', /^Withdraw consent/);
  await press('button', 'Withdraw');
  await says('Nothing agreed');
  await expect.poll(() => screen.queryByText(/^No answer came/)).toBeNull();
  expect(screen.queryByText('Your requests')).toBeNull();
});

test('the error of a request disappears once the request is in the list, even if the organisation refuses to show the consent', async () => {
  const server = await openMyData(({trouble}) =>
    trouble('403', {path: '/api/users/me/consent', times: Infinity}),
  );
  await says('Ask your organisation');
  await waitFor(() => expect(screen.queryByText('What you agreed to')).toBeNull());
  const path = '/api/privacy/me/requests';
  await server.allAnswered();
  server.trouble('lost', {path});
  server.trouble('cut', {path});
  await press('button', /^Correct my data/);
  await press('button', 'Send');
  await says(/^Received/);
  await expect.poll(() => screen.queryByText(/^No answer came/)).toBeNull();
});
