import {expect, test} from 'vitest';
import {filterPlaces, findPlace, sortedPlaces} from './places';

const counties = sortedPlaces(
  ['TAITA   TAVETA', "MURANG'A", 'ELGEYO/MARAKWET', 'HOMA BAY', 'NAIROBI CITY', 'THARAKA NITHI', ' '].map(
    (name, index) => ({code: String(index), name, population: 1}),
  ),
);

test('a server’s list is tidied and sorted, and loses what is no place', () => {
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
])('%s is found as %s', (stored, name) => expect(findPlace(counties, stored)?.name).toBe(name));

test('a search finds names that hold all its words', () => {
  expect(filterPlaces(counties, ' ci  nai').map(({name}) => name)).toEqual(['Nairobi City']);
  expect(filterPlaces(counties, '  ')).toHaveLength(counties.length);
});
