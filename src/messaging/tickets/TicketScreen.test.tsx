import {expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {openTicket} from '../../../server/messaging/tickets';
import {practice} from '../../../server/testing';
import {field, hears, openScreen, press, says} from '../../app/testing';

test('after a lost response, the reply shows at once, and if the ticket was closed, the page says so at once', async () => {
  const {world, signInAs, trouble} = practice();
  const {profile} = await signInAs('amina');
  const about = {subject: 'My ballot', category: 'VOTING', priority: 'MEDIUM', body: 'It stays shut.'};
  const ticket = openTicket(world, profile.id, about);
  // Without polling, which would also reload the page.
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  openScreen('TicketDetail', {id: ticket.id});
  const reply = await field('Reply to support');
  await userEvent.type(reply, 'Still shut.');
  trouble('lost', {path: `/api/support/tickets/mine/${ticket.id}/messages`, times: 1});
  await press('button', 'Send');
  await says('Still shut.');
  await expect.poll(() => reply).toHaveProperty('value', '');

  await userEvent.type(reply, 'Thank you.');
  ticket.status = 'CLOSED';
  await press('button', 'Send');
  await says('This ticket is closed.');
  await says('Copy your text');
});

test('on a slow connection, the page polls again only after the last response', async () => {
  const {world, signInAs, trouble, requestsTo} = practice();
  const {profile} = await signInAs('amina');
  const about = {subject: 'My ballot', category: 'VOTING', priority: 'MEDIUM', body: 'It stays shut.'};
  const {id} = openTicket(world, profile.id, about);
  const path = `/api/support/tickets/mine/${id}`;
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  openScreen('TicketDetail', {id});
  await field('Reply to support');
  const requestCount = () => requestsTo(path).length;
  trouble('slow', {path, seconds: 0.5});
  vi.advanceTimersByTime(60_000);
  await new Promise(resolve => setTimeout(resolve, 700));
  expect(requestCount()).toBe(2);
  const requestCountLater = () => {
    vi.advanceTimersByTime(20_000);
    return requestCount();
  };
  await expect.poll(requestCountLater).toBeGreaterThan(2);
});

test('a new answer to an open ticket is announced', async () => {
  const {world, signInAs} = practice();
  const {profile} = await signInAs('amina');
  const about = {subject: 'My ballot', category: 'VOTING', priority: 'MEDIUM', body: 'It stays shut.'};
  const ticket = openTicket(world, profile.id, about);
  openScreen('TicketDetail', {id: ticket.id});
  await field('Reply to support');
  ticket.messages.push({...ticket.messages[0]!, id: 'answer', body: 'It opens at six.', byMember: false});
  document.dispatchEvent(new Event('visibilitychange'));
  await hears('New message from Support desk: It opens at six.');
});
