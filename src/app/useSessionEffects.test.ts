import {renderHook} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {useAuthStore} from '../core/session/session';
import {useKYCStore} from '../identity/kycStore';
import {useSessionEffects} from './useSessionEffects';

// On a weak line the code of the polling station, which few members ever open, is long in coming.
vi.mock('../station/stationMode', () => new Promise(() => {}));

test('at sign-out the identity check goes at once, before the next member can have begun hers', async () => {
  await practice().signInAs('amina');
  renderHook(useSessionEffects);
  useKYCStore.getState().setSelfie('file:///selfie.jpg');
  useAuthStore.getState().logout();
  await expect.poll(() => useKYCStore.getState().selfieUri).toBeNull();
});
