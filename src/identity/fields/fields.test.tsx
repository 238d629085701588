import {cleanup, render, screen} from '@testing-library/react';
import {useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {DateField} from './DateField';
import {PlaceFields} from './PlaceFields';
import type {PlaceChoice} from './places';

afterEach(cleanup);
const press = async (name: string) => (await screen.findByRole('button', {name})).click();

function Places({county = ''}) {
  const [value, setValue] = useState<PlaceChoice>({county, constituency: 'Old', ward: 'Old'});
  return (
    <SafeAreaProvider>
      <PlaceFields value={value} onChange={setValue} />
      <output>{Object.values(value).join(', ')}</output>
    </SafeAreaProvider>
  );
}
const chosen = () => screen.getByRole('status').textContent;

test('places are picked from county to ward, and another county empties what lay in the old one', async () => {
  const {trouble, requestsTo} = practice();
  trouble('503', {path: '/api/public/geo'});
  render(<Places />);
  await press('County: Choose your county');
  await press('Try again');
  await userEvent.type(await screen.findByLabelText('Search by name'), 'mom');
  await press('Mombasa');
  expect(chosen()).toBe('Mombasa, , ');
  await press('Constituency: Choose your constituency');
  await press('Nyali');
  await press('Ward: Choose your ward');
  await press('Kongowea');
  expect(chosen()).toBe('Mombasa, Nyali, Kongowea');

  await press('County: Mombasa');
  await press('Mombasa');
  expect(chosen()).toBe('Mombasa, Nyali, Kongowea');
  await press('County: Mombasa');
  await press('Kiambu');
  expect(chosen()).toBe('Kiambu, , ');
  expect(requestsTo('/api/public/geo/counties')).toHaveLength(2);
});

test('where there is no list the member types, and a name from the card becomes the list’s', async () => {
  practice();
  render(<Places county="EMBU COUNTY" />);
  await screen.findByRole('button', {name: 'County: Embu'});
  await userEvent.fill(await screen.findByLabelText('Ward'), 'Kirimari');
  expect(chosen()).toBe('Embu, Old, Kirimari');
  await press('County: Embu');
  await userEvent.fill(await screen.findByLabelText('Search by name'), 'Atlantis');
  await press('Type it instead');
  expect(await screen.findByLabelText('County')).toHaveProperty('value', 'Embu');
});

test('a birthday is tapped: year, month, day', async () => {
  const days: string[] = [];
  render(
    <SafeAreaProvider>
      <DateField
        label="Date of birth"
        value="2000-03-05"
        onChange={day => days.push(day)}
        newestYear={2007}
      />
    </SafeAreaProvider>,
  );
  await press('Date of birth: 5 March 2000');
  expect((await screen.findByRole('button', {name: '2000'})).getAttribute('aria-pressed')).toBe('true');
  await press('2001');
  await press('February 2001');
  expect(screen.queryByRole('button', {name: '29 February 2001'})).toBeNull();
  await press('Back');
  await press('February 2001');
  await press('28 February 2001');
  expect(days).toEqual(['2001-02-28']);
});
