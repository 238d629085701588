import {screen, waitFor} from '@testing-library/react';
import {NativeModules} from 'react-native';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../../server/testing';
import {openScreen, press, pressUntil, says} from '../../../app/testing';
import {STORAGE_KEY} from '../../../core/queue/jobQueue';
import {agent, expectSaved, fakeCamera, postingId, returnToApp} from '../testing';

test('a form’s photo that is saved while another page covers the camera can’t be sent twice', async () => {
  fakeCamera();
  await practice().signInAs('amina');
  await agent().load();
  const {navigation, route} = openScreen('AgentFormCamera', {race: 'GOVERNOR', postingId});
  await pressUntil('button', 'Take photo', () => screen.getByRole('button', {name: 'Send anyway'}));
  const storage = Promise.withResolvers<void>();
  void navigator.locks.request(STORAGE_KEY, () => storage.promise);
  await press('button', 'Send anyway');
  navigation.navigate('AgentIncidents');
  await says('Report a problem');
  storage.resolve();
  await expectSaved('mon.form', 1);
  expect(route()?.name).toBe('AgentIncidents');
  navigation.goBack();
  await waitFor(() => expect(route()?.name).toBe('AgentForm'));
});

test('what checks a form’s photo is kept ready while the agent sees the camera', async () => {
  fakeCamera();
  vi.useFakeTimers({toFake: ['setInterval', 'clearInterval']});
  const start = vi.spyOn(NativeModules.QMVisionModule!, 'startLineCounter').mockResolvedValue(undefined);
  const starts = () => start.mock.calls.length;
  const startsWithinAMinute = () => {
    start.mockClear();
    vi.advanceTimersByTime(59_000);
    return starts();
  };
  await practice().signInAs('amina');
  await agent().load();
  openScreen('AgentFormCamera', {race: 'GOVERNOR', postingId});
  await expect.poll(starts).toBe(1);
  expect(startsWithinAMinute()).toBe(1);

  const visibility = vi.spyOn(document, 'visibilityState', 'get').mockReturnValue('hidden');
  returnToApp();
  await expect.poll(startsWithinAMinute).toBe(0);
  visibility.mockRestore();
  returnToApp();
  await expect.poll(starts).toBe(1);

  await pressUntil('button', 'Take photo', () => screen.getByRole('button', {name: 'Send anyway'}));
  await expect.poll(startsWithinAMinute).toBe(0);
  screen.getAllByRole('button', {name: 'Retake'})[0]!.click();
  await expect.poll(starts).toBe(1);
});
