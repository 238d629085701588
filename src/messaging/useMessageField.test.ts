import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, expect, test} from 'vitest';
import {practice} from '../../server/testing';
import {unreachableError} from '../core/api/ApiError';
import {switchToMember, switchToOfficer} from '../core/session/officersTablet';
import {useMessageField} from './useMessageField';

afterEach(cleanup);

test('a text that couldn’t be sent while a voter used an officer’s tablet is back in its field when the officer returns', async () => {
  await practice().signInAs('muthoni');
  const {result} = renderHook(() => useMessageField('a ticket', []));
  const {promise, reject} = Promise.withResolvers<unknown>();
  act(() => result.current.setText('The seal is broken'));
  await act(async () => void result.current.send(() => promise));
  switchToMember();
  await act(async () => reject(new Error('Not sent')));
  act(switchToOfficer);
  expect(result.current).toMatchObject({text: 'The seal is broken', underway: null, canSend: true});
});

test.each([
  ['Tuko 5', ''],
  ['Tuko 5\nNa wewe?', 'Na wewe?'],
  ['Tuko 50', 'Tuko 50'],
])('once "Tuko 5" turns out to have arrived, "%s" in the field becomes "%s"', async (typed, remaining) => {
  await practice().signInAs('amina');
  const arrived = {mine: true, body: 'Tuko 5', createdAt: '2026-12-24T10:00:00Z'};
  const {result, rerender} = renderHook(messages => useMessageField('a conversation', messages), {
    initialProps: [] as (typeof arrived)[],
  });
  act(() => result.current.setText('Tuko 5'));
  await act(async () => void (await result.current.send(() => Promise.reject(unreachableError()))));
  act(() => result.current.setText(typed));
  rerender([arrived]);
  expect(result.current).toMatchObject({text: remaining, error: null});
});
