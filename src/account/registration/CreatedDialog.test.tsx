import {render, screen} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test} from 'vitest';
import {page} from 'vitest/browser';
import {useLangStore} from '../../i18n';
import {CreatedDialog} from './CreatedDialog';

afterEach(async () => {
  useLangStore.getState().setLang('en', {fromProfile: true});
  await page.viewport(414, 896);
});

test('a narrow phone shows the Swahili title without breaking a word', async () => {
  await page.viewport(320, 568);
  useLangStore.getState().setLang('sw', {fromProfile: true});
  render(
    <SafeAreaProvider>
      <CreatedDialog visible onSignIn={() => {}} />
    </SafeAreaProvider>,
  );
  const title = (await screen.findByRole('heading', {name: 'Akaunti imefunguliwa'})).firstChild!;
  const word = document.createRange();
  word.setStart(title, 'Akaunti '.length);
  word.setEnd(title, 'Akaunti imefunguliwa'.length);
  expect(word.getClientRects()).toHaveLength(1);
});
