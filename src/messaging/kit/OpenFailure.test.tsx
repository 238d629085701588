import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, says} from '../../app/testing';

test.each([
  ['Conversation', "Couldn't open this conversation"],
  ['ChatInfo', "Couldn't load this"],
  ['TicketDetail', "Couldn't open this ticket"],
] as const)('the page %s offers a retry after a failure, but not after a refusal', async (page, title) => {
  const {signInAs, trouble, endTrouble} = practice();
  await signInAs('amina');
  trouble('503', {path: '/api', times: Infinity});
  openScreen(page, {id: 'unknown'});
  await says(title);
  endTrouble();
  screen.getByRole('button', {name: 'Retry'}).click();
  await says(/does not exist/);
  // Otherwise a screen reader would say only "Loading".
  expect(screen.getByRole('alert').textContent).toMatch(/does not exist/);
  expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
});
