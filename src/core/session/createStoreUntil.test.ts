import {AccessibilityInfo} from 'react-native';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {createStoreUntil} from './createStoreUntil';
import {switchToMember, switchToOfficer} from './officersTablet';
import {useAuthStore} from './session';

const nobody = () => ({of: 'nobody'});
const stores = {
  session: createStoreUntil<{of: string}>('signOut')(nobody),
  person: createStoreUntil<{of: string}>('nextPerson')(nobody),
  phone: createStoreUntil<{of: string}>('appEnds')(nobody),
};
const owners = () => Object.values(stores).map(store => store.getState().of);
const fillAll = (of: string) => Object.values(stores).forEach(store => void store.setState({of}));

test('the next member on a phone finds nothing of the one before, even if that one hadn’t signed out', async () => {
  const {signInAs} = practice();
  await signInAs('amina');
  fillAll('Amina');
  useAuthStore.getState().changeProfile({fullName: 'Amina Barasa'});
  expect(owners()).toEqual(['Amina', 'Amina', 'Amina']);
  await signInAs('brian');
  expect(owners()).toEqual(['nobody', 'nobody', 'Amina']);
  fillAll('Brian');
  useAuthStore.getState().logout();
  expect(owners()).toEqual(['nobody', 'nobody', 'Brian']);
});

test('the last announcement to a member’s screen reader is deleted when she signs out', async () => {
  await practice().signInAs('amina');
  AccessibilityInfo.announceForAccessibility('1. Achieng Kinyua');
  const spoken = () => document.querySelector('[aria-live]')!.textContent;
  await expect.poll(spoken).toBe('1. Achieng Kinyua');
  useAuthStore.getState().logout();
  expect(spoken()).toBe('');
});

test('a member at an officer’s tablet finds nothing of the officer or the member before; the officer’s own state comes back', async () => {
  await practice().signInAs('muthoni');
  fillAll('Muthoni');
  for (const member of ['Amina', 'Brian']) {
    switchToMember();
    expect(stores.person.getState().of).toBe('nobody');
    stores.person.setState({of: member});
  }
  switchToOfficer();
  switchToOfficer();
  expect(owners()).toEqual(['Muthoni', 'Muthoni', 'Muthoni']);

  switchToMember();
  useAuthStore.getState().logout();
  switchToOfficer();
  expect(stores.person.getState().of).toBe('nobody');
});
