import {expect, test} from 'vitest';
import {practice} from '../../server/testing';
import {adoptProfileLanguage, chooseLanguage} from '../core/session/profileLanguage';
import {useAuthStore} from '../core/session/session';
import {langOf, pluralTextFor, textFor, tr, trPlural, useLangStore} from '.';

const en = {
  'a.hello': 'Hello {name}',
  'a.only': 'English',
  'a.step.one': '{count} step',
  'a.step.other': '{count} steps',
};
const sw = {'a.hello': 'Habari {name}', 'a.step.one': 'hatua {count}', 'a.step.other': 'hatua {count}'};

test.each([
  [textFor('sw', 'a.hello', en, sw, {name: 'Asha {x}'}), 'Habari Asha {x}'],
  [textFor('sw', 'a.only', en, sw), 'English'],
  [textFor('sw', 'a.nowhere', en, sw), 'a.nowhere'],
  [textFor('en', 'a.hello', en, sw, {name: null}), 'Hello {name}'],
  [pluralTextFor('en', 'a.step', 1, en, sw), '1 step'],
  [pluralTextFor('en', 'a.step', 0, en, sw), '0 steps'],
  [pluralTextFor('en', 'a.nowhere', 2, en, sw), 'a.nowhere.other'],
])('the lookup returns "%s"', (text, expected) => expect(text).toBe(expected));

test.each([
  [' SW-ke ', 'sw'],
  ['Kiswahili', 'sw'],
  ['swedish', 'en'],
  [null, 'en'],
])('a profile with the language %j means %s', (word, lang) => expect(langOf(word)).toBe(lang));

test('a language chosen before the sign-in stays, and is then saved in the profile', async () => {
  const server = practice();
  await chooseLanguage('sw');
  expect(tr('nav.home')).toBe('Nyumbani');
  expect(trPlural('nav.a11y.steps', 2, {tab: 'X'})).toBe('X, hatua 2 zimebaki');
  expect(useLangStore.getState().pending).toBe(true);

  const member = await server.signInAs('amina');
  adoptProfileLanguage('en');
  await expect.poll(() => member.profile.preferredLanguage).toBe('sw');
  await expect.poll(() => useLangStore.getState().pending).toBe(false);
  expect(useLangStore.getState().lang).toBe('sw');

  adoptProfileLanguage('en');
  expect(useLangStore.getState()).toMatchObject({lang: 'en', pending: false});
  expect(useAuthStore.getState().isAuthenticated).toBe(true);
});
