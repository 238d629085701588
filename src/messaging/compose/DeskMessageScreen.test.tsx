import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {field, openScreen, press, says} from '../../app/testing';
import {AsyncStorage} from '../../platform/AsyncStorage';
import {fetchUnreadCounts} from '../unreadCounts';

test('a message sent again after a lost response reaches the desk once', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('amina');
  const {route} = openScreen('NewMessage', {subject: 'About: Primaries'});
  expect(((await field('Subject')) as HTMLInputElement).value).toBe('About: Primaries');
  expect(screen.getByRole('button', {name: 'Send'}).getAttribute('aria-disabled')).toBe('true');

  fireEvent.change(await field('Message'), {target: {value: ' Where do I vote? '}});
  trouble('lost', {path: '/api/chat/desk'});
  await press('button', 'Send');
  await says(/^No answer came, so it may have been sent/);
  await press('button', 'Send');
  await waitFor(() => expect(route()?.name).toBe('Conversation'));
  await says('Where do I vote?');
  expect(world.conversations.filter(({title}) => title === 'About: Primaries')).toHaveLength(1);
});

test.each([
  ['a refusal disappears', '403', /^Not sent/, 0],
  ['the warning that it may have been sent stays', 'lost', /^No answer came/, 1],
] as const)('once a form is changed, %s', async (_, kind, words, left) => {
  const {signInAs, trouble} = practice();
  await signInAs('amina');
  openScreen('NewMessage');
  const message = await field('Message');
  fireEvent.change(message, {target: {value: 'Where?'}});
  trouble(kind, {path: '/api/chat/desk'});
  await press('button', 'Send');
  await says(words);
  fireEvent.change(message, {target: {value: 'Where do I vote?'}});
  expect(screen.queryAllByText(words)).toHaveLength(left);
});

test.each([
  ['offers help with the app', '503', 1],
  ['offers no help with the app if the organisation uses no tickets', '403', 0],
] as const)('the form for a message %s', async (_, kind, links) => {
  const {signInAs, trouble} = practice();
  await signInAs('amina');
  trouble(kind, {path: '/api/support'});
  await fetchUnreadCounts();
  // A lost response doesn't change what the phone knows.
  trouble('cut', {path: '/api/support'});
  await fetchUnreadCounts();
  openScreen('NewMessage');
  await field('Message');
  expect(screen.queryAllByRole('button', {name: /^A problem with the app/})).toHaveLength(links);
});

test('"Next" on the keyboard leads from the subject to the message', async () => {
  await practice().signInAs('amina');
  openScreen('NewMessage');
  const subject = await field('Subject');
  subject.focus();
  fireEvent.keyDown(subject, {key: 'Enter'});
  await waitFor(async () => expect(document.activeElement).toBe(await field('Message')));
});

test('when a message arrives while another page covers its form, the new conversation replaces the form', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('amina');
  const {navigation, route} = openScreen('NewMessage');
  fireEvent.change(await field('Message'), {target: {value: 'Where do I vote?'}});
  trouble('slow', {path: '/api/chat/desk', seconds: 1});
  await press('button', 'Send');
  navigation.navigate('Receipts');
  await new Promise(resolve => setTimeout(resolve, 2000));
  expect(route()?.name).toBe('Receipts');
  navigation.goBack();
  await waitFor(() => expect(route()?.name).toBe('Conversation'));
  await says('Where do I vote?');
});

test.each([
  ['is still being sent', false],
  ['has been sent meanwhile', true],
])('returning to a form that %s leads to the message', async (_, isSent) => {
  const {signInAs, requestsTo} = practice();
  await signInAs('amina');
  const {fetch} = globalThis;
  const connection = Promise.withResolvers<void>();
  globalThis.fetch = async (input, init) => {
    if (String(input).endsWith('/chat/desk')) await connection.promise;
    return fetch(input, init);
  };
  const {navigation, route} = openScreen('Receipts');
  await waitFor(() => expect(navigation.isReady()).toBe(true));
  navigation.navigate('NewMessage');
  fireEvent.change(await field('Message'), {target: {value: 'Where do I vote?'}});
  await press('button', 'Send');
  navigation.goBack();
  await waitFor(() => expect(screen.queryByLabelText('Message')).toBeNull());
  const letRequestArrive = async () => {
    connection.resolve();
    await expect.poll(() => requestsTo('/api/chat/desk')[0]?.status).toBe(200);
  };
  if (isSent) await letRequestArrive();
  navigation.navigate('NewMessage');
  // Text added now wouldn't be sent.
  if (!isSent) expect(await field('Message')).toHaveProperty('readOnly', true);
  await letRequestArrive();
  await waitFor(() => expect(route()?.name).toBe('Conversation'));
});

test('a form that was being sent when the phone ended the app is filled in again, and makes one message', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('amina');
  openScreen('NewMessage');
  fireEvent.change(await field('Subject'), {target: {value: 'My station'}});
  fireEvent.change(await field('Message'), {target: {value: 'Where do I vote?'}});
  trouble('stalled', {path: '/api/chat/desk'});
  await press('button', 'Send');
  const conversations = () => world.conversations.filter(({title}) => title === 'My station');
  await expect.poll(conversations).toHaveLength(1);
  cleanup();
  // Signing in clears the app's memory, as a restart does.
  await signInAs('amina');
  const {route} = openScreen('NewMessage');
  await says(/^No answer came, so it may have been sent/);
  expect(await field('Message')).toHaveProperty('value', 'Where do I vote?');
  await press('button', 'Send');
  await waitFor(() => expect(route()?.name).toBe('Conversation'));
  expect(conversations()).toHaveLength(1);
  cleanup();
  openScreen('NewMessage');
  expect(await field('Message')).toHaveProperty('value', '');
});

test('the form closes if the server’s response has no id for the new conversation', async () => {
  await practice().signInAs('amina');
  const {fetch} = globalThis;
  globalThis.fetch = async (input, init) =>
    String(input).endsWith('/chat/desk') ? new Response(null, {status: 201}) : fetch(input, init);
  const {navigation, route} = openScreen('Receipts');
  await waitFor(() => expect(navigation.isReady()).toBe(true));
  navigation.navigate('NewMessage');
  fireEvent.change(await field('Message'), {target: {value: 'Where do I vote?'}});
  await press('button', 'Send');
  await waitFor(() => expect(route()?.name).toBe('Receipts'));
});

test('an announcement for some areas is still not for everyone when its writer returns', async () => {
  const {signInAs} = practice();
  await signInAs('khadija');
  const open = () => openScreen('ChatCompose', {kind: 'ANNOUNCEMENT'});
  open();
  fireEvent.change(await field('Title'), {target: {value: 'Rally'}});
  await press('checkbox', 'Everyone');
  await says(/ · Ward$/);
  cleanup();
  open();
  await says(/ · Ward$/);
  cleanup();
  // Signing in clears the app's memory, as a restart does.
  await signInAs('khadija');
  // The server sends the writer's areas before the phone has read her draft.
  const {getItem} = AsyncStorage;
  const reading = vi.spyOn(AsyncStorage, 'getItem').mockImplementation(async key => {
    await screen.findByRole('checkbox', {name: 'Everyone'});
    return getItem(key);
  });
  open();
  await screen.findByDisplayValue('Rally');
  await screen.findByRole('checkbox', {name: 'Everyone', checked: false});
  reading.mockRestore();
});

test('a long name is shown whole when choosing a person', async () => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  const name = 'Christopher Ochieng Odhiambo Wasonga';
  world.members[0]!.profile.fullName = name;
  openScreen('ChatCompose', {kind: 'DIRECT'});
  fireEvent.change(await field('Find people'), {target: {value: 'Christopher'}});
  const {scrollWidth, clientWidth} = await says(name);
  expect(scrollWidth).toBe(clientWidth);
});

test.each([
  ['0700 000 002', '+254700000002'],
  ['0700000002', '0700000002'],
])('%s finds the person whose number is stored as %s', async (typed, phone) => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  world.members.find(({profile}) => profile.phone === '+254700000002')!.profile.phone = phone;
  openScreen('ChatCompose', {kind: 'DIRECT'});
  fireEvent.change(await field('Find people'), {target: {value: typed}});
  await screen.findByRole('checkbox', {name: /^Brian/});
});

test('the name of the next person for a group replaces that of the last one', async () => {
  await practice().signInAs('khadija');
  openScreen('ChatCompose', {kind: 'GROUP'});
  for (const name of ['Brian', 'Grace']) {
    await userEvent.click(await field('Find people'));
    await userEvent.keyboard(name);
    await userEvent.click(await screen.findByRole('checkbox', {name: new RegExp(`^${name}`)}));
  }
});

test('the page opens whatever a notification carries', async () => {
  await practice().signInAs('khadija');
  openScreen('NewMessage', {subject: 7 as never});
  expect(((await field('Subject')) as HTMLInputElement).value).toBe('');
  cleanup();
  openScreen('ChatCompose', {kind: 'PARTY' as never});
  await says('New group');
});
