import {act, cleanup, renderHook} from '@testing-library/react';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {ApiError, unreachableError} from '../core/api/ApiError';
import {now, nowIso} from '../core/clock';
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
  const arrived = {mine: true, body: 'Tuko 5', createdAt: nowIso()};
  const {result, rerender} = renderHook(messages => useMessageField('a conversation', messages), {
    initialProps: [] as (typeof arrived)[],
  });
  act(() => result.current.setText('Tuko 5'));
  await act(async () => void (await result.current.send(() => Promise.reject(unreachableError()))));
  act(() => result.current.setText(typed));
  rerender([arrived]);
  expect(result.current).toMatchObject({text: remaining, error: null});
});

test('deleting an unsent text also removes its error', async () => {
  await practice().signInAs('amina');
  const {result} = renderHook(() => useMessageField('a conversation', []));
  act(() => result.current.setText('Sawa'));
  await act(async () => void (await result.current.send(() => Promise.reject(new ApiError('Closed', 403)))));
  act(() => result.current.setText('Saw'));
  expect(result.current.error).toContain('Closed');
  act(() => result.current.setText(''));
  expect(result.current.error).toBeNull();
});

test('the error about a chosen file disappears when the member goes on writing, or leaves the page', async () => {
  await practice().signInAs('amina');
  const open = () => renderHook(() => useMessageField('a conversation', []));
  const {result, unmount} = open();
  act(() => result.current.setFileError('Not a PDF'));
  act(() => result.current.setText('Sawa'));
  expect(result.current.error).toBeNull();
  act(() => result.current.setFileError('Not a PDF'));
  expect(result.current.error).toBe('Not a PDF');
  unmount();
  expect(open().result.current.error).toBeNull();
});

test('a text that got no response stays in its field if only an older message has the same words', async () => {
  await practice().signInAs('amina');
  const older = {mine: true, body: 'Sawa', createdAt: new Date(now() - 60_000).toISOString()};
  const {result, rerender} = renderHook(messages => useMessageField('a conversation', messages), {
    initialProps: [] as (typeof older)[],
  });
  act(() => result.current.setText('Sawa'));
  await act(async () => void (await result.current.send(() => Promise.reject(unreachableError()))));
  rerender([older]);
  expect(result.current.text).toBe('Sawa');
  // The text may have arrived at the first try although the second one also got no response.
  const arrived = {...older, createdAt: nowIso()};
  vi.setSystemTime(now() + 60_000);
  await act(async () => void (await result.current.send(() => Promise.reject(unreachableError()))));
  rerender([older, arrived]);
  expect(result.current.text).toBe('');
});
