import {expect} from 'vitest';
import {type AnyRecord, isRecord} from './readers';

const WRONG = [7, 'text', '', true, null, undefined, {}, {id: {}}, [], [7], [{}], [[]]];

/** Returns whether a value is missing or of the same type as a right one, within records and lists too. */
function isOfKind(value: unknown, right: unknown): boolean {
  if (value === undefined) return true;
  if (Array.isArray(right)) return Array.isArray(value) && value.every(one => isOfKind(one, right[0]));
  if (!isRecord(right)) return typeof value === typeof right;
  return isRecord(value) && Object.entries(right).every(([name, inner]) => isOfKind(value[name], inner));
}

/**
 * Tests a reader with a complete response, then with each field replaced by all kinds of wrong values. The result must
 * still have the right types, and keep the other fields.
 */
export function expectRightTypes(read: (answer: unknown) => object | null, whole: AnyRecord) {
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
