import {expect, test} from 'vitest';
import {tr, useLangStore} from '../../i18n';
import {MOVES} from './moveTexts';

test.each([
  ['LEFT', /left|kushoto/i],
  ['RIGHT', /right|kulia/i],
  ['UP', /\bup\b|juu|inua/i],
  ['DOWN', /down|chini|inamisha|shusha/i],
] as const)('every text about %s names that direction, in both languages', (move, direction) => {
  const {body: _, ...texts} = MOVES[move];
  for (const lang of ['en', 'sw'] as const) {
    useLangStore.getState().setLang(lang);
    for (const text of Object.values(texts)) expect(tr(text)).toMatch(direction);
  }
});
