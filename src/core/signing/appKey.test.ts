import {NativeModules} from 'react-native';
import {afterEach, beforeEach, describe, expect, onTestFinished, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {writeFile} from '../../platform/Files';
import {apiClient} from '../api/apiClient';
import {multipart} from '../api/multipart';
import {ENROL_RETRY_MS, ensureKey, setStationSigner, wentUnsigned} from './appKey';

const PATH = '/queued-jobs/signed';
const CHALLENGE = '/api/devices/attestation/challenge';
const NONCE = '/api/devices/app-key/nonce';

const send = (name = 'a report') => apiClient.call('POST', PATH, {name}, {sign: true});

beforeEach(() => {
  vi.useFakeTimers({toFake: ['Date']});
});
afterEach(() => {
  setStationSigner(null);
});

describe('what is signed is what the server gets', () => {
  const photo = async () => ({
    uri: await writeFile('camera/1.jpg', 'photo'),
    type: 'image/jpeg',
    name: '1.jpg',
  });
  const form = async (fields: Record<string, string>) => {
    const front = await photo();
    const files = [{fieldname: 'front', uri: front.uri}];
    return [PATH, await multipart({...fields, front}), {fields, files}] as const;
  };
  test.each<[string, () => Promise<unknown>]>([
    ['a JSON body', () => send('Ushindi wetu – 100 %')],
    ['no body', () => apiClient.call('POST', PATH, undefined, {sign: true})],
    [
      'a path with a query, which is left out',
      () => apiClient.call('POST', `${PATH}?a=1&b=2`, {}, {sign: true}),
    ],
    ['a form with a file', async () => apiClient.uploadFile(...(await form({side: 'front', note: 'Ñandú'})))],
    ['a form with a file alone', async () => apiClient.uploadFile(...(await form({})))],
  ])('%s', async (_, sendSigned) => {
    const {world, signInAs} = practice();
    await signInAs('amina');
    await sendSigned();
    expect(world.queuedJobs).toHaveLength(1);
  });
});

test('each signature has its own nonce: from the enrolment, from the last response, or requested', async () => {
  const {signInAs, requestsTo} = practice();
  await signInAs('brian');
  await Promise.all([send(), send(), send()]);
  expect([CHALLENGE, NONCE].map(path => requestsTo(path).length)).toEqual([1, 2]);
  await send();
  expect(requestsTo(NONCE)).toHaveLength(2);

  vi.setSystemTime(Date.now() + 240_000);
  await send();
  expect(requestsTo(NONCE)).toHaveLength(3);
});

describe('a refused signature', () => {
  test.each([
    ['is repeated with the same key if its nonce was refused', 'nonces', 1, 'chebet'],
    ['is repeated with a new key if its key was refused', 'appKeys', 2, 'grace'],
  ] as const)('%s', async (_, forgotten, keys, member) => {
    const {world, signInAs, requestsTo} = practice();
    await signInAs(member);
    // Two at once, so that the phone holds several nonces.
    await Promise.all([send(), send()]);
    world.queuedJobs = [];
    world[forgotten] = [];
    await send('again');
    expect(world.queuedJobs.map(({name}) => name)).toEqual(['again']);
    expect(requestsTo(`/api${PATH}`)).toHaveLength(4);
    expect(requestsTo(CHALLENGE)).toHaveLength(keys);
  });

  test('is avoided if a nonce request shows that the server no longer knows the key: a new key signs', async () => {
    const {world, signInAs} = practice();
    await signInAs('brian');
    await send();
    world.appKeys = [];
    vi.setSystemTime(Date.now() + 240_000);
    await Promise.all([send('again'), send('and again')]);
    expect(world.queuedJobs).toHaveLength(3);
  });

  test('of a polling station’s key is reported to the station, and not repeated', async () => {
    const {signInAs, requestsTo} = practice();
    await signInAs('chebet');
    const own = (await ensureKey())!;
    const refused: string[] = [];
    setStationSigner({keyId: 'gone', alias: own.alias}, reason => refused.push(reason));
    await expect(send()).rejects.toMatchObject({status: 403});
    expect(refused).toEqual(['app_key_unknown']);
    expect(requestsTo(`/api${PATH}`)).toHaveLength(1);

    setStationSigner(null);
    expect(await ensureKey()).toEqual(own);
  });
});

describe('without a key a request goes unsigned', () => {
  test('and a refused enrolment is not tried again for ten minutes', async () => {
    const {signInAs, requestsTo, trouble} = practice();
    await signInAs('daudi');
    trouble('403', {path: CHALLENGE});
    for (let tries = 0; tries < 2; tries++) {
      await expect(send()).rejects.toMatchObject({code: 'identity_app_only'});
    }
    expect(wentUnsigned(PATH)).toBe(true);
    expect(requestsTo(CHALLENGE)).toHaveLength(1);
    vi.setSystemTime(Date.now() + ENROL_RETRY_MS);
    await send();
    expect(wentUnsigned(PATH)).toBe(false);
  });

  test.each([
    ['the key', CHALLENGE],
    ['the nonce', NONCE],
  ])('but a lost response for %s is a connection error, and the next try succeeds', async (_, path) => {
    const {signInAs, trouble} = practice();
    await signInAs('esther');
    if (path === NONCE) {
      await send();
      vi.setSystemTime(Date.now() + 240_000);
    }
    trouble('lost', {path});
    await expect(send()).rejects.toMatchObject({status: 0, code: 'network'});
    await send();
  });
});

test('each member who uses a phone has her own key', async () => {
  const {world, signInAs} = practice();
  const keyIds = [];
  for (const name of ['amina', 'brian'] as const) {
    const {profile} = await signInAs(name);
    await send();
    const key = await ensureKey();
    expect(key?.userId).toBe(profile.id);
    keyIds.push(key?.keyId);
  }
  expect(world.appKeys.map(({keyId}) => keyId)).toEqual(keyIds);
});

test('the next start signs with the stored key, even if the phone’s key store doesn’t respond', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  const key = (await ensureKey())!;
  const fails = () => Promise.reject(new Error());
  const status = vi.spyOn(NativeModules.QMAppKeyModule!, 'getKeyStatus').mockImplementation(fails);
  onTestFinished(() => status.mockRestore());
  const address = './appKey.ts?next-start';
  const nextStart: typeof import('./appKey') = await import(/* @vite-ignore */ address);
  nextStart.configureAppKey({post: fails, currentUserId: () => key.userId});
  expect(await nextStart.ensureKey()).toEqual(key);
});
