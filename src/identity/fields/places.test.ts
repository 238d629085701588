import {expect, test} from 'vitest';
import {filterPlaces, findPlace, sortedPlaces} from './places';

const counties = sortedPlaces(
  ['TAITA   TAVETA', "MURANG'A", 'ELGEYO/MARAKWET', 'HOMA BAY', 'NAIROBI CITY', 'THARAKA NITHI', ' '].map(
    (name, index) => ({code: String(index), name, population: 1}),
  ),
);

test('the server’s list is tidied and sorted, and entries that are no places are left out', () => {
  expect(counties.map(({name}) => name)).toEqual([
    'Elgeyo/Marakwet',
    'Homa Bay',
    "Murang'a",
    'Nairobi City',
    'Taita Taveta',
    'Tharaka Nithi',
  ]);
  expect(sortedPlaces({items: []})).toEqual([]);
  expect(sortedPlaces([{code: 1, name: 'Embu'}, null])).toEqual([]);
});

test.each([
  ['NAIROBI', 'Nairobi City'],
  ['Nairobi County', 'Nairobi City'],
  ['Tharaka-Nithi', 'Tharaka Nithi'],
  ['Nairobi City County', undefined],
  ['County', undefined],
  [undefined, undefined],
])('the place %s is found as %s', (stored, name) => expect(findPlace(counties, stored)?.name).toBe(name));

test('a search finds names that contain all its words, also in another spelling', () => {
  const found = (search: string) => filterPlaces(counties, search).map(({name}) => name);
  expect(found(' ci  nai')).toEqual(['Nairobi City']);
  expect(found('Muranga ')).toEqual(["Murang'a"]);
  expect(found('murang’a')).toEqual(["Murang'a"]);
  expect(found('Homab')).toEqual(['Homa Bay']);
  expect(found('Tharaka-Nithi')).toEqual(['Tharaka Nithi']);
  expect(found('nairobi co')).toEqual(['Nairobi City']);
  expect(found('Nairobi City County')).toEqual(['Nairobi City']);
  expect(found('47')).toEqual([]);
  expect(found('  ')).toHaveLength(counties.length);
});
