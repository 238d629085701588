import {act, cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {sampleCardUrl} from '../../../server/files';
import {practice} from '../../../server/testing';
import {STEPS} from '../../../server/verification/sessions';
import {field, openScreen, press, pressUntil, says} from '../../app/testing';
import {apiClient} from '../../core/api/apiClient';
import {useAuthStore} from '../../core/session/session';
import {useShellStore} from '../../core/shell/shellStore';
import {cachedAnswer, forgetAllAnswers} from '../../core/storage/cachedAnswers';
import {writeCacheFile} from '../../platform/Files';
import {untilDrawn} from '../../ui/testing';
import {useKYCStore} from '../kycStore';
import {keepPhoto} from '../photos/identityPhotos';
import {sendUpload} from '../uploads/identityUploads';
import {fetchSession} from '../verification/verificationService';

const DAY = 86_400_000;

afterEach(() => {
  // Restore the real time before the reset. The reset makes the open page send a request, and the response would set
  // the app's clock by the mocked time.
  vi.useRealTimers();
  useKYCStore.getState().reset();
});

/** Signs in as Brian, who registered with his card, so that the selfie is his next step. */
async function signInWithCard({mrzVerified = true} = {}) {
  const server = practice();
  const {profile} = await server.signInAs('brian');
  profile.mrzVerified = mrzVerified;
  if (mrzVerified) profile.documentFrontUrl = sampleCardUrl(profile.id);
  server.world.settings.wantsSignatures = false;
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  useKYCStore.getState().setSessionId(id);
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  return {...server, id, session};
}

const storedSessionId = () => useKYCStore.getState().sessionId;

/** Holds back the response that the page needs first, until the test calls `resolve`. */
function holdBackSessions() {
  const latest = Promise.withResolvers<void>();
  const read = apiClient.getVerificationSessions;
  vi.spyOn(apiClient, 'getVerificationSessions').mockImplementation(async options => {
    await latest.promise;
    return read(options);
  });
  return latest;
}

test("today's selfie never goes into yesterday's session", async () => {
  const {world, id, session} = await signInWithCard();
  session.createdAt = new Date(Date.now() - 1.5 * DAY).toISOString();
  const latest = holdBackSessions();
  const {route} = openScreen('KYCHome');
  await press('button', /^Step 3/);
  expect(world.verificationSessions.filter(({memberId}) => memberId === session.memberId)).toHaveLength(1);
  latest.resolve();
  await pressUntil('button', /^Step 3/, () => expect(route()?.name).toBe('SelfieCapture'));
  const {sessionId} = useKYCStore.getState();
  expect(sessionId).not.toBe(id);
  expect(sessionId).toBe(world.verificationSessions.at(-1)!.id);
});

test('a tap has no effect just after a response has moved the steps', async () => {
  const {session} = await signInWithCard({mrzVerified: false});
  session.status = 'REJECTED';
  const latest = holdBackSessions();
  openScreen('KYCHome');
  const step = await screen.findByRole('button', {name: /^Step 1/});
  const position = () => step.getBoundingClientRect();
  const takesPress = () => step.contains(document.elementFromPoint(position().left + 5, position().top + 5));
  await waitFor(() => expect(takesPress()).toBe(true));
  await untilDrawn();
  const before = position().top;
  latest.resolve();
  // `waitFor` checks at each change of the page, so it notices even the short time without presses.
  await waitFor(() => expect([position().top > before, takesPress()]).toEqual([true, false]));
  await waitFor(() => expect(takesPress()).toBe(true));
});

test('a late response doesn’t replace a session that has begun since the request', async () => {
  const {world, session, id} = await signInWithCard();
  session.status = 'REJECTED';
  const {navigation, route} = openScreen('KYCHome');
  await expect.poll(async () => JSON.stringify(await cachedAnswer('identityProgress'))).toContain(id);
  await says('Your last submission was not approved');
  const late = Promise.withResolvers<object>();
  const reads = vi.spyOn(apiClient, 'getVerificationSessions').mockReturnValueOnce(late.promise);
  // Returning to the page reads the progress again.
  navigation.navigate('NFCChip');
  await says('Your card details are needed first');
  navigation.goBack();
  await expect.poll(() => reads.mock.calls.length).toBe(1);
  await pressUntil('button', /^Step 3/, () => expect(route()?.name).toBe('SelfieCapture'));
  late.resolve({sessions: [{id: session.id, status: 'REJECTED'}]});
  await late.promise;
  await new Promise(resolve => setTimeout(resolve));
  expect(useKYCStore.getState().sessionId).toBe(world.verificationSessions.at(-1)!.id);
});

test.each([
  ['response about the session', () => document.dispatchEvent(new Event('visibilitychange'))],
  [
    'response about the steps',
    () => sendUpload({kind: 'doc-step', sessionId: storedSessionId(), send: async () => {}}),
  ],
])('an outdated %s doesn’t lead the member back to a step that she has done', async (_, triggerRequest) => {
  const {id, session} = await signInWithCard();
  const done = {completed: true as const, completedAt: new Date().toISOString()};
  session.completedSteps = {personal_info: done, document_capture: done};
  const {route} = openScreen('KYCHome');
  await expect.poll(async () => JSON.stringify(await cachedAnswer('identityProgress'))).toContain(id);
  const before = await apiClient.getProgress(id);
  const late = Promise.withResolvers<unknown>();
  const reads = vi.spyOn(apiClient, 'getProgress').mockReturnValueOnce(late.promise);
  triggerRequest();
  await expect.poll(() => reads.mock.calls.length).toBe(1);
  session.completedSteps.selfie_with_id = done;
  sendUpload({kind: 'selfie-step', sessionId: id, send: async () => {}});
  await screen.findByRole('button', {name: 'Start the liveness check'});
  late.resolve(before);
  await new Promise(resolve => setTimeout(resolve));
  await pressUntil('button', 'Start the liveness check', () => expect(route()?.name).not.toBe('KYCHome'));
  expect(route()?.name).toBe('Liveness');
});

test('a step whose record has arrived counts as done, even if the session changes while the steps are read', async () => {
  const {id, session} = await signInWithCard();
  openScreen('KYCHome');
  await expect.poll(async () => JSON.stringify(await cachedAnswer('identityProgress'))).toContain(id);
  session.completedSteps.selfie_with_id = {completed: true, completedAt: new Date().toISOString()};
  const arrived = await apiClient.getProgress(id);
  const late = Promise.withResolvers<unknown>();
  const reads = vi.spyOn(apiClient, 'getProgress').mockReturnValueOnce(late.promise);
  sendUpload({kind: 'selfie-step', sessionId: id, send: async () => {}});
  await expect.poll(() => reads.mock.calls.length).toBe(1);
  useKYCStore.getState().setVerificationResult(await fetchSession(id));
  late.resolve(arrived);
  await screen.findByRole('button', {name: 'Start the liveness check'});
});

test('an outdated response about the steps doesn’t make the page ignore a newer response', async () => {
  const {id, session} = await signInWithCard();
  openScreen('KYCHome');
  await expect.poll(async () => JSON.stringify(await cachedAnswer('identityProgress'))).toContain(id);
  const before = await apiClient.getProgress(id);
  const late = Promise.withResolvers<unknown>();
  const reads = vi.spyOn(apiClient, 'getProgress').mockReturnValueOnce(late.promise);
  sendUpload({kind: 'doc-step', sessionId: id, send: async () => {}});
  await expect.poll(() => reads.mock.calls.length).toBe(1);
  session.status = 'REVISION_REQUESTED';
  const latest = holdBackSessions();
  document.dispatchEvent(new Event('visibilitychange'));
  late.resolve(before);
  await new Promise(resolve => setTimeout(resolve));
  latest.resolve();
  await screen.findByText('An officer asked for changes');
});

test('if a step’s record arrives while the page is loading, the page still shows the loaded progress', async () => {
  const {id, session} = await signInWithCard();
  openScreen('KYCHome');
  await expect.poll(async () => JSON.stringify(await cachedAnswer('identityProgress'))).toContain(id);
  session.status = 'REVISION_REQUESTED';
  const latest = holdBackSessions();
  document.dispatchEvent(new Event('visibilitychange'));
  session.completedSteps.selfie_with_id = {completed: true, completedAt: new Date().toISOString()};
  sendUpload({kind: 'selfie-step', sessionId: id, send: async () => {}});
  await screen.findByRole('button', {name: 'Start the liveness check'});
  latest.resolve();
  await screen.findByText('An officer asked for changes');
});

test('while the progress can’t be read, pressing a step shows an error and doesn’t open the step', async () => {
  const {trouble, endTrouble, requestsTo} = await signInWithCard();
  trouble('503', {path: '/api/verification', times: Infinity});
  const {route} = openScreen('KYCHome');
  await says("Couldn't check your progress. Pull down to try again.");
  await press('button', /^Step 3/);
  await says('Quillmere is busy. Try again in a few minutes.');
  expect(route()?.name).toBe('KYCHome');
  expect(requestsTo('/api/verification/sessions', 'POST')).toHaveLength(1);
  endTrouble();
  await pressUntil('button', /^Step 3/, () => expect(route()?.name).toBe('SelfieCapture'));
});

test('offline, a step opens in a session that the server confirmed today, not in an older one', async () => {
  const {trouble, id} = await signInWithCard();
  openScreen('KYCHome');
  await expect.poll(async () => JSON.stringify(await cachedAnswer('identityProgress'))).toContain(id);
  cleanup();
  trouble('cut', {times: Infinity});
  const restarted = openScreen('KYCHome');
  await pressUntil('button', /^Step 3/, () => expect(restarted.route()?.name).toBe('SelfieCapture'));
  cleanup();
  vi.setSystemTime(Date.now() + DAY);
  const nextDay = openScreen('KYCHome');
  await press('button', /^Step 3/);
  await says(/connection/);
  expect(nextDay.route()?.name).toBe('KYCHome');
});

test('a selfie that arrived just before the app was closed is not asked for again', async () => {
  const {session} = await signInWithCard();
  session.completedSteps.selfie_with_id = {completed: true, completedAt: new Date().toISOString()};
  const latest = holdBackSessions();
  const {route} = openScreen('KYCHome');
  await press('button', 'Take the selfie');
  latest.resolve();
  await expect.poll(() => route()?.name).toBe('Liveness');
});

test('while photos that a full phone can’t store wait to be sent, the page says that the app must stay open', async () => {
  const {id} = await signInWithCard();
  const full = vi.spyOn(IDBObjectStore.prototype, 'put').mockImplementation(() => {
    throw new DOMException('Full', 'QuotaExceededError');
  });
  const file = await keepPhoto(id, await writeCacheFile(new Blob(['photo']), 'jpg'));
  full.mockRestore();
  const unanswered = Promise.withResolvers<void>();
  sendUpload({kind: 'selfie', sessionId: id, file, send: () => unanswered.promise});
  openScreen('KYCHome');
  const phoneIsFullText = /This phone is full. Keep the app open/;
  await screen.findByText(phoneIsFullText, undefined, {timeout: 5000});
  unanswered.resolve();
  await waitFor(() => expect(screen.queryByText(phoneIsFullText)).toBeNull());
});

test('on a page that stayed open overnight, a press opens the step that is due in the new session', async () => {
  const {session} = await signInWithCard({mrzVerified: false});
  const done = {completed: true as const, completedAt: new Date().toISOString()};
  session.completedSteps = {personal_info: done};
  const {route} = openScreen('KYCHome');
  await screen.findByRole('button', {name: 'Scan your ID card'});
  vi.setSystemTime(Date.now() + DAY);
  await press('button', 'Scan your ID card');
  await screen.findByRole('button', {name: 'Save and continue'});
  expect(route()?.name).toBe('KYCHome');
  expect(useKYCStore.getState().sessionId).not.toBe(session.id);
});

test('repeating a failed upload of an expired session opens the next step of a new session', async () => {
  const {world, id, session} = await signInWithCard();
  session.createdAt = new Date(Date.now() - 1.5 * DAY).toISOString();
  sendUpload({kind: 'liveness-step', sessionId: id, data: {}});
  const latest = holdBackSessions();
  const {route} = openScreen('KYCHome');
  await says(/begun more than a day ago/);
  await screen.findByRole('button', {name: 'Take the selfie'});
  await press('button', /^Redo/);
  latest.resolve();
  await expect.poll(() => route()?.name).toBe('SelfieCapture');
  expect(useKYCStore.getState().sessionId).toBe(world.verificationSessions.at(-1)!.id);
  expect(useKYCStore.getState().sessionId).not.toBe(id);
});

test('once another phone has sent the check, refused uploads are removed from this phone and running ones stay', async () => {
  const {session, id} = await signInWithCard();
  openScreen('KYCHome');
  await expect.poll(async () => JSON.stringify(await cachedAnswer('identityProgress'))).toContain(id);
  session.status = 'ML_COMPLETE';
  sendUpload({kind: 'selfie-step', sessionId: id, data: {}});
  sendUpload({kind: 'liveness-video', sessionId: id, send: () => new Promise(() => {})});
  await says(/already sent for review/);
  document.dispatchEvent(new Event('visibilitychange'));
  await says('With the officer');
  await waitFor(() => expect(screen.queryByText(/already sent for review/)).toBeNull());
  expect(Object.keys(useKYCStore.getState().unsent)).toEqual(['liveness-video']);
});

test('a phone number changed on another phone is shown in the form', async () => {
  const {session, world} = await signInWithCard({mrzVerified: false});
  openScreen('KYCHome');
  await screen.findByRole('button', {name: 'Fill in your details'});
  const {profile} = world.members.find(known => known.profile.id === session.memberId)!;
  profile.phone = '+254711222333';
  await press('button', 'Fill in your details');
  await expect.poll(async () => field('Phone')).toHaveProperty('value', profile.phone);
});

test('a county changed on another phone is shown in the form, even if this phone had the old one in capitals', async () => {
  const {session, world} = await signInWithCard({mrzVerified: false});
  const {profile} = world.members.find(known => known.profile.id === session.memberId)!;
  profile.county = 'KISUMU';
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  await screen.findByRole('button', {name: 'County *: Kisumu'});
  Object.assign(profile, {county: 'Mombasa', constituency: '', subCounty: '', ward: ''});
  await act(() => useAuthStore.getState().refreshProfile());
  await screen.findByRole('button', {name: 'County *: Mombasa'});
});

test('saving other details keeps a phone number changed on another phone, even if the profile can’t be read', async () => {
  const {session, world} = await signInWithCard({mrzVerified: false});
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  fireEvent.change(await field('Phone'), {target: {value: '0733 444 555'}});
  await press('button', 'Save and continue');
  const step = await screen.findByRole('button', {name: /^Step 1.*done/});
  const {profile} = world.members.find(known => known.profile.id === session.memberId)!;
  expect(profile.phone).toBe('+254733444555');
  vi.spyOn(apiClient, 'getProfile').mockRejectedValue(new Error('No connection'));
  profile.phone = '+254711222333';
  fireEvent.click(step);
  fireEvent.change(await field('Full name *'), {target: {value: 'Brian O. Mutua'}});
  await press('button', 'Save and continue');
  await expect.poll(() => profile.fullName).toBe('Brian O. Mutua');
  expect(profile.phone).toBe('+254711222333');
});

test('while the first step is being recorded, the page doesn’t ask for the details again', async () => {
  await signInWithCard({mrzVerified: false});
  const record = vi.spyOn(apiClient, 'markStepComplete').mockReturnValue(new Promise(() => {}));
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  await press('button', 'Save and continue');
  await expect.poll(() => record).toHaveBeenCalled();
  expect(await screen.findByRole('button', {name: 'Fill in your details'})).toHaveProperty('disabled', true);
});

test('a member in review isn’t offered the first step while her progress loads', async () => {
  await practice().signInAs('chebet');
  const latest = holdBackSessions();
  openScreen('KYCHome');
  await says('Checking your progress…');
  expect(screen.queryByRole('button', {name: /^Step 1/})).toBeNull();
  latest.resolve();
  await screen.findByRole('button', {name: /^Step 1, Personal details, done/});
});

test('after the first step, one request is enough to offer the next', async () => {
  const {requestsTo} = await signInWithCard({mrzVerified: false});
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  await press('button', 'Save and continue');
  await screen.findByRole('button', {name: 'Scan your ID card'});
  expect(requestsTo('/api/verification/sessions', 'GET')).toHaveLength(1);
});

test('another county clears constituency and ward, on the server and on the phone', async () => {
  const {trouble, session, world} = await signInWithCard({mrzVerified: false});
  // Keep the page from reading the profile. The simulated trouble below is meant only for the change of the profile, but
  // both requests have the same address.
  vi.spyOn(apiClient, 'getProfile').mockRejectedValue(new Error('No connection'));
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  await press('button', 'County *: Kisumu');
  await press('button', 'Mombasa');
  trouble('lost', {path: '/api/users/me'});
  await press('button', 'Save and continue');
  await says(/^No answer came/);
  trouble('503', {path: `/api/verification/sessions/${session.id}/step-complete`});
  await press('button', 'Save and continue');
  await says('Quillmere is busy. Try again in a few minutes.');
  const moved = {county: 'Mombasa', constituency: '', subCounty: '', ward: ''};
  expect(world.members.find(({profile}) => profile.id === session.memberId)?.profile).toMatchObject(moved);
  expect(useAuthStore.getState().user).toMatchObject(moved);
});

test('an invalid new phone number is refused with a message at its field', async () => {
  const {session, world} = await signInWithCard({mrzVerified: false});
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  fireEvent.change(await field('Phone'), {target: {value: '0733 444'}});
  await press('button', 'Save and continue');
  await says('Enter your phone number, like 0712 345 678');
  const {profile} = world.members.find(({profile}) => profile.id === session.memberId)!;
  expect(profile.phone).not.toBe('0733 444');
});

test('a refusal of the details stays until the member corrects them', async () => {
  await signInWithCard({mrzVerified: false});
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  const phone = await field('Phone');
  fireEvent.change(phone, {target: {value: '0700 000 001'}});
  await press('button', 'Save and continue');
  await says('This phone number belongs to another account.');
  // The profile arrives with another spelling than the list of counties, so the county is changed by the app.
  act(() => useAuthStore.getState().changeProfile({county: 'MOMBASA'}));
  await screen.findByRole('button', {name: 'County *: Mombasa'});
  await says('This phone number belongs to another account.');
  fireEvent.change(phone, {target: {value: '0733 444 555'}});
  await waitFor(() => expect(screen.queryByText('This phone number belongs to another account.')).toBeNull());
});

test('a member is asked to fill in all details until none is missing', async () => {
  await signInWithCard({mrzVerified: false});
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  const type = async (label: string, value: string) =>
    fireEvent.change(await field(label), {target: {value}});
  await type('Full name *', '');
  await type('National ID number *', '');
  await press('button', 'Save and continue');
  await says('Please fill in all required fields');
  await type('Full name *', 'Brian Otieno');
  await says('Please fill in all required fields');
  await type('National ID number *', '90000002');
  expect(screen.queryByText('Please fill in all required fields')).toBeNull();
});

test('a refusal of the details disappears with the sheet in which they can be corrected', async () => {
  await signInWithCard({mrzVerified: false});
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  fireEvent.change(await field('Phone'), {target: {value: '0700 000 001'}});
  await press('button', 'Save and continue');
  await says('This phone number belongs to another account.');
  await press('button', 'Close');
  await waitFor(() => expect(screen.queryByRole('button', {name: 'Save and continue'})).toBeNull());
  expect(screen.queryByText('This phone number belongs to another account.')).toBeNull();
});

test('the warning that the details may have been saved already stays after a wrong phone number and once she closes them', async () => {
  const {trouble} = await signInWithCard({mrzVerified: false});
  vi.spyOn(apiClient, 'getProfile').mockRejectedValue(new Error('No connection'));
  openScreen('KYCHome');
  await press('button', 'Fill in your details');
  const phone = await field('Phone');
  fireEvent.change(phone, {target: {value: '0733 444 555'}});
  trouble('lost', {path: '/api/users/me'});
  await press('button', 'Save and continue');
  await says(/^No answer came/);
  fireEvent.change(phone, {target: {value: '0733 444'}});
  await press('button', 'Save and continue');
  await says(/^Enter your phone number, like/);
  await press('button', 'Close');
  await waitFor(() => expect(screen.queryByRole('button', {name: 'Save and continue'})).toBeNull());
  await says(/^No answer came/);
});

test('a step whose record has arrived still counts as done after a restart without any response', async () => {
  const {session, id, trouble} = await signInWithCard({mrzVerified: false});
  const done = {completed: true as const, completedAt: new Date().toISOString()};
  session.completedSteps = {personal_info: done};
  await forgetAllAnswers();
  openScreen('KYCHome');
  await screen.findByRole('button', {name: 'Scan your ID card'});
  session.completedSteps.document_capture = done;
  const photo = {url: '/files/card', at: Date.now(), finding: 'fine' as const};
  session.evidence = {front: photo, back: photo};
  sendUpload({kind: 'selfie', sessionId: id, send: async () => {}});
  await screen.findByRole('button', {name: 'Take the selfie'});
  cleanup();
  trouble('silent', {times: 99});
  openScreen('KYCHome');
  await screen.findByRole('button', {name: 'Take the selfie'});
});

test('an empty response doesn’t end the check that a member is in the middle of', async () => {
  const {id} = await signInWithCard();
  openScreen('KYCHome');
  await screen.findByRole('button', {name: 'Take the selfie'});
  const {fetch} = globalThis;
  globalThis.fetch = (input, init) =>
    String(input).includes('/verification/sessions?')
      ? Promise.resolve(new Response(null, {status: 204}))
      : fetch(input, init);
  cleanup();
  openScreen('KYCHome');
  await says(/^Couldn't check your progress/);
  await screen.findByRole('button', {name: 'Take the selfie'});
  expect(useKYCStore.getState().sessionId).toBe(id);
});

test('while the checks run, no step counts as left to do, even before the home page loads again', async () => {
  const {world, session} = await signInWithCard();
  const photo = {url: '/files/photo', at: 1, finding: 'fine'} as const;
  const done = {completed: true as const, completedAt: new Date().toISOString()};
  session.evidence = {front: photo, selfie: photo, recording: photo};
  session.completedSteps = Object.fromEntries(STEPS.slice(0, -1).map(step => [step, done]));
  world.settings.identityCheckSeconds = 60;
  openScreen('KYCHome');
  await press('button', 'Review and send');
  expect(useShellStore.getState().identityStepsLeft).toBe(1);
  await press('button', 'Send for review');
  await expect.poll(() => useShellStore.getState().identityStepsLeft).toBe(0);
  expect(session.status).toBe('PROCESSING');
  await expect.poll(() => useAuthStore.getState().user?.kycStatus).toBe('PENDING_REVIEW');
});

test('a profile with numbers instead of texts is shown normally', async () => {
  const {world, session} = await signInWithCard();
  const {profile} = world.members.find(member => member.profile.id === session.memberId)!;
  Object.assign(profile, {nationalId: 90000002, fullName: 7, county: 47, gender: 1});
  openScreen('KYCHome');
  await expect.poll(() => useAuthStore.getState().user?.county).toBe('47');
  await pressUntil('button', /^Step 1/, () => screen.getByText('90000002'));
});

test('the page asks for a refused card until new photos of it arrive, even if other uploads arrive', async () => {
  const {id, session, trouble} = await signInWithCard();
  const refused = {url: '/files/card', at: Date.now(), finding: 'noCard'} as const;
  Object.assign(session, {wantsCardSince: 1, evidence: {front: refused, back: refused}});
  openScreen('KYCHome');
  const rescanButton = () => screen.queryByRole('button', {name: 'Scan your ID card again'});
  await expect.poll(rescanButton).not.toBeNull();
  trouble('cut', {path: '/api/verification', times: 99});
  sendUpload({kind: 'selfie', sessionId: id, send: async () => {}});
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(rescanButton()).not.toBeNull();
  sendUpload({kind: 'doc-front', sessionId: id, send: async () => {}});
  await expect.poll(rescanButton).toBeNull();
});

test.each(['KYCHome', 'VerificationStatus'] as const)(
  'if the organisation checks no identities in the app, %s says so, but not to a verified member',
  async page => {
    const {signInAs, trouble, requestsTo} = practice();
    trouble('403', {path: '/api/verification', times: Infinity});
    await signInAs('brian');
    openScreen(page);
    await says(/^Your organisation has not switched this on/);
    expect(screen.queryByRole('button', {name: /^(Try again|Retry|Go to your identity steps)$/})).toBeNull();
    cleanup();

    await signInAs('amina');
    openScreen(page);
    await says(/approved your identity/);
    await expect.poll(() => requestsTo('/api/verification/sessions').length).toBe(2);
    await new Promise(resolve => setTimeout(resolve, 100));
    expect(screen.queryByText(/Couldn't|not switched this on/)).toBeNull();
  },
);

test('once the organisation has switched on identity checks, a refresh shows the steps', async () => {
  const {signInAs, trouble, endTrouble} = practice();
  trouble('403', {path: '/api/verification', times: Infinity});
  await signInAs('brian');
  openScreen('KYCHome');
  await says(/^Your organisation has not switched this on/);
  endTrouble();
  await press('button', 'Refresh');
  await screen.findByRole('button', {name: 'Fill in your details'});
});
