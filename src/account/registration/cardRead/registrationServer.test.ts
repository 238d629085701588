import {renderHook} from '@testing-library/react';
import {describe, expect, test, vi} from 'vitest';
import {practice} from '../../../../server/testing';
import {ApiError, unreachableError} from '../../../core/api/ApiError';
import {apiClient} from '../../../core/api/apiClient';
import type {CardReadOptions} from '../../../core/api/endpoints/registration';
import {IdempotencyKey} from '../../../core/api/IdempotencyKey';
import {useCounties} from '../../../identity';
import {parseTd1} from '../../../identity/cardRead/readMrz';
import {writeFile} from '../../../platform/Files';
import {readCardOnServer, registerMember, uploadRegistrationPhoto} from './registrationServer';

const read = parseTd1(
  'IDKEN243524307264175738<<<<<<<',
  '8701129M3310104KEN64175738<<<2',
  'CHEPKOECH<<HASSAN<KAMAU<<<<<<<',
);
const photo = (name = 'card') => writeFile(`cache/${name}.jpg`, new Blob(['a photo'], {type: 'image/jpeg'}));

test('the server reads both photos and compares the result with what the phone has read', async () => {
  practice();
  const scan = vi.spyOn(apiClient, 'scanIdForRegistration');
  const phoneRead = {read, ms: 90, frame: 'photo' as const};
  const answer = await readCardOnServer(await photo('front'), await photo('back'), 'verify', phoneRead);
  expect(answer).toMatchObject({id_number: '243524307', mode: 'verify', agreement: {matches: true}});
  const options = scan.mock.lastCall?.[2] as CardReadOptions;
  expect(options.timeoutMs).toBe(90_000);
});

test('the county on the card gets the spelling of the list of counties', async () => {
  practice();
  const {result} = renderHook(useCounties);
  await expect.poll(() => result.current.status).toBe('ok');
  expect(await readCardOnServer(await photo('front'), await photo('back'), 'fast')).toMatchObject({
    county: 'Nairobi City',
  });
});

test('an upload returns the photo’s URL, and a failed one returns nothing', async () => {
  const {trouble} = practice();
  expect(await uploadRegistrationPhoto(await photo())).toMatch(/^\S+$/);
  trouble('503');
  expect(await uploadRegistrationPhoto(await photo())).toBeUndefined();
});

test('a slow upload that makes progress doesn’t time out', async () => {
  const {trouble} = practice();
  const {send} = XMLHttpRequest.prototype;
  vi.spyOn(XMLHttpRequest.prototype, 'send').mockImplementation(function (this: XMLHttpRequest, body) {
    setInterval(() => this.upload.dispatchEvent(new Event('progress')), 10_000);
    send.call(this, body);
  });
  const uri = await photo();
  vi.useFakeTimers();
  trouble('slow', {seconds: 200, times: 2});
  const ended = vi.fn();
  void Promise.all([uploadRegistrationPhoto(uri), readCardOnServer(uri, uri, 'fast')]).then(ended, ended);
  await expect
    .poll(async () => {
      await vi.advanceTimersByTimeAsync(10_000);
      return ended.mock.lastCall;
    })
    .toEqual([[expect.any(String), expect.objectContaining({success: true})]]);
});

describe('a registration that an older server refuses', () => {
  const refusing = (...messages: string[]) => {
    const register = vi.spyOn(apiClient, 'register').mockResolvedValue({id: 'new'});
    for (const message of messages) register.mockRejectedValueOnce(new ApiError(message, 400));
    return register;
  };
  const details = {fullName: 'A B', ageConfirmed: true, consentVersion: '2', consentPurposes: ['votes']};

  test('is sent again without the details that the server names, one at a time', async () => {
    const register = refusing(
      'property consentPurposes should not exist, property AGECONFIRMED should not exist',
      'property consentPurposes should not exist',
    );
    expect(await registerMember(details, new IdempotencyKey())).toEqual({id: 'new'});
    expect(register.mock.calls.map(([sent]) => Object.keys(sent as object))).toEqual([
      ['fullName', 'ageConfirmed', 'consentVersion', 'consentPurposes'],
      ['fullName', 'consentVersion', 'consentPurposes'],
      ['fullName', 'consentVersion'],
    ]);
  });

  test('is sent again without the refused detail, also if an earlier try got no response', async () => {
    vi.spyOn(apiClient, 'request')
      .mockRejectedValueOnce(unreachableError())
      .mockRejectedValueOnce(new ApiError('property ageConfirmed should not exist', 400))
      .mockResolvedValue({id: 'new'});
    const key = new IdempotencyKey();
    await expect(registerMember(details, key)).rejects.toThrow(/^No answer came/);
    expect(await registerMember(details, key)).toEqual({id: 'new'});
  });

  test.each([
    ['names a detail that was not sent', new ApiError('scanAgreement is unknown', 400)],
    ['names another detail', new ApiError('fullName is too short', 400)],
    ['refuses for another reason', new ApiError('consentVersion', 409)],
  ])('fails if the server %s', async (_, error) => {
    const register = vi.spyOn(apiClient, 'register').mockRejectedValue(error);
    await expect(registerMember(details, new IdempotencyKey())).rejects.toBe(error);
    expect(register).toHaveBeenCalledTimes(1);
  });
});
