import {screen} from '@testing-library/react';
import {AccessibilityInfo} from 'react-native';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, press, pressUntil, says} from '../../app/testing';
import {unreachableError} from '../../core/api/ApiError';
import {volunteerApi} from './volunteerApi';

test('a volunteer checks in once although the response is lost, and out again', async () => {
  const server = practice();
  await server.signInAs('amina');
  const mine = server.world.volunteering.team.shifts[0]!.assignments[0]!;
  openScreen('MyShifts');
  await says('3 h');
  await says('Done · 3 h');
  await says('Check-in opens 2 h before');
  server.trouble('lost', {path: `/api/volunteers/me/assignments/${mine.id}`});
  await press('button', 'Check in');
  await screen.findByRole('button', {name: 'Check out'});
  // An error would say "Try again", but the button that was pressed would now check her out.
  expect(screen.queryByText(/^No answer came/)).toBeNull();
  await pressUntil('button', 'Check out', () => expect(mine.checkOutAt).not.toBeNull());
  await says('Done · 0 min');
});

test.each([
  ['MyShifts', 'amina', 0, 'Check in', 'Check out'],
  ['TeamShifts', 'omondi', 1, 'In, Grace Atieno Owuor', 'Out, Grace Atieno Owuor'],
] as const)(
  'on %s, a check-in that somebody else has just done doesn’t become a check-out',
  async (...row) => {
    const [name, member, place, checkIn, checkOut] = row;
    const server = practice();
    await server.signInAs(member);
    const assignment = server.world.volunteering.team.shifts[0]!.assignments[place]!;
    openScreen(name);
    const {x, y} = (await screen.findByRole('button', {name: checkIn})).getBoundingClientRect();
    Object.assign(assignment, {status: 'CHECKED_IN', checkInAt: new Date().toISOString()});
    document.dispatchEvent(new Event('visibilitychange'));
    await vi.waitUntil(() => screen.queryByRole('button', {name: checkOut}), {interval: 1});
    (document.elementFromPoint(x + 40, y + 20) as HTMLElement).click();
    await new Promise(resolve => setTimeout(resolve, 500));
    expect(assignment.checkOutAt).toBeNull();
  },
);

test('a lead who is about to check somebody in checks in nobody else when the people of the shift change', async () => {
  const server = practice();
  await server.signInAs('omondi');
  const {assignments} = server.world.volunteering.team.shifts[0]!;
  openScreen('TeamShifts');
  const {x, y} = (
    await screen.findAllByRole('button', {name: 'In, Amina Wekesa Barasa'})
  )[0]!.getBoundingClientRect();
  assignments.shift();
  document.dispatchEvent(new Event('visibilitychange'));
  const amina = () => screen.queryAllByRole('button', {name: 'In, Amina Wekesa Barasa'});
  await vi.waitUntil(() => amina().length === 1, {interval: 1});
  (document.elementFromPoint(x + 40, y + 20) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(assignments[0]!.checkInAt).toBeNull();
});

test('a member signs up with what she can do, and sees her shifts', async () => {
  const server = practice();
  const brian = await server.signInAs('brian');
  const {route} = openScreen('MyShifts');
  await press('button', 'Volunteer');
  await press('checkbox', 'Driving');
  await press('checkbox', 'First aid');
  await press('checkbox', 'Driving');
  await press('checkbox', 'Weekends');
  expect((await screen.findByRole('button', {name: 'Sign up'})).ariaDisabled).toBe('true');
  await press('checkbox', /may use my phone number/);
  await press('button', 'Sign up');
  await says('No shifts yet');
  expect(route()?.name).toBe('MyShifts');
  expect(server.world.volunteering.volunteers.at(-1)).toMatchObject({
    memberId: brian.profile.id,
    skills: ['FIRST_AID'],
    availability: ['WEEKENDS'],
  });
});

test('a member who opens another page while she signs up finds her shifts when she returns', async () => {
  const server = practice();
  await server.signInAs('brian');
  const {navigation} = openScreen('VolunteerSignUp');
  await press('checkbox', /may use my phone number/);
  server.trouble('slow', {path: '/api/volunteers/me'});
  await press('button', 'Sign up');
  navigation.navigate('EventsList');
  await expect.poll(() => server.world.volunteering.volunteers).toHaveLength(4);
  await new Promise(resolve => setTimeout(resolve, 300));
  navigation.goBack();
  await says('No shifts yet');
});

test('the lead of a team checks its people in and out, and a screen reader announces each', async () => {
  const say = vi.spyOn(AccessibilityInfo, 'announceForAccessibility');
  const server = practice();
  await server.signInAs('omondi');
  const grace = server.world.volunteering.team.shifts[0]!.assignments[1]!;
  openScreen('TeamShifts');
  await says('3 people');
  await says('Did not come');
  await press('button', 'In, Grace Atieno Owuor');
  await expect.poll(() => say.mock.lastCall).toEqual(['Grace Atieno Owuor checked in']);
  await pressUntil('button', 'Out, Grace Atieno Owuor', () => expect(grace.checkOutAt).not.toBeNull());
});

test('the message of a failed check-in stays beside its person when somebody else checks in meanwhile', async () => {
  const server = practice();
  await server.signInAs('omondi');
  const [first, grace] = server.world.volunteering.team.shifts[0]!.assignments;
  openScreen('TeamShifts');
  await screen.findByRole('button', {name: 'In, Grace Atieno Owuor'});
  Object.assign(first!, {status: 'CHECKED_IN', checkInAt: new Date().toISOString()});
  server.trouble('cut', {path: '/api/volunteers'});
  await press('button', 'In, Grace Atieno Owuor');
  await screen.findByRole('button', {name: /^Out, /});
  await says(/^No answer came/);
  expect(grace!.checkInAt).toBeNull();
});

test('the message of a failed check-in stays when the lead changes another shift meanwhile', async () => {
  const server = practice();
  await server.signInAs('amina');
  openScreen('MyShifts');
  await screen.findByRole('button', {name: 'Check in'});
  server.world.volunteering.team.shifts[1]!.location = 'Town hall';
  server.trouble('cut', {path: '/api/volunteers/me/assignments'});
  await press('button', 'Check in');
  await says(/Town hall$/);
  await says(/^No answer came/);
});

test('a team’s lead reads that her list failed to reload after a check-in', async () => {
  const server = practice();
  await server.signInAs('omondi');
  const grace = server.world.volunteering.team.shifts[0]!.assignments[1]!;
  openScreen('TeamShifts');
  await screen.findByRole('button', {name: 'In, Grace Atieno Owuor'});
  vi.spyOn(volunteerApi, 'myTeams').mockRejectedValueOnce(unreachableError());
  await press('button', 'In, Grace Atieno Owuor');
  await says('Your team did not load');
  expect(grace.checkInAt).not.toBeNull();
  await press('button', 'Retry');
  await screen.findByRole('button', {name: 'Out, Grace Atieno Owuor'});
});

test.each([
  ['Your team did not load', '/api/volunteers/lead'],
  [/^No answer came/, '/api/volunteers/lead/assignments'],
])(
  'a lead who taps just as the message "%s" moves her people down checks out nobody else',
  async (message, path) => {
    const server = practice();
    await server.signInAs('omondi');
    const {assignments} = server.world.volunteering.team.shifts[0]!;
    const arrived = {status: 'ASSIGNED', checkInAt: new Date().toISOString(), checkOutAt: null} as const;
    for (const {profile} of server.world.members.slice(0, 8))
      assignments.push({id: profile.id, memberId: profile.id, ...arrived});
    openScreen('TeamShifts');
    const {x, y} = (await screen.findAllByRole('button', {name: /^Out, /})).at(-1)!.getBoundingClientRect();
    server.trouble('cut', {path});
    if (path.endsWith('assignments')) await press('button', 'In, Grace Atieno Owuor');
    else document.dispatchEvent(new Event('visibilitychange'));
    await vi.waitUntil(() => screen.queryByText(message), {interval: 1});
    (document.elementFromPoint(x + 40, y + 20) as HTMLElement).click();
    await new Promise(resolve => setTimeout(resolve, 500));
    expect(assignments.filter(({checkOutAt}) => checkOutAt)).toEqual([]);
  },
);

test('"My shifts" disappears from the settings when the organisation has no volunteers any more', async () => {
  const server = practice();
  await server.signInAs('amina');
  const {navigation} = openScreen('SettingsMain');
  await screen.findByRole('button', {name: /^My shifts/});
  server.trouble('403', {path: '/api/volunteers/me'});
  navigation.navigate('EventsList');
  await says('National delegates’ conference');
  navigation.goBack();
  await expect.poll(() => screen.queryByRole('button', {name: /^My shifts/})).toBeNull();
});

test('a member who opens an old notification about her team reads that she doesn’t lead one now', async () => {
  const server = practice();
  await server.signInAs('amina');
  openScreen('TeamShifts');
  await says('You do not lead a team now.');
});
