import {cleanup, fireEvent, screen, waitFor} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {field, openScreen, press, says} from '../../app/testing';

test('after a lost answer the member sends again, and the desk has her message once', async () => {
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

test('an announcement that wasn’t to go to everyone still isn’t when its writer comes back', async () => {
  await practice().signInAs('khadija');
  const open = () => openScreen('ChatCompose', {kind: 'ANNOUNCEMENT'});
  open();
  await press('checkbox', 'Everyone');
  await says(/ · Ward$/);
  cleanup();
  open();
  await says(/ · Ward$/);
});

test('whatever a notification carries, the page opens', async () => {
  await practice().signInAs('khadija');
  openScreen('NewMessage', {subject: 7 as never});
  expect(((await field('Subject')) as HTMLInputElement).value).toBe('');
  cleanup();
  openScreen('ChatCompose', {kind: 'PARTY' as never});
  await says('New group');
});
