import {describe, expect, test, vi} from 'vitest';
import {QMAppKeyModule} from '../src/platform/nativeModules/QMAppKeyModule';
import {REQUIRED_PURPOSES} from './consent';
import {sampleCardUrl} from './files';
import {sampleConversationId} from './messaging/sampleChat';
import {sendPush} from './push';
import {sampleId} from './sample/people';
import {practice} from './testing';

type Headers = Record<string, string>;

async function send(method: string, path: string, body: BodyInit | object, headers: Headers = {}) {
  const isForm = body instanceof FormData;
  const answer = await fetch(`/api${path}`, {method, headers, body: isForm ? body : JSON.stringify(body)});
  const {data, error} = await answer.json();
  return {status: answer.status, headers: answer.headers, data, error};
}

async function signIn(phone = '+254700000001') {
  const {data} = await send('POST', '/auth/login-pin', {phone, pin: '2638'});
  return {refreshToken: data.refreshToken, bearer: {Authorization: `Bearer ${data.accessToken}`}};
}

test('a refresh token works once and brings a new access token', async () => {
  const {expireAccessTokens} = practice();
  const {refreshToken, bearer} = await signIn();
  expireAccessTokens();
  expect((await send('PATCH', '/users/me', {}, bearer)).status).toBe(401);
  const renewed = await send('POST', '/auth/refresh', {refreshToken});
  const renewedBearer = {Authorization: `Bearer ${renewed.data.accessToken}`};
  expect((await send('PATCH', '/users/me', {}, renewedBearer)).status).toBe(200);
  expect((await send('POST', '/auth/refresh', {refreshToken})).status).toBe(401);
});

test('a member who signs out her lost phone from another one also ends its live updates and push messages', async () => {
  const {world} = practice();
  const [lost, other] = [await signIn(), await signIn()];
  const heartbeat = {deviceId: 'lost', platform: 'ANDROID', pushToken: 'lost'};
  await send('POST', '/public/app/devices/heartbeat', heartbeat, lost.bearer);
  const channels = [`user:${sampleId('amina')}`];
  const {ticket} = (await send('POST', '/realtime/ticket', {channels}, lost.bearer)).data;
  await fetch(`/api/realtime/stream?ticket=${ticket}`, {headers: lost.bearer});
  expect(world.liveStreams).toHaveLength(1);
  const write = (body: string) => sendPush(world, sampleId('amina'), {title: 'Esther', body}, {});
  write('Where are you?');

  await send('POST', '/users/me/sign-out-others', {}, other.bearer);
  write('Is it found?');
  expect(world.pushConnections.lost?.waiting.map(({notification}) => notification.body)).toEqual([
    'Where are you?',
  ]);
  expect(world.liveStreams).toEqual([]);
});

test('a person who registers can’t claim the photo of another member’s card', async () => {
  const {world} = practice();
  world.settings.phoneRequired = false;
  const form = new FormData();
  form.append('file', new File(['a card'], 'card.jpg', {type: 'image/jpeg'}));
  const {url} = (await send('POST', '/public/upload-registration-document', form)).data;
  const register = (documentFrontUrl: string) =>
    send('POST', '/auth/register-member', {
      fullName: 'Njeri Wanjiru',
      phone: '+254711000111',
      email: 'njeri@example.org',
      password: 'Practice1',
      organizationId: world.organisations[0]!.id,
      dateOfBirth: '1990-01-01',
      nationalId: '12345678',
      consentPurposes: REQUIRED_PURPOSES,
      documentFrontUrl,
      documentBackUrl: url,
    });
  expect((await register(`/public${sampleCardUrl(sampleId('amina'))}`)).status).toBe(400);
  expect((await register(url)).status).toBe(200);
});

test('a day begins at midnight in Kenya: for the next monthly gift, and for a person who turns 18', async () => {
  vi.setSystemTime('2026-12-31T22:20:00Z');
  const {world} = practice();
  const {bearer} = await signIn();
  const gift = {memberId: sampleId('amina'), appealId: 'appeal-roof', amountKes: 200, phone: '254700000001'};
  world.giving.monthly.push({...gift, id: 'new-year', dayOfMonth: 1, status: 'ACTIVE'});
  const gifts = await fetch('/api/fundraising/me/gifts', {headers: bearer});
  expect((await gifts.json()).data.recurring[0].nextRunAt).toMatch(/^2027-02-01/);

  const register = (dateOfBirth: string) =>
    send('POST', '/auth/register-member', {
      fullName: 'Njeri Wanjiru',
      phone: '+254711000111',
      organizationId: world.organisations[0]!.id,
      dateOfBirth,
      nationalId: '12345678',
    });
  // A person of 18 passes this check. The next one refuses her, because she hasn't given her consent.
  expect((await register('2009-01-02')).error.code).toBe('too_young');
  expect((await register('2009-01-01')).error.code).not.toBe('too_young');
});

test('a reply can quote only messages of its own conversation', async () => {
  const {world} = practice();
  const {bearer} = await signIn('+254700000015');
  const idIn = (conversationId: string) =>
    world.chatMessages.find(message => message.conversationId === conversationId)!.id;
  const answerTo = (replyToId: string) =>
    send(
      'POST',
      `/chat/conversations/${sampleConversationId.group}/messages`,
      {body: 'Yes', replyToId},
      bearer,
    );
  expect((await answerTo(idIn(sampleConversationId.group))).data.replyTo.body).not.toBe('');
  expect((await answerTo(idIn(sampleConversationId.direct))).data.replyTo).toBeUndefined();
});

describe('a repeated request with the same idempotency key', () => {
  const ask = (bearer: Headers, type = 'ACCESS') =>
    send('POST', '/privacy/me/requests', {type}, {...bearer, 'Idempotency-Key': 'one'});

  test('is done once, even if both come at the same time or the first response was lost', async () => {
    const {world, trouble} = practice();
    const {bearer} = await signIn();
    trouble('lost', {path: '/api/privacy'});
    await expect(ask(bearer)).rejects.toThrow();
    const [first, second] = await Promise.all([ask(bearer), ask(bearer)]);
    expect(second.data).toEqual(first.data);
    expect(world.dataRequests).toHaveLength(1);
  });

  test('can succeed after a refusal that wasn’t final, but can’t ask for something else', async () => {
    const {world, expireAccessTokens} = practice();
    const {bearer} = await signIn();
    expireAccessTokens();
    expect((await ask(bearer)).status).toBe(401);
    const {bearer: fresh} = await signIn();
    expect((await ask(fresh)).status).toBe(200);
    expect((await ask(fresh, 'DELETION')).status).toBe(422);
    expect(world.dataRequests).toHaveLength(1);
  });
});

describe('a signature', () => {
  const {sha256Hex, generateKey, sign} = QMAppKeyModule;

  async function enrolledPhone() {
    const {bearer} = await signIn();
    const {challenge} = (await send('POST', '/devices/attestation/challenge', {}, bearer)).data;
    const {alias, chain} = await generateKey(challenge);
    const {keyId, nonce} = (await send('POST', '/devices/attestation', {challenge, chain}, bearer)).data;
    const signed = async (method: string, path: string, usedNonce: string, digest: string) => {
      const signature = await sign(alias, btoa([method, path, usedNonce, digest].join('\n')));
      return {...bearer, 'X-QM-Key-Id': keyId, 'X-QM-Nonce': usedNonce, 'X-QM-Signature': signature};
    };
    return {nonce: nonce as string, signed};
  }

  const path = '/verification/sessions';
  const body = {level: 'ENHANCED'};

  test('is valid once, and its response brings the next nonce', async () => {
    practice();
    const {nonce, signed} = await enrolledPhone();
    const first = await signed('POST', path, nonce, await sha256Hex(JSON.stringify(body)));
    const answer = await send('POST', path, body, first);
    expect(answer.status).toBe(200);
    const again = await send('POST', path, body, first);
    expect(again.error).toMatchObject({code: 'app_signature_invalid', details: {reason: 'bad-nonce'}});

    const form = new FormData();
    form.append('side', 'front');
    form.append('file', new File(['a card'], 'front.jpg', {type: 'image/jpeg'}));
    const digest = await sha256Hex(
      [`f:side:${await sha256Hex('front')}`, `file:file:${await sha256Hex('a card')}`].join('\n'),
    );
    const upload = `${path}/${answer.data.id}/document`;
    const next = again.headers.get('X-QM-Next-Nonce')!;
    expect((await send('POST', upload, form, await signed('POST', upload, next, digest))).status).toBe(200);
  });

  test.each([
    ['covers the body', 'bad-signature', {}],
    ['needs a key that is known', 'unknown-key', {'X-QM-Key-Id': 'another'}],
    ['can’t be missing', undefined, {'X-QM-Signature': ''}],
  ])('%s', async (_, reason, headers: Headers) => {
    practice();
    const {nonce, signed} = await enrolledPhone();
    const answer = await send('POST', path, body, {
      ...(await signed('POST', path, nonce, await sha256Hex('something else'))),
      ...headers,
    });
    expect(answer.status).toBe(403);
    expect(answer.error.details?.reason).toBe(reason);
  });

  test('of a revoked key is refused', async () => {
    const {world} = practice();
    const {nonce, signed} = await enrolledPhone();
    world.appKeys[0]!.revoked = true;
    const answer = await send(
      'POST',
      path,
      body,
      await signed('POST', path, nonce, await sha256Hex(JSON.stringify(body))),
    );
    expect(answer.error.details.reason).toBe('revoked');
  });
});
