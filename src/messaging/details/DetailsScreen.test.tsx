import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {sampleTalk} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';

test('who was taken out of a group is gone from its people, also when the answer was lost', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('khadija');
  openScreen('ChatInfo', {id: sampleTalk.group});
  await says('Group · 5 people');
  trouble('lost', {path: `/api/chat/conversations/${sampleTalk.group}/participants`, times: 1});
  await press('button', 'Remove Amina Wekesa Barasa');
  await press('button', 'Remove');
  await press('button', 'OK');
  await says('Group · 4 people');
  expect(screen.queryByText('Amina Wekesa Barasa')).toBeNull();
});
