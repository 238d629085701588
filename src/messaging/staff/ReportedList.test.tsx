import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {sampleTalk} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';
import {POLL_MS} from '../polling';

test('a report that was decided on is gone, also when the answer was lost', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('khadija');
  const message = world.chatMessages.find(({conversationId}) => conversationId === sampleTalk.group)!;
  const [reporterId, createdAt] = [message.senderId, message.createdAt];
  world.chatReports = [{id: 'report', messageId: message.id, reporterId, reason: 'Spam', createdAt}];
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  await says('Spam');
  trouble('lost', {path: '/api/chat/reports/report', times: 1});
  await press('button', 'Remove');
  await press('button', 'OK');
  // Sooner than the list asks by itself.
  await screen.findByText('Nothing reported', {}, {timeout: POLL_MS / 2});
  expect(message.gone).toBe('removed');
  expect(screen.queryByText('Spam')).toBeNull();
});
