import {currentLang} from '../../../i18n';
import {asRecord} from '../../readers';
import {rejectEmpty} from '../answers';
import type {HttpClient} from '../HttpClient';
import type {IdempotencyKey} from '../IdempotencyKey';

/** Signing in, the PIN, the member's record, consent and data protection. */
export const accountEndpoints = (client: HttpClient) => ({
  login: (email: string, password: string) => client.request('POST', '/auth/login', {email, password}),
  loginWithPin: (phone: string, pin: string) => client.request('POST', '/auth/login-pin', {phone, pin}),
  forgotPassword: (email: string, key: IdempotencyKey) =>
    client.callOnce(key, 'POST', '/auth/forgot-password', {email}),
  changePassword: (body: {currentPassword: string; newPassword: string}, key: IdempotencyKey) =>
    client.callOnce(key, 'POST', '/auth/change-password', body),
  sendOtp: (phone: string) =>
    client
      .call('POST', '/auth/send-otp', {phone, language: currentLang()}, {returnRefusal: true})
      .then(rejectEmpty),
  verifyOtp: (phone: string, code: string, key: IdempotencyKey) =>
    client.askOnce(key, 'POST', '/auth/verify-otp', {phone, code}),
  getRegistrationConfig: async () => {
    try {
      return asRecord(rejectEmpty(await client.request('GET', '/auth/registration-config')));
    } catch {
      return {phoneRequired: true, devMode: false};
    }
  },
  forgotPin: (phone: string) => client.request('POST', '/auth/pin/forgot', {phone}),
  verifyPinResetCode: (phone: string, code: string, key: IdempotencyKey) =>
    client.askOnce(key, 'POST', '/auth/pin/verify-code', {phone, code}),
  resetPin: (resetToken: string, pin: string, key: IdempotencyKey) =>
    client.callOnce(key, 'POST', '/auth/pin/reset', {resetToken, pin}),
  getPinStatus: () => client.request('GET', '/auth/pin').then(rejectEmpty),
  setPin: (body: {pin: string; currentPin?: string; currentPassword?: string}, key: IdempotencyKey) =>
    client.callOnce(key, 'POST', '/auth/pin', body),

  getProfile: () => client.request('GET', '/users/me'),
  updateProfile: (changes: Record<string, unknown>) => client.change('PATCH', '/users/me', changes),
  deleteAccount: () => client.change('DELETE', '/users/me'),
  exportMyData: () => client.request('GET', '/users/me/export').then(rejectEmpty),
  signOutOtherSessions: () => client.change('POST', '/users/me/sign-out-others'),
  getMyConsent: () => client.request('GET', '/users/me/consent'),
  acceptConsent: (version: unknown, purposes: unknown) =>
    client.change('POST', '/users/me/consent', {version, purposes}),
  withdrawConsent: () => client.change('POST', '/users/me/consent/withdraw'),
  getMyDataRequests: () => client.request('GET', '/privacy/me/requests'),
  submitDataRequest: (type: string, details: string, key: IdempotencyKey) =>
    client.callOnce(key, 'POST', '/privacy/me/requests', {
      type,
      channel: 'APP',
      ...(details ? {details} : {}),
    }),
});
