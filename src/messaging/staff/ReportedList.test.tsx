import {screen} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {sampleTalk} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import type {World} from '../../../server/world';
import {openScreen, press, says} from '../../app/testing';

afterEach(() => void vi.useRealTimers());

function reported(world: World, ...reasons: string[]) {
  const messages = world.chatMessages.filter(
    ({conversationId, gone}) => conversationId === sampleTalk.group && !gone,
  );
  world.chatReports = reasons.map((reason, index) => {
    const {id: messageId, senderId: reporterId, createdAt} = messages[index]!;
    return {id: index ? `report${index}` : 'report', messageId, reporterId, reason, createdAt};
  });
  return messages;
}

test('a report that was decided on is gone, also when the answer was lost', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('khadija');
  const [message] = reported(world, 'Spam');
  // The list asks by itself, too, which isn't meant here.
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  await says('Spam');
  trouble('lost', {path: '/api/chat/reports/report', times: 1});
  await press('button', 'Remove');
  await press('button', 'OK');
  await says('Nothing reported');
  expect(message!.gone).toBe('removed');
});

test('a report that moves up under a finger on its way takes no press', async () => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  const [, second] = reported(world, 'Spam', 'Abuse');
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  await says('Abuse');
  const {x, y, width, height} = screen.getAllByRole('button', {name: 'Remove'})[0]!.getBoundingClientRect();
  const tap = () => (document.elementFromPoint(x + width / 2, y + height / 2) as HTMLElement).click();
  tap();
  await vi.waitUntil(() => !screen.queryByText('Spam'), {interval: 1});
  tap();
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(second!.gone).toBeFalsy();
  await says('Abuse');
});
