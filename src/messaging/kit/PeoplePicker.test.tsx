import {screen} from '@testing-library/react';
import {expect, test, vi} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {field, openScreen} from '../../app/testing';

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
