import {AccessibilityInfo} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {useKYCStore} from '../kycStore';

afterEach(() => {
  useKYCStore.getState().reset();
});

test.each([
  ['KYCResult', 'Verified'],
  ['KYCHome', 'You are verified'],
  ['VerificationStatus', 'Verified'],
] as const)(
  'while %s is open, a screen reader announces the officer’s decision once',
  async (page, outcome) => {
    const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
    const {world, signInAs, allAnswered} = practice();
    const {profile} = await signInAs('chebet');
    openScreen(page);
    await says(/^(Sent · checks finished|With the officer)$/);
    world.verificationSessions.find(({memberId}) => memberId === profile.id)!.status = 'COMPLETED';
    // The member's profile changes later than the session, as on a slow connection.
    await press('button', 'Refresh');
    await new Promise(resolve => setTimeout(resolve, 500));
    await allAnswered();
    profile.kycStatus = 'VERIFIED';
    await press('button', 'Refresh');
    await expect
      .poll(() => say.mock.calls)
      .toEqual([[expect.stringMatching(`^${outcome}\\. .* approved your identity`)]]);
  },
);
