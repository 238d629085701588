import {expect, test} from 'vitest';
import {tr} from '../../../i18n';
import '../../texts/registration';
import {organizationsNamed, readOrganization, typeWords} from './PublicOrganization';

test('organisations are found by any part of their name or by its initials, and their types are shown in words', () => {
  const [party, club] = [{id: 1, name: 'Mbuyu Alliance', type: 'POLITICAL_PARTY'}, {type: 'YOUTH_CLUB'}].map(
    readOrganization,
  );
  expect(organizationsNamed([party!, club!], 'UYU Alliance ')).toEqual([party]);
  expect(organizationsNamed([party!, club!], 'ma')).toEqual([party]);
  expect(organizationsNamed([party!, club!], '')).toHaveLength(2);
  expect([party!, club!, {type: ''}].map(({type}) => typeWords(type, tr))).toEqual([
    'Political party',
    'Youth club',
    'Organisation',
  ]);
});
