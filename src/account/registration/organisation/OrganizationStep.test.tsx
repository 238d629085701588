import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../../server/testing';
import {field, openScreen, press} from '../../../app/testing';

test('a member who searches for another organisation doesn’t go on with the one chosen before', async () => {
  practice();
  openScreen('Register');
  await press('radio', /^Mbuyu Alliance/);
  const canContinue = () => screen.getByRole('button', {name: 'Continue'}).ariaDisabled !== 'true';
  await expect.poll(canContinue).toBe(true);
  await userEvent.type(await field('Search organisations'), 'Korongo');
  await expect.poll(canContinue).toBe(false);
  await press('radio', /^Korongo/);
  await expect.poll(canContinue).toBe(true);
});
