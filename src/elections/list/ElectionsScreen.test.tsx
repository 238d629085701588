import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {openApp, press, says} from '../../app/testing';

test('a search doesn’t hide the open elections at the next visit to the tab', async () => {
  await practice().signInAs('amina');
  openApp();
  await press('tab', /^Elections/);
  await press('button', 'Search elections');
  await userEvent.type(await screen.findByPlaceholderText('Search elections'), 'elders');
  await expect.poll(() => screen.queryByText('Open now')).toBeNull();
  await press('tab', 'Home');
  await press('button', /^Elections, \d/);
  await says('Open now');
});
