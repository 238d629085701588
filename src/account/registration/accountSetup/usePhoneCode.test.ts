import {act, renderHook} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../../server/testing';
import {usePhoneCode} from './usePhoneCode';

test('a code and its confirmation are valid only for the number that the code was sent to', async () => {
  const {world} = practice();
  const {result} = renderHook(usePhoneCode);
  const phoneCode = () => result.current;
  const type = (phone: string) => act(() => phoneCode().setPhone(phone));
  const sendCode = () => act(() => phoneCode().handleSendOtp());
  const confirm = async (code: string) => {
    act(() => phoneCode().setCode(code));
    await act(() => phoneCode().handleVerifyOtp());
  };

  type('0722 111 223');
  await sendCode();
  expect([phoneCode().codeSentTo, phoneCode().secondsToResend]).toEqual(['+254722111223', 60]);
  type('0722 111 222');
  expect([phoneCode().codeSentTo, phoneCode().secondsToResend]).toEqual([null, 0]);
  await sendCode();

  for (const wrong of ['00000', '1', '']) {
    await confirm(wrong);
    expect(phoneCode().message).toBe('Please enter the 6-digit code');
  }
  const {code} = world.codes.at(-1)!;
  await confirm(String((Number(code) + 1) % 1_000_000).padStart(6, '0'));
  expect([phoneCode().message, phoneCode().token]).toEqual([
    'That is not the code we texted. Check it and try again.',
    '',
  ]);
  await confirm(code);
  expect(world.confirmedPhones.at(-1)).toMatchObject({phone: '+254722111222', token: phoneCode().token});

  const {token} = phoneCode();
  type('0722 111 224');
  expect([phoneCode().token, phoneCode().codeSentTo]).toEqual(['', null]);
  // A digit changed by mistake and corrected needs no new code.
  type('0722 111 222');
  expect(phoneCode().token).toBe(token);
});

test('after a lost response, the member can type the code or ask for another at once', async () => {
  const {world, trouble} = practice();
  const {result} = renderHook(usePhoneCode);
  act(() => result.current.setPhone('0722 111 222'));
  // An earlier code, which was wrong.
  act(() => result.current.setCode('000000'));
  trouble('lost', {path: '/api/auth/send-otp'});
  await act(() => result.current.handleSendOtp());
  expect(result.current).toMatchObject({
    code: '',
    codeSentTo: '+254722111222',
    isSendConfirmed: false,
    secondsToResend: 0,
  });
  act(() => result.current.setCode(world.codes.at(-1)!.code));
  await act(() => result.current.handleVerifyOtp());
  expect(result.current.token).not.toBe('');
});

test('after too many wrong codes, the member can ask for a new one at once', async () => {
  const {world} = practice();
  const {result} = renderHook(usePhoneCode);
  act(() => result.current.setPhone('0722 111 222'));
  await act(() => result.current.handleSendOtp());
  const wrong = world.codes.at(-1)!.code === '111111' ? '222222' : '111111';
  for (let tries = 0; tries < 6; tries++) {
    expect(result.current.secondsToResend).toBeGreaterThan(0);
    act(() => result.current.setCode(wrong));
    await act(() => result.current.handleVerifyOtp());
  }
  expect(result.current.message).toBe('This code has expired. Ask for a new one.');
  expect(result.current.secondsToResend).toBe(0);
});

test('if the phone’s clock is set back, the member needn’t wait longer for the next code', async () => {
  practice();
  const {result} = renderHook(usePhoneCode);
  act(() => result.current.setPhone('0722 111 222'));
  await act(() => result.current.handleSendOtp());
  vi.useFakeTimers({toFake: ['Date'], now: Date.now() - 3_600_000});
  await expect.poll(() => result.current.secondsToResend).toBe(0);
});
