import {act, renderHook} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {IdCardReader} from './cardRead/IdCardReader';
import {EMPTY_FORM, type IdForm} from './cardRead/IdForm';
import type {Registration} from './memberRegistration';
import {useCreateAccount} from './useCreateAccount';

const PATH = '/api/auth/register-member';
const form: IdForm = {
  ...EMPTY_FORM,
  fields: {
    ...EMPTY_FORM.fields,
    fullName: 'Chepkoech Hassan',
    idNumber: '243524307',
    dateOfBirth: '1987-01-12',
    documentFrontUrl: '/public/files/front',
    documentBackUrl: '/public/files/back',
  },
};

const closeAlert = () => document.querySelector<HTMLElement>('.qm-alert button')?.click();
afterEach(closeAlert);

function setUp() {
  const server = practice();
  server.world.settings.phoneRequired = false;
  const cardReader = new IdCardReader();
  cardReader.store.setState({form});
  const registration: Registration = {
    organizationId: server.world.organisations[0]!.id,
    form,
    votingPlace: {constituency: '', ward: ''},
    ticked: ['membership_register', 'identity_verification', 'elections_and_receipts'],
    draft: {
      phone: '0722111222',
      phoneConfirmed: true,
      phoneToken: '',
      pin: '',
      pinAgain: '',
      email: 'hassan@example.org',
      password: 'Kiberenge1',
      confirmPassword: 'Kiberenge1',
      dateOfBirth: null,
    },
    signsInByEmail: true,
    isAdult: true,
  };
  const onPhoneUnconfirmed = vi.fn();
  const {result} = renderHook(() =>
    useCreateAccount({photoFolder: 'registration', cardReader, onPhoneUnconfirmed}),
  );
  const create = async (changes: Partial<Registration> = {}) => {
    await act(() => result.current.handleRegister({...registration, ...changes}));
    const message = document.querySelector('.qm-alert div')?.textContent;
    closeAlert();
    return message;
  };
  return {...server, cardReader, registration, result, create, onPhoneUnconfirmed};
}

test('trying again after a lost response sends the same request, even if the server has read more of the card in the meantime', async () => {
  const {trouble, world, cardReader, result, create} = setUp();
  const members = world.members.length;
  trouble('lost', {path: PATH});
  expect(await create()).toMatch(/^No answer yet.*may be done already/);
  cardReader.store.setState({
    check: {status: 'agreed'},
    form: {...form, fields: {...form.fields, county: 'KISUMU'}},
  });
  expect(await create()).toBeUndefined();
  expect(result.current.isCreated).toBe(true);
  expect(world.members).toHaveLength(members + 1);
});

test('after a change by the member, or after a refusal, a new request is sent', async () => {
  const {trouble, world, create, registration} = setUp();
  trouble('lost', {path: PATH});
  await create();
  expect(await create({votingPlace: {constituency: 'Seme', ward: ''}})).toMatch(/already has an account/);

  world.members.pop();
  expect(await create({votingPlace: {constituency: 'Seme', ward: ''}})).toBeUndefined();
  expect(world.members.at(-1)?.profile.email).toBe(registration.draft.email);
});

test('a member whose phone confirmation has expired confirms her phone again', async () => {
  const {world, create, onPhoneUnconfirmed} = setUp();
  world.settings.phoneRequired = true;
  expect(await create()).toMatch(/Confirm it again/);
  expect(onPhoneUnconfirmed).toHaveBeenCalled();
});
