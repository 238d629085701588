import {act, render, screen} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {expect, test} from 'vitest';
import {userEvent} from 'vitest/browser';
import {practice} from '../../../../server/testing';
import {useT} from '../../../i18n';
import {EMPTY_FIELDS} from '../cardRead/IdForm';
import {type NewMember, useNewMember} from '../useNewMember';
import {detailsView} from './DetailsStep';

let member: NewMember;
function Details() {
  const {t} = useT();
  member = useNewMember('details', () => {});
  return <SafeAreaProvider>{detailsView(member, t).content}</SafeAreaProvider>;
}

test('what the server reads from the card doesn’t mix with what the member is about to type', async () => {
  practice();
  render(<Details />);
  const [subCounty, location] = ['Sub-county', 'Location'].map(label => screen.getByLabelText(label));
  await userEvent.click(subCounty!);
  const {cardReader} = member.card;
  const fields = {...EMPTY_FIELDS, subCounty: 'WESTLANDS', location: 'KANGEMI'};
  act(() => cardReader.store.setState({form: {fields, origin: {}}}));
  expect(location).toHaveProperty('value', 'KANGEMI');
  await userEvent.keyboard('Westlands');
  expect(subCounty).toHaveProperty('value', 'Westlands');
  expect(cardReader.currentForm().fields.subCounty).toBe('Westlands');

  // A field that she leaves as it was shows what was read.
  await userEvent.click(location!);
  act(() => cardReader.setFrontField('location', 'KANGEMI EAST'));
  expect(location).toHaveProperty('value', 'KANGEMI');
  await userEvent.click(subCounty!);
  expect(location).toHaveProperty('value', 'KANGEMI EAST');
});
