import {cleanup, render, screen, waitFor} from '@testing-library/react';
import {useEffect, useLayoutEffect, useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, onTestFinished, test} from 'vitest';
import {page, userEvent} from 'vitest/browser';
import {practice} from '../../../server/testing';
import {ApiError} from '../../core/api/ApiError';
import {DateField} from './DateField';
import {PlaceFields} from './PlaceFields';
import type {PlaceChoice} from './places';
import {usePlaceList} from './usePlaceList';

afterEach(cleanup);
const press = async (name: string) => (await screen.findByRole('button', {name})).click();

function Places({county = ''}) {
  const [value, setValue] = useState<PlaceChoice>({county, constituency: 'Old', ward: 'Old'});
  return (
    <SafeAreaProvider>
      <PlaceFields value={value} onChange={setValue} onRespell={setValue} />
      <output>{Object.values(value).join(', ')}</output>
    </SafeAreaProvider>
  );
}
const chosen = () => screen.getByRole('status').textContent;

test('county, constituency and ward are picked in turn, and another county clears the other two', async () => {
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

test('a place without a list is typed, and a name from the card takes the spelling of the list', async () => {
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

test('a list that arrives just as a second form renders is shown in both forms', async () => {
  const list = Promise.withResolvers<unknown>();
  const List = ({onDrawn}: {onDrawn?: () => void}) => {
    useLayoutEffect(() => onDrawn?.(), [onDrawn]);
    return <li>{usePlaceList('c:new', () => list.promise).status}</li>;
  };
  const Forms = () => {
    const [hasSecond, setHasSecond] = useState(false);
    useEffect(() => void setTimeout(() => setHasSecond(true)), []);
    return [<List key="1" />, hasSecond && <List key="2" onDrawn={() => list.resolve([])} />];
  };
  render(<Forms />);
  await waitFor(() => expect(screen.getAllByText('empty')).toHaveLength(2));
});

test.each([
  [
    'that the organisation doesn’t offer counts as empty, so that the member types her place',
    'module_required',
    'empty',
  ],
  ['that is refused for a moment can be loaded again', 'forbidden', 'failed'],
])('a list %s', async (_, code, status) => {
  const refusal = new ApiError('Not allowed.', 403, code);
  const List = () => <li>{usePlaceList(`c:${code}`, () => Promise.reject(refusal)).status}</li>;
  render(<List />);
  await screen.findByText(status);
});

test('a birthday is picked by tapping the year, the month and the day', async () => {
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

test('in landscape the list of months opens at its top, however far down the chosen year was', async () => {
  await page.viewport(640, 320);
  onTestFinished(() => page.viewport(414, 896));
  render(
    <SafeAreaProvider>
      <DateField label="Date of birth" value="" onChange={() => {}} newestYear={2007} />
    </SafeAreaProvider>,
  );
  await press('Date of birth: Choose the date');
  (await screen.findByRole('button', {name: '1960'})).scrollIntoView();
  await press('1960');
  const january = await screen.findByRole('button', {name: 'January 1960'});
  expect(january.getBoundingClientRect().top).toBeGreaterThan(0);
});
