import {NativeModules} from 'react-native';
import {expect, test, vi} from 'vitest';
import {practice} from '../../../server/testing';
import {API_BASE_URL} from '../build/config';
import {brandSlug, currentBrand, loadBrand, lockedOrganization, poweredByLine, readBrand} from './brand';

const buildFor = (orgSlug: string) =>
  vi.spyOn(NativeModules.QMDeviceModule, 'getConstants').mockReturnValue({orgSlug} as never);

test.each([
  ['a-party', 'a-party'],
  ['Party', null],
  ['-party', null],
  ['p'.repeat(63), 'p'.repeat(63)],
  ['p'.repeat(64), null],
])('a build for the slug %j is branded for %j', (built, slug) => {
  buildFor(built);
  expect(brandSlug()).toBe(slug);
});

test.each([
  [{theme: {primary: '#123456'}}, {primary: '#00B894'}],
  [
    {whiteLabel: true, theme: {primary: '#123456'}},
    {primary: '#123456', accent: '#F4B400'},
  ],
  [{logoUrl: ' /logo.png '}, {logoUrl: `${API_BASE_URL}/logo.png`}],
  [{logoUrl: '//elsewhere.example/logo.png'}, {logoUrl: null}],
  [{logoUrl: 'http://elsewhere.example/logo.png'}, {logoUrl: null}],
  [{name: 'A Party'}, {name: 'A Party', shortName: 'A Party', organizationId: null}],
])('the site record %j is read as %j', (site, brand) => {
  expect(readBrand({slug: 'a-party', ...site}, 'a-party')).toMatchObject(brand);
  expect(readBrand({slug: 'another', ...site}, 'a-party')).toBeNull();
});

test('a build for one organisation shows its name, and lets nobody choose another', async () => {
  const {world} = practice();
  const {id, name, slug, type} = world.organisations[0]!;
  expect(await loadBrand()).toBeNull();
  expect(lockedOrganization([])).toBeNull();
  expect(poweredByLine()).toBeNull();

  buildFor(slug);
  expect(lockedOrganization([{id, name, type}])).toEqual([]);
  await loadBrand();
  expect(currentBrand()).toMatchObject({slug, name, organizationId: id});
  expect(lockedOrganization([{id: 'other'}])).toEqual([{id, name, type}]);
  expect(poweredByLine()).toBe('Powered by Quillmere');
});
