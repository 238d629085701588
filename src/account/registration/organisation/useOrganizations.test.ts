import {act, renderHook, waitFor} from '@testing-library/react';
import {NativeModules} from 'react-native';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../../server/testing';
import {useOrganizations} from './useOrganizations';

test('an app built for one organisation has already selected it, with or without the list', async () => {
  const {world, trouble} = practice();
  const {name, slug} = world.organisations[1]!;
  vi.spyOn(NativeModules.QMDeviceModule, 'getConstants').mockReturnValue({orgSlug: slug} as never);
  trouble('503', {times: 2});
  const {result} = renderHook(useOrganizations);
  // Without the brand, the app doesn't know for which organisation it was built.
  await waitFor(() => expect(result.current.hasFailed).toBe(true));
  trouble('503', {path: '/api/public/organizations'});
  await act(() => result.current.reload());
  expect(result.current.organizations.map(organization => organization.name)).toEqual([name]);
  expect(result.current.chosen?.name).toBe(name);
});
