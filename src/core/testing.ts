import {expect} from 'vitest';
import {type AnyRecord, isRecord} from './readers';

const WRONG = [7, 'text', '', true, null, undefined, {}, {id: {}}, [], [7], [{}], [[]]];

/** Whether a value is of the kind of a right one, or missing; within records and lists too. */
function isOfKind(value: unknown, right: unknown): boolean {
  if (value === undefined) return true;
  if (Array.isArray(right)) return Array.isArray(value) && value.every(one => isOfKind(one, right[0]));
  if (!isRecord(right)) return typeof value === typeof right;
  return isRecord(value) && Object.entries(right).every(([name, inner]) => isOfKind(value[name], inner));
}

/**
 * Gives a reader a whole answer, then the same with each field wrong in every way: what it gives must be of its type all
 * the same, and the other fields stay.
 */
export function expectTrueToType(read: (answer: unknown) => object | null, whole: AnyRecord) {
  const right = read(whole);
  expect(right).toEqual(whole);
  for (const name of Object.keys(whole)) {
    for (const wrong of WRONG) {
      const given = read({...whole, [name]: wrong});
      if (name === 'id' && !given) continue;
      const others = {...whole, [name]: (given as AnyRecord)[name]};
      expect(given, `${name}: ${JSON.stringify(wrong)}`).toEqual(others);
      expect(isOfKind(others[name], whole[name]), `${name}: ${JSON.stringify(wrong)}`).toBe(true);
    }
  }
}
