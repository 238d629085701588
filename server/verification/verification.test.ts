import {expect, test} from 'vitest';
import {QMAppKeyModule} from '../../src/platform/nativeModules/QMAppKeyModule';
import {practice} from '../testing';

const photo = () => new File(['a photo'], 'photo.jpg', {type: 'image/jpeg'});

/** Begins Brian's verification without the app: the test sends the requests. */
async function beginVerification() {
  const server = practice();
  const {world, signInAs} = server;
  const {profile} = await signInAs('brian');
  world.sessions[0]!.accessEndsAt = Infinity;
  Object.assign(world.settings, {wantsSignatures: false, identityCheckSeconds: 0});
  const bearer = {Authorization: `Bearer ${world.sessions[0]!.accessToken}`};
  const ask = async (method: string, path: string, body?: FormData | object) => {
    const answer = await fetch(`/api${path}`, {
      method,
      headers: bearer,
      body: body instanceof FormData ? body : body && JSON.stringify(body),
    });
    return {status: answer.status, ...(await answer.json())};
  };
  const {data} = await ask('POST', '/verification/sessions', {level: 'ENHANCED'});
  const path = `/verification/sessions/${data.id}`;
  const send = (to: string, side?: string) => {
    const form = new FormData();
    if (side) form.append('side', side);
    form.append('file', photo());
    return ask('POST', `${path}/${to}`, form);
  };
  const sendAll = async () => {
    await ask('PATCH', `${path}/step-complete`, {step: 'personal_info'});
    await send('document', 'front');
    await send('selfie');
    await send('liveness-proof');
  };
  const decide = (decision: string, more: Record<string, string> = {}) => {
    const body = new URLSearchParams({id: data.id, decision, ...more});
    return fetch('/practice/do/decide', {method: 'POST', body, redirect: 'manual'});
  };
  const passTime = (seconds: number) => {
    world.aheadMs += seconds * 1000;
  };
  return {...server, profile, ask, path, send, sendAll, decide, passTime};
}

test('the results of the automatic checks appear one by one, and then an officer decides', async () => {
  const {world, profile, ask, path, sendAll, decide, passTime} = await beginVerification();
  expect((await ask('POST', `${path}/process`)).error.code).toBe('id_photos_missing');
  await sendAll();
  world.settings.identityCheckSeconds = 100;
  const sent = ask('POST', `${path}/process`);
  await expect.poll(async () => (await ask('GET', path)).data.status).toBe('PROCESSING');
  passTime(50);
  const {data: halfway} = await ask('GET', path);
  expect(halfway).toMatchObject({fraudPassed: true, ocrConfidence: 0.91});
  expect(halfway).not.toHaveProperty('faceScore');
  passTime(50);
  expect((await sent).data).toMatchObject({status: 'ML_COMPLETE', facePassed: true, overallPassed: true});
  expect(profile.kycStatus).toBe('PENDING_REVIEW');
  await decide('accept');
  expect((await ask('GET', path)).data.status).toBe('COMPLETED');
  expect(profile).toMatchObject({kycStatus: 'VERIFIED', verificationLevel: 'ENHANCED'});
});

test('a session with changes asked for stays open after a day, and needs what the officer asked for', async () => {
  const {ask, path, sendAll, send, decide, passTime} = await beginVerification();
  await sendAll();
  await ask('POST', `${path}/process`);
  await decide('change', {notes: 'Your card is covered.', redo: 'document_capture'});
  const {data} = await ask('GET', path);
  expect(data).toMatchObject({status: 'REVISION_REQUESTED', reviewNotes: 'Your card is covered.'});
  expect((await ask('GET', `${path}/progress`)).data.idPhotos).toMatchObject({usable: false});
  passTime(25 * 3600);
  await send('document', 'front');
  expect((await ask('GET', `${path}/progress`)).data.idPhotos).toMatchObject({usable: true});
  expect((await ask('POST', `${path}/process`)).data.status).toBe('ML_COMPLETE');
});

test('only the member herself can load the photos of her card', async () => {
  const {world, send, signInAs} = await beginVerification();
  const {data} = await send('document', 'front');
  const statusFor = async (token?: string) => {
    const headers = token ? {Authorization: `Bearer ${token}`} : undefined;
    return (await fetch(`/api${data.url}`, {headers})).status;
  };
  expect(await statusFor(world.sessions[0]!.accessToken)).toBe(200);
  expect(await statusFor()).toBe(401);
  await signInAs('amina');
  expect(await statusFor(world.sessions.at(-1)!.accessToken)).toBe(404);
});

test('a fingerprint counts when the registered key has signed the challenge in time', async () => {
  const {ask, passTime} = await beginVerification();
  const {alias, chain} = await QMAppKeyModule.generateKey('');
  const {publicKey} = JSON.parse(chain[0]!);
  await ask('POST', '/biometric/register-device-key', {publicKey, keyId: 'one'});
  const enrol = async (wait = 0, signed = '') => {
    const {challengeId, nonce} = (await ask('POST', '/biometric/challenge')).data;
    const signature = await QMAppKeyModule.sign(alias, btoa(signed || nonce));
    passTime(wait);
    return (await ask('POST', '/biometric/enroll-finger', {challengeId, signature, keyId: 'one'})).data;
  };
  expect(await enrol(0, 'something else')).toEqual({success: false, error: 'signature does not match'});
  expect(await enrol(61)).toEqual({success: false, error: 'challenge expired'});
  expect(await enrol()).toMatchObject({success: true});
  expect((await ask('GET', '/biometric/enrollment-status')).data.enrolledCount).toBe(1);
});
