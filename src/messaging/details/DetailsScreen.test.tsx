import {screen, waitFor} from '@testing-library/react';
import {expect, onTestFinished, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {field, openScreen, press, says} from '../../app/testing';
import {EMPTY_ANSWER} from '../../core/readers';
import {chatApi} from '../chatApi';

test('a person removed from a group disappears from its list of people, also when the response was lost', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('khadija');
  openScreen('ChatInfo', {id: sampleConversationId.group});
  await says('Group · 5 people');
  trouble('lost', {path: `/api/chat/conversations/${sampleConversationId.group}/participants`, times: 1});
  await press('button', 'Remove Amina Wekesa Barasa');
  await press('button', 'Remove');
  await press('button', 'OK');
  await says('Group · 4 people');
  expect(screen.queryByText('Amina Wekesa Barasa')).toBeNull();
});

test('the conversation stays in view when the server confirms a change without sending the conversation', async () => {
  await practice().signInAs('khadija');
  const {updateConversation} = chatApi;
  const change = vi
    .spyOn(chatApi, 'updateConversation')
    .mockImplementation((...change) => updateConversation(...change).then(() => EMPTY_ANSWER));
  onTestFinished(() => change.mockRestore());
  openScreen('ChatInfo', {id: sampleConversationId.group});
  await press('button', 'Close');
  await says('Group · 5 people · Closed');
});

test('people chosen for a group stay chosen until they are in it, also when responses are lost', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('khadija');
  openScreen('ChatInfo', {id: sampleConversationId.group});
  await press('button', 'Add people');
  await userEvent.type(await field('Find people'), 'mutua brian');
  await press('checkbox', /^Brian/);
  trouble('cut', {path: `/api/chat/conversations/${sampleConversationId.group}/participants`});
  await press('button', 'Add 1');
  await press('button', 'OK');
  trouble('lost', {path: `/api/chat/conversations/${sampleConversationId.group}/participants`});
  await press('button', 'Add 1');
  await press('button', 'OK');
  await says('Group · 6 people');
  expect(screen.queryByRole('button', {name: 'Add 1'})).toBeNull();
});

test('the error of a failed search for people disappears with the searched name', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('khadija');
  openScreen('ChatInfo', {id: sampleConversationId.group});
  await press('button', 'Add people');
  trouble('503', {path: '/api/chat/people'});
  await userEvent.fill(await field('Find people'), 'Brian');
  await says(/^Quillmere is busy/);
  await userEvent.clear(await field('Find people'));
  await waitFor(() => expect(screen.queryByText(/^Quillmere is busy/)).toBeNull());
});
