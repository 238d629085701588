import {screen} from '@testing-library/react';
import {beforeAll, expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {field, openScreen, press} from '../../app/testing';
import {watchDoubleTaps} from '../../platform/doubleTapGuard';

beforeAll(() => watchDoubleTaps());

test('a person whom a longer search moves under the finger isn’t chosen', async () => {
  const {world, signInAs} = practice();
  const {profile} = await signInAs('khadija');
  const [first, second] = world.members.filter(
    ({state, profile: {id, organizationId}}) =>
      state === 'ACTIVE' && id !== profile.id && organizationId === profile.organizationId,
  );
  first!.profile.fullName = 'Wanjiru Kamau';
  second!.profile.fullName = 'Wanjiku Otieno';
  openScreen('ChatCompose', {kind: 'DIRECT'});
  await userEvent.type(await field('Find people'), 'Wanji');
  const {x, y} = (await screen.findByRole('checkbox', {name: /^Wanjiru/})).getBoundingClientRect();
  await userEvent.keyboard('ku');
  await vi.waitUntil(() => !screen.queryByRole('checkbox', {name: /^Wanjiru/}), {interval: 1});
  (document.elementFromPoint(x + 60, y + 30) as HTMLElement).click();
  await new Promise(resolve => setTimeout(resolve, 500));
  expect(screen.queryByRole('button', {name: /Wanjiku/})).toBeNull();
});

const chosen = () => screen.queryAllByRole('button', {name: /Remove$/}).map(({ariaLabel}) => ariaLabel);

test('a double tap on a person doesn’t choose the one above, whom it moves under the finger', async () => {
  const {world, signInAs} = practice();
  await signInAs('khadija');
  for (const [index, name] of ['Wanjiru Kamau', 'Wanjiku Otieno'].entries()) {
    world.members[index]!.profile.fullName = name;
  }
  openScreen('ChatCompose', {kind: 'DIRECT'});
  await userEvent.type(await field('Find people'), 'Wanji');
  await userEvent.dblClick(await screen.findByRole('checkbox', {name: /^Wanjiku/}));
  expect(chosen()).toEqual(['Wanjiku Otieno. Remove']);
});

test('a double tap on a chosen person removes only her', async () => {
  await practice().signInAs('khadija');
  openScreen('ChatCompose', {kind: 'GROUP'});
  for (const name of ['Brian', 'Grace']) {
    await userEvent.fill(await field('Find people'), name);
    await press('checkbox', new RegExp(`^${name}`));
  }
  await userEvent.dblClick(await screen.findByRole('button', {name: /^Brian.*Remove$/}));
  expect(chosen()).toEqual(['Grace Atieno Owuor. Remove']);
});
