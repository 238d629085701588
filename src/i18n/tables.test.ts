import {expect, test} from 'vitest';
import {EN, SW} from '.';

import.meta.glob(['../**/texts.ts', '../**/texts/*.ts'], {eager: true});

const placeholders = (text: string) => [...new Set(text.match(/\{\w+\}/g))].sort().join();

test('every text of the app has words in both languages, with the same placeholders', () => {
  const keys = Object.keys(EN);
  expect(keys).toContain('auth.signIn');
  const wrong = keys.filter(key => {
    const [en, sw] = [EN[key]?.trim(), SW[key]?.trim()];
    return !en || !sw || placeholders(en) !== placeholders(sw);
  });
  expect(wrong).toEqual([]);
});
