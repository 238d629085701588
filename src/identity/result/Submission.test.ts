import {afterEach, beforeEach, describe, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {ApiError, apiClient} from '../../core/api/apiClient';
import {useAuthStore} from '../../core/session/session';
import {useKYCStore} from '../kycStore';
import {sendUpload} from '../uploads/identityUploads';
import {uploadQueue} from '../uploads/uploadQueue';
import {fetchSession} from '../verification/verificationService';
import {Submission} from './Submission';

const STEPS = ['personal_info', 'document_capture', 'selfie_with_id', 'liveness'];
const HOUR = 3_600_000;

let submission: Submission;
beforeEach(() => vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => {
  submission.close();
  useKYCStore.getState().reset();
  useAuthStore.getState().logout();
});

/** Creates a session for Brian. Unless told otherwise, the server has all that it needs. */
async function beginSession(evidence = ['front', 'selfie', 'recording']) {
  const server = practice();
  const member = await server.signInAs('brian');
  Object.assign(server.world.settings, {wantsSignatures: false, identityCheckSeconds: 0});
  const {id} = (await apiClient.createVerificationSession('ENHANCED')) as {id: string};
  const session = server.world.verificationSessions.find(known => known.id === id)!;
  const done = {completed: true as const, completedAt: new Date().toISOString()};
  session.completedSteps = Object.fromEntries(STEPS.map(step => [step, done]));
  session.evidence = Object.fromEntries(
    evidence.map(kind => [kind, {url: `/files/${kind}`, at: Date.now() - HOUR, finding: 'fine'}]),
  );
  useKYCStore.getState().setSessionId(id);
  submission = new Submission();
  const phase = () => submission.store.getState().phase;
  const waitForPhase = (kind: string) => expect.poll(() => phase().kind).toBe(kind);
  return {...server, member, id, session, phase, waitForPhase};
}

test('a complete session is sent once, and the result of the checks is shown', async () => {
  const {phase, session, requestsTo, id} = await beginSession();
  await submission.load();
  expect(phase().kind).toBe('review');
  await Promise.all([submission.send(), submission.send()]);
  expect(phase().kind).toBe('result');
  expect(session.status).toBe('ML_COMPLETE');
  expect(useKYCStore.getState().verificationResult).toMatchObject({id, status: 'ML_COMPLETE'});
  expect(requestsTo(`/api/verification/sessions/${id}/process`)).toHaveLength(1);
});

test('if the server lacks something, the page names it and sends nothing', async () => {
  const {phase, requestsTo, id} = await beginSession(['front', 'recording']);
  await submission.send();
  expect(phase()).toMatchObject({kind: 'missing', missing: [{what: 'Your selfie with your ID'}]});
  expect(requestsTo(`/api/verification/sessions/${id}/process`)).toEqual([]);
});

test('the send waits for a running upload, and stops if the upload fails', async () => {
  const {id, phase, waitForPhase} = await beginSession();
  const selfie = Promise.withResolvers<void>();
  sendUpload({kind: 'selfie', sessionId: id, send: () => selfie.promise});
  const sending = submission.send();
  await waitForPhase('waiting');
  selfie.reject(new ApiError('This photo is too large.', 413));
  await sending;
  expect(phase()).toEqual({kind: 'uploadsFailed', timedOut: false});
});

test('what the server lacked at the last visit isn’t shown as missing while the server can’t be reached', async () => {
  const {trouble} = await beginSession(['front', 'recording']);
  await submission.load();
  submission.close();
  trouble('503', {path: '/api/verification', times: Infinity});
  submission = new Submission();
  await submission.load();
  expect(submission.store.getState()).toMatchObject({phase: {kind: 'review'}, session: null});
});

test('a session known only from its stored result can be sent again, even if the page couldn’t load it', async () => {
  const {id, session, phase, trouble, endTrouble} = await beginSession();
  useKYCStore.getState().setSessionId(null);
  session.status = 'REVISION_REQUESTED';
  useKYCStore.getState().setVerificationResult(await fetchSession(id));
  submission = new Submission();
  trouble('503', {path: '/api/verification', times: Infinity});
  await submission.load();
  endTrouble();
  await submission.send();
  expect(phase().kind).toBe('result');
});

test('if the response to the send leaves out the steps, the known steps stay', async () => {
  const {id} = await beginSession();
  vi.spyOn(apiClient, 'getProgress').mockRejectedValue(new ApiError('No answer came.', 0, 'network'));
  vi.spyOn(apiClient, 'processVerification').mockResolvedValue({id, status: 'ML_COMPLETE'});
  await submission.send();
  const {phase, session} = submission.store.getState();
  expect(phase.kind).toBe('result');
  expect(session!.completedSteps).toHaveProperty('liveness');
});

describe('a late response', () => {
  test('is ignored after the member has stopped the send', async () => {
    const {id, phase, waitForPhase, requestsTo} = await beginSession();
    const selfie = Promise.withResolvers<void>();
    sendUpload({kind: 'selfie', sessionId: id, send: () => selfie.promise});
    const sending = submission.send();
    await waitForPhase('waiting');
    submission.stop();
    selfie.resolve();
    await sending;
    expect(phase().kind).toBe('review');
    expect(requestsTo(`/api/verification/sessions/${id}/process`)).toEqual([]);
  });

  test('isn’t needed once the page has learned that the checks are over', async () => {
    const {session, phase, waitForPhase} = await beginSession();
    vi.spyOn(apiClient, 'processVerification').mockReturnValue(new Promise(() => {}));
    void submission.send();
    await waitForPhase('submitting');
    await submission.follow();
    await submission.load();
    expect(phase().kind).toBe('submitting');
    session.status = 'ML_COMPLETE';
    session.checks = {startedAt: 0, endsAt: 1, finding: 'fine'};
    await submission.follow();
    expect(phase().kind).toBe('result');
  });

  test.each([
    ['result', ''],
    ['submitting', ', even if the response to the send was lost'],
  ])('to an earlier read doesn’t undo the phase "%s" after the send%s', async reached => {
    const {phase, session} = await beginSession();
    const arrival = Promise.withResolvers<void>();
    const read = apiClient.getVerificationSession;
    vi.spyOn(apiClient, 'getVerificationSession').mockImplementationOnce(async id => {
      const answer = await read(id);
      await arrival.promise;
      return answer;
    });
    if (reached === 'submitting') {
      vi.spyOn(apiClient, 'processVerification').mockImplementation(async () => {
        session.status = 'PROCESSING';
        session.checks = {startedAt: 0, endsAt: Infinity, finding: 'fine'};
        throw new ApiError('No answer came.', 0, 'network');
      });
    }
    const loading = submission.load();
    await submission.send();
    arrival.resolve();
    await loading;
    expect(phase().kind).toBe(reached);
  });

  test('doesn’t show as missing what has arrived after its request', async () => {
    const {id, session, waitForPhase} = await beginSession(['front', 'recording']);
    const before = await apiClient.getVerificationSession(id);
    const late = Promise.withResolvers<unknown>();
    vi.spyOn(apiClient, 'getVerificationSession').mockReturnValueOnce(late.promise);
    vi.spyOn(apiClient, 'processVerification').mockReturnValue(new Promise(() => {}));
    const loading = submission.load();
    session.evidence.selfie = session.evidence.front;
    void submission.send();
    await waitForPhase('submitting');
    late.resolve(before);
    await loading;
    expect(submission.store.getState().session).toHaveProperty('selfieUrl');
  });

  test.each(['getVerificationSession', 'processVerification'] as const)(
    'to %s is never stored for the next member',
    async method => {
      const {signInAs} = await beginSession();
      const answer = Promise.withResolvers<unknown>();
      const request = vi.spyOn(apiClient, method).mockReturnValue(answer.promise);
      const sending = submission.send();
      await vi.waitFor(() => expect(request).toHaveBeenCalled());
      await signInAs('amina');
      answer.resolve({id: 'his', status: 'ML_COMPLETE'});
      await sending;
      expect(useKYCStore.getState().verificationResult).toBeNull();
    },
  );
});

describe('when the send fails', () => {
  const timeout = new ApiError('The checks are taking longer than expected.', 0, 'timeout');
  test.each([
    ['checks that have begun anyway are followed', 'PROCESSING', timeout, 'submitting', ''],
    ['the result of finished checks is shown', 'ML_COMPLETE', timeout, 'result', ''],
    [
      'a timeout is explained if no checks have begun',
      'PENDING',
      timeout,
      'review',
      'The checks are taking longer than expected. Look again in a moment under My verification.',
    ],
    [
      'the server’s reason is shown',
      'PENDING',
      new ApiError('Closed for today.', 409),
      'review',
      'Closed for today.',
    ],
  ] as const)('%s', async (_, status, failure, kind, error) => {
    const {session, phase} = await beginSession();
    vi.spyOn(apiClient, 'processVerification').mockImplementation(async () => {
      session.status = status;
      session.checks = {startedAt: 0, endsAt: Date.now() + HOUR, finding: 'fine'};
      throw failure;
    });
    await submission.send();
    expect(phase().kind).toBe(kind);
    expect(submission.store.getState().error).toBe(error);
  });

  test.each([
    ['checks that were seen running still count as running', 'PROCESSING', 'submitting', /^$/],
    [
      'the page says that the send may have worked',
      'PENDING',
      'review',
      /^No answer came, so this may be done/,
    ],
  ] as const)('and the connection stays down, %s', async (_, status, kind, error) => {
    const {session, phase, waitForPhase} = await beginSession();
    const answer = Promise.withResolvers<never>();
    vi.spyOn(apiClient, 'processVerification').mockReturnValue(answer.promise);
    const sending = submission.send();
    await waitForPhase('submitting');
    session.status = status;
    await submission.follow();
    const unreachable = new ApiError('Could not reach Quillmere.', 0, 'network');
    vi.spyOn(apiClient, 'getVerificationSession').mockRejectedValue(unreachable);
    answer.reject(unreachable);
    await sending;
    expect(phase().kind).toBe(kind);
    expect(submission.store.getState().error).toMatch(error);
  });

  test('refused photos of the card stay refused until new ones arrive', async () => {
    const {world} = await beginSession();
    world.identityFinding = 'noCard';
    await submission.send();
    expect(submission.store.getState()).toMatchObject({phase: {kind: 'review'}});
    expect(submission.store.getState().photosMissingSince).not.toBeNull();
  });
});

describe('without a session in the store', () => {
  test.each([
    ['today’s session is continued', 'PENDING', 23, 'review', true],
    ['yesterday’s session is left alone', 'PENDING', 25, 'noSession', false],
    [
      'a session with an officer’s request for changes is continued however old it is',
      'REVISION_REQUESTED',
      100,
      'review',
      true,
    ],
    ['a session under review is only shown', 'ML_COMPLETE', 100, 'result', false],
  ] as const)('%s', async (_, status, hours, kind, isKept) => {
    const {session, phase, id} = await beginSession();
    useKYCStore.getState().reset();
    Object.assign(session, {status, createdAt: new Date(Date.now() - hours * HOUR).toISOString()});
    await submission.load();
    expect(phase().kind).toBe(kind);
    expect(useKYCStore.getState().sessionId).toBe(isKept ? id : null);
  });

  test('a late response isn’t used for the next member', async () => {
    const {signInAs} = await beginSession();
    useKYCStore.getState().reset();
    const found = await apiClient.getVerificationSessions();
    const answer = Promise.withResolvers<unknown>();
    vi.spyOn(apiClient, 'getVerificationSessions').mockReturnValue(answer.promise);
    const loading = submission.load();
    await signInAs('amina');
    answer.resolve(found);
    await loading;
    expect(useKYCStore.getState().sessionId).toBeNull();
  });
});

test('a session that the server no longer knows is removed from the phone too', async () => {
  const {world, phase} = await beginSession();
  world.verificationSessions = [];
  await submission.load();
  expect(phase().kind).toBe('noSession');
  expect(useKYCStore.getState().sessionId).toBeNull();
  expect(uploadQueue.list()).toEqual([]);
});
