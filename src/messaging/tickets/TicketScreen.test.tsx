import {afterEach, expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {openTicket} from '../../../server/messaging/tickets';
import {practice} from '../../../server/testing';
import {field, hears, openScreen, press, says} from '../../app/testing';

afterEach(() => void vi.useRealTimers());

test('what became of a reply shows at once, also when its answer was lost or the ticket has closed', async () => {
  const {world, signInAs, trouble} = practice();
  const {profile} = await signInAs('amina');
  const about = {subject: 'My ballot', category: 'VOTING', priority: 'MEDIUM', body: 'It stays shut.'};
  const ticket = openTicket(world, profile.id, about);
  // The page asks by itself, too, which isn't meant here.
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

test('on a slow line the page asks again only once the last answer has come', async () => {
  const {world, signInAs, trouble, requestsTo} = practice();
  const {profile} = await signInAs('amina');
  const about = {subject: 'My ballot', category: 'VOTING', priority: 'MEDIUM', body: 'It stays shut.'};
  const {id} = openTicket(world, profile.id, about);
  const path = `/api/support/tickets/mine/${id}`;
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  openScreen('TicketDetail', {id});
  await field('Reply to support');
  const asked = () => requestsTo(path).length;
  trouble('slow', {path, seconds: 0.5});
  vi.advanceTimersByTime(60_000);
  await new Promise(resolve => setTimeout(resolve, 700));
  expect(asked()).toBe(2);
  const askedLater = () => {
    vi.advanceTimersByTime(20_000);
    return asked();
  };
  await expect.poll(askedLater).toBeGreaterThan(2);
});

test('an answer that comes while she waits for it is said aloud', async () => {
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
