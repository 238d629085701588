import {Alert} from 'react-native';
import {expect, test, vi} from 'vitest';
import {allowCamera} from './cameraPermission';

test.each([
  [true, true],
  ['granted', false],
  [new Error('No answer'), false],
])('a permission request that returns %s means allowed: %s', async (answer, isAllowed) => {
  const offer = vi.spyOn(Alert, 'alert').mockReturnValue();
  const ask = async () => {
    if (answer instanceof Error) throw answer;
    return answer;
  };
  expect(await allowCamera(ask)).toBe(isAllowed);
  expect(offer.mock.calls.map(([title]) => title)).toEqual(
    isAllowed ? [] : ['The camera is off for Quillmere'],
  );
});
