import {act, renderHook} from '@testing-library/react';
import {expect, test} from 'vitest';
import {practice} from '../../server/testing';
import {turnToMember, turnToOfficer} from '../core/session/createUntil';
import {useWriting} from './useWriting';

test('what an officer was sending as her tablet turned to a member has its answer when the tablet is hers again', async () => {
  await practice().signInAs('muthoni');
  const {result} = renderHook(() => useWriting('a ticket', []));
  const {promise, reject} = Promise.withResolvers<unknown>();
  act(() => result.current.setText('The seal is broken'));
  await act(async () => void result.current.send(() => promise));
  turnToMember();
  await act(async () => reject(new Error('Not sent')));
  act(turnToOfficer);
  expect(result.current).toMatchObject({text: 'The seal is broken', underway: null, canSend: true});
});
