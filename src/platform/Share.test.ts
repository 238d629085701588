import {Share} from 'react-native';
import {afterEach, expect, test, vi} from 'vitest';

afterEach(() => {
  Reflect.deleteProperty(navigator, 'share');
});

const withSheet = (share: () => Promise<void>) =>
  Object.defineProperty(navigator, 'share', {value: share, configurable: true});

test('a text goes to the share sheet, or to the clipboard where there is none', async () => {
  const copy = vi.spyOn(navigator.clipboard, 'writeText').mockResolvedValue();
  expect(await Share.share({message: 'Receipt 7Q2K'})).toEqual({
    action: 'sharedAction',
    activityType: 'copied',
  });
  expect(copy).toHaveBeenCalledWith('Receipt 7Q2K');

  const sheet = vi.fn(async () => {});
  withSheet(sheet);
  expect(await Share.share({message: 'Receipt 7Q2K'})).toEqual({action: 'sharedAction'});
  expect(sheet).toHaveBeenCalledWith(expect.objectContaining({text: 'Receipt 7Q2K'}));
  withSheet(() => Promise.reject(new DOMException('', 'AbortError')));
  expect(await Share.share({message: 'Receipt 7Q2K'})).toEqual({action: 'dismissedAction'});
});
