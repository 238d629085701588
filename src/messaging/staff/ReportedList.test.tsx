import {afterEach, expect, test, vi} from 'vitest';
import {sampleTalk} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {openScreen, press, says} from '../../app/testing';

afterEach(() => void vi.useRealTimers());

test('a report that was decided on is gone, also when the answer was lost', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('khadija');
  const message = world.chatMessages.find(({conversationId}) => conversationId === sampleTalk.group)!;
  const [reporterId, createdAt] = [message.senderId, message.createdAt];
  world.chatReports = [{id: 'report', messageId: message.id, reporterId, reason: 'Spam', createdAt}];
  // The list asks by itself, too, which isn't meant here.
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  await says('Spam');
  trouble('lost', {path: '/api/chat/reports/report', times: 1});
  await press('button', 'Remove');
  await press('button', 'OK');
  await says('Nothing reported');
  expect(message.gone).toBe('removed');
});
