import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import type {World} from '../../../server/world';
import {openScreen, press, says} from '../../app/testing';
import {untilDrawn} from '../../ui/testing';

function reportMessages(world: World, ...reasons: string[]) {
  const messages = world.chatMessages.filter(
    ({conversationId, gone}) => conversationId === sampleConversationId.group && !gone,
  );
  world.chatReports = reasons.map((reason, index) => {
    const {id: messageId, senderId: reporterId, createdAt} = messages[index]!;
    return {id: index ? `report${index}` : 'report', messageId, reporterId, reason, createdAt};
  });
  return messages;
}

test('a report that was decided on disappears, also when the response was lost', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('khadija');
  const [message] = reportMessages(world, 'Spam');
  // Without polling, which would also reload the list.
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

test('if the organisation doesn’t use reports, their page says so, and offers no retry', async () => {
  const {signInAs, trouble} = practice();
  await signInAs('khadija');
  trouble('403', {path: '/api/chat/reports', times: Infinity});
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  await says(/^Your organisation has not switched this on/);
  expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
});

test('a moderator sees the whole text of a reported message', async () => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  const [message] = reportMessages(world, 'Abuse');
  message!.body = `${'We meet at the hall at nine. '.repeat(12)}And now the threat.`;
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  const {scrollHeight, clientHeight} = await says(message!.body);
  expect(scrollHeight).toBe(clientHeight);
});

/** Returns a function that taps where a button is now, whatever is there later. */
function tapperAt(button: HTMLElement) {
  const {x, y, width, height} = button.getBoundingClientRect();
  return () => (document.elementFromPoint(x + width / 2, y + height / 2) as HTMLElement).click();
}

test('a report that moves up under the finger ignores the tap', async () => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  const [, second] = reportMessages(world, 'Spam', 'Abuse');
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  await says('Abuse');
  const remove = screen.getAllByRole('button', {name: 'Remove'})[0]!;
  const tapThere = tapperAt(remove);
  remove.click();
  await vi.waitUntil(() => !screen.queryByText('Spam'), {interval: 1});
  tapThere();
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(second!.gone).toBeFalsy();
  await says('Abuse');
});

test('a report that moves down under the finger at the end of the page ignores the tap', async () => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  reportMessages(world, 'Abuse');
  const [report] = world.chatReports;
  for (const id of ['1', '2', '3', '4', '5', '6'])
    world.chatReports.unshift({...report!, id, reason: 'Spam'});
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  (await says('Abuse')).scrollIntoView();
  // Reports that have just appeared ignore taps for a moment, too.
  await new Promise(resolve => setTimeout(resolve, 500));
  await untilDrawn();
  const keep = screen.getAllByRole('button', {name: 'Keep'}).at(-1)!;
  const tapThere = tapperAt(keep);
  keep.click();
  await vi.waitUntil(() => !screen.queryByText('Abuse'), {interval: 1});
  tapThere();
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(world.chatReports).toHaveLength(6);
});

test('a new report that appears under the finger ignores the tap', async () => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  const [first, second] = reportMessages(world, 'Spam');
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  const tapThere = tapperAt(await screen.findByRole('button', {name: 'Remove'}));
  world.chatReports.unshift({...world.chatReports[0]!, id: 'new', messageId: second!.id, reason: 'Abuse'});
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.waitUntil(() => screen.queryByText('Abuse'), {interval: 1});
  tapThere();
  await new Promise(resolve => setTimeout(resolve, 500));
  expect([first!.gone, second!.gone]).toEqual([null, null]);
});

test('a report’s buttons stay disabled while its decision is being sent, also when another report is settled first', async () => {
  const {world, signInAs, trouble} = practice();
  await signInAs('khadija');
  reportMessages(world, 'Spam', 'Abuse');
  openScreen('ChatStaff');
  await press('radio', 'Reported');
  await says('Abuse');
  trouble('slow', {path: '/api/chat/reports/report1', seconds: 60});
  for (const remove of screen.getAllByRole('button', {name: 'Remove'})) remove.click();
  await vi.waitUntil(() => !screen.queryByText('Spam'));
  expect(screen.getByRole('button', {name: 'Keep'})).toHaveProperty('ariaDisabled', 'true');
});
