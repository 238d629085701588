import {cleanup, screen} from '@testing-library/react';
import {expect, onTestFinished, test, vi} from 'vitest';
import {page} from 'vitest/browser';
import {practice} from '../../server/testing';
import {openApp, openScreen, press, pressUntil, says} from '../app/testing';
import {toPushData} from '../core/push/push';
import {useAuthStore} from '../core/session/session';
import {cacheAnswer} from '../core/storage/cachedAnswers';
import {eventsPushTarget} from './entryPoints/eventsPushTarget';

test('a member takes the last place and gives it back, and the page is right even after a lost response', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  const event = server.world.events[1]!;
  openApp();
  await press('button', 'Events, you have a delegate pass');
  await press('button', /^Town hall, Meet the candidates/);
  await says('1 places left');
  server.trouble('lost', {path: `/api/events/me/${event.id}/rsvp`});
  await press('button', 'I’m going');
  await says('Going');
  expect(screen.queryByText(/^No answer came/)).toBeNull();
  expect(event.replies).toContain(amina.profile.id);
  await says('Full');
  await pressUntil('button', 'Cancel my reply', () => expect(event.replies).not.toContain(amina.profile.id));
  await says('I’m going');
});

test('a tap on "I’m going" doesn’t cancel a reply from another phone that only shows now', async () => {
  const server = practice();
  const {profile} = await server.signInAs('amina');
  const event = server.world.events[1]!;
  openScreen('EventOne', {eventId: event.id});
  const {x, y} = (await screen.findByRole('button', {name: 'I’m going'})).getBoundingClientRect();
  event.replies.push(profile.id);
  document.dispatchEvent(new Event('visibilitychange'));
  await vi.waitUntil(() => screen.queryByRole('button', {name: 'Cancel my reply'}), {interval: 1});
  (document.elementFromPoint(x + 40, y + 20) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(event.replies).toContain(profile.id);
});

test('the message that a reply has failed stays when somebody else replies meanwhile', async () => {
  const server = practice();
  await server.signInAs('amina');
  const event = server.world.events[1]!;
  const {navigation} = openScreen('EventOne', {eventId: event.id});
  await says('1 places left');
  event.replies.push('another');
  server.trouble('cut', {path: `/api/events/me/${event.id}/rsvp`});
  await press('button', 'I’m going');
  await says('Full');
  await says(/^No answer came/);
  navigation.navigate('EventOne', {eventId: 'event-4'});
  await says('Unity rally');
  expect(screen.queryByText(/^No answer came/)).toBeNull();
});

test('a full event offers the waiting list, a cancelled one takes no reply, and an unknown one isn’t found', async () => {
  const server = practice();
  await server.signInAs('esther');
  const {navigation} = openScreen('EventOne', {eventId: 'event-3'});
  await press('button', 'Join the waiting list');
  await says(/^You are on the waiting list/);
  navigation.navigate('EventOne', {eventId: 'event-6'});
  await says('This event was cancelled.');
  navigation.navigate('EventOne', {eventId: 'gone'});
  await says('Not in your list');
});

test('a member who waits for a place isn’t promised one any more once she is a delegate or the event is cancelled', async () => {
  const server = practice();
  const {profile} = await server.signInAs('esther');
  const event = server.world.events[2]!;
  openScreen('EventOne', {eventId: event.id});
  await press('button', 'Join the waiting list');
  await says(/^You are on the waiting list/);
  const pass = server.world.events[0]!.delegates[0]!;
  event.delegates.push({...pass, memberId: profile.id});
  document.dispatchEvent(new Event('visibilitychange'));
  await says('My pass');
  expect(screen.queryByText(/^You are on the waiting list/)).toBeNull();
  event.delegates = [];
  event.status = 'CANCELLED';
  document.dispatchEvent(new Event('visibilitychange'));
  await says('This event was cancelled.');
  expect(screen.queryByText(/^You are on the waiting list/)).toBeNull();
});

test('if the organisation doesn’t use events, their page says so, and offers no retry', async () => {
  const server = practice();
  await server.signInAs('amina');
  server.trouble('403', {path: '/api/events', times: Infinity});
  openScreen('EventsList');
  // Otherwise a screen reader would read only the title.
  expect((await screen.findByRole('alert')).textContent).toMatch(
    /^Your organisation has not switched this on/,
  );
  expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
});

test('a cached empty list isn’t shown as "No events yet"', async () => {
  const server = practice();
  await server.signInAs('amina');
  await cacheAnswer('events', []);
  server.trouble('cut', {path: '/api/events', times: 99});
  openScreen('EventsList');
  await says('Events did not load');
  expect(screen.queryByText('No events yet')).toBeNull();
});

test('a pass withdrawn while it is open disappears when the member returns to the app', async () => {
  const server = practice();
  await server.signInAs('amina');
  const pass = server.world.events[0]!.delegates[0]!;
  openScreen('EventPass', {eventId: 'event-1'});
  await says(pass.doorCode);
  pass.isRevoked = true;
  document.dispatchEvent(new Event('visibilitychange'));
  await says('Your pass did not load');
  expect(screen.queryByText(pass.doorCode)).toBeNull();
});

test('a notification about another pass replaces the pass that is open', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {events} = server.world;
  const pass = events[0]!.delegates[0]!;
  events[4]!.delegates.push({...pass, doorCode: '7K3M-9QTX'});
  const {navigation} = openScreen('EventPass', {eventId: 'event-1'});
  await says(pass.doorCode);
  navigation.navigate('EventPass', {eventId: 'event-5'});
  await says('7K3M-9QTX');
});

test('a pass whose token is too long for a QR code still shows its door code', async () => {
  const server = practice();
  await server.signInAs('amina');
  const pass = server.world.events[0]!.delegates[0]!;
  pass.token = 'x'.repeat(4000);
  openScreen('EventPass', {eventId: 'event-1'});
  await says(pass.doorCode);
});

test('a pass shows its whole code when the phone turns the page sideways', async () => {
  onTestFinished(() => page.viewport(414, 896));
  await practice().signInAs('amina');
  openScreen('EventPass', {eventId: 'event-1'});
  const code = await screen.findByLabelText('Your pass QR code');
  await page.viewport(740, 290);
  await expect.poll(() => code.getBoundingClientRect().bottom).toBeLessThan(290);
});

test('a pass opens without signal for its member, and for nobody else on that phone', async () => {
  const server = practice();
  const amina = await server.signInAs('amina');
  const {doorCode} = server.world.events[0]!.delegates[0]!;
  const open = () => {
    cleanup();
    openScreen('EventPass', {eventId: 'event-1'});
  };
  open();
  await says(doorCode);
  expect(screen.queryByText(/^No signal/)).toBeNull();

  server.trouble('cut', {times: 999});
  open();
  await says('No signal: this is the pass kept on your phone.');
  await says(doorCode);

  const {accessToken, refreshToken} = useAuthStore.getState();
  useAuthStore.getState().login({...amina.profile, id: 'another'}, accessToken!, refreshToken!);
  open();
  await says('Your pass did not load');
  expect(screen.queryByText(doorCode)).toBeNull();
});

test.each([
  [{screen: 'event.pass', eventId: '7'}, 'EventPass'],
  [{screen: 'event', eventId: '7'}, 'EventOne'],
  [{screen: 'event'}, undefined],
  [{screen: 'volunteer.leader'}, 'TeamShifts'],
  [{screen: 'volunteers'}, 'MyShifts'],
  [{screen: 'chat', eventId: '7'}, undefined],
])('the notification %j opens %s', (data, route) =>
  expect(eventsPushTarget(toPushData({data} as never))?.screen).toBe(route),
);
