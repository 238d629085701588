import {expect, test} from 'vitest';
import {nameRelation, slipDistance} from './nameRelation';

test.each([
  ['WANJIRU', 'WANJLRU', 1],
  ['KAMAU', 'AMAU', 1],
  ['AMAU', 'KAMAUK', 2],
  ['JOHN', 'JAHN', 99],
  ['JOHN', 'JOHNS', 99],
  ['', '', 0],
])('the distance between "%s" and "%s" is %i', (a, b, cost) => {
  expect(slipDistance(a, b)).toBe(cost);
  expect(slipDistance(b, a)).toBe(cost);
});

test.each([
  ['MWANGI JOHN', 'John Mwangi', 'same'],
  ['MWANGI KK JOHN', 'MWANGI JOHN', 'same'],
  ['MWANGI JOHN KAMAU', 'MWANGI JOHN', 'subset'],
  ['JOHN JOHN', 'JOHN MWANGI KAMAU', 'different'],
  ['MWANGI', 'MWANGI JOHN', 'different'],
  ['OCHIENG WANJIRU', 'WANJLRU QCHIENG', 'slip'],
  ['MWANGI JOHN KAMAU', 'MWANGIJOHN KAMAU', 'slip'],
  ['MWANGI JOHN KAMAU', 'MWANGIJOHNKAMAU', 'different'],
  // Two confused letters in each of three words are too many, and so are two in a word of two or three letters.
  ['OTIENO OMONDI OUMA', 'QTIEMO QMOMDI QVMA', 'different'],
  ['NDUKU OI', 'NDUKU UL', 'different'],
  ['NDUKU OTI', 'NDUKU OTL', 'slip'],
  ['1234', 'MWANGI', null],
  ['', '', null],
])('the relation between the names "%s" and "%s" is %s', (a, b, relation) => {
  expect(nameRelation(a, b)).toBe(relation);
  expect(nameRelation(b, a)).toBe(relation);
});

test('names of seven words match only if their words are in the same order', () => {
  const name = 'OTIENO JUMA HASSAN ALI OMAR SAID';
  expect(nameRelation(`${name} FARAH`, `${name} FABAH`)).toBe('slip');
  expect(nameRelation(`${name} FARAH`, `FABAH ${name}`)).toBe('different');
  expect(nameRelation(`${name}`, `QMAR ${name.replace('OMAR ', '')}`)).toBe('slip');
});
