import {screen} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../../server/testing';
import {openScreen, says} from '../../app/testing';
import {checkPage, pageAddress, readPageRequest} from './page';

test('the address of an election’s command centre contains the access token, encoded for a URL', () => {
  expect(pageAddress('https://admin.example', 'e1', 'a+b/c=')).toBe(
    'https://admin.example/embed/command-center/e1?token=a%2Bb%2Fc%3D',
  );
  expect(pageAddress('https://admin.example', 'e1', null)).not.toContain('?');
});

test.each([
  ['{"action":"close"}', 'close'],
  [{action: 'token'}, 'token'],
  ['{"action":"open"}', null],
  ['close', null],
  [null, null],
])('the message %j from the command centre asks for: %j', (message, request) =>
  expect(readPageRequest(message)).toBe(request),
);

test('a page that the site doesn’t have is reported with its status', async () => {
  const {world, trouble} = practice();
  const address = (id: string) => pageAddress(location.origin, id, null);
  await checkPage(address(world.elections[0]!.id));
  await expect(checkPage(address('none'))).rejects.toMatchObject({status: 404});
  trouble('cut', {path: '/embed', times: 2});
  await expect(checkPage(address(world.elections[0]!.id))).rejects.toThrow();
});

test('a member whom the site doesn’t admit to the command centre is offered no retry', async () => {
  const {signInAs, trouble, world} = practice();
  await signInAs('amina');
  trouble('403', {path: '/embed', times: Infinity});
  openScreen('CommandCenter', {electionId: world.elections[0]!.id});
  await says(/^Your organisation has not switched this on/);
  expect(screen.queryByRole('button', {name: 'Retry'})).toBeNull();
});
