import {Linking} from 'react-native';
import {expect, test, vi} from 'vitest';

test('only pages, calls, messages and maps are opened', async () => {
  const opened: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    opened.push(this.href);
  });
  const links = [
    'tel:+254700000001',
    'sms:22141?body=34A%20OK',
    'geo:-1.28,36.82',
    'mailto:desk@example.org',
  ];
  for (const link of links) await Linking.openURL(link);
  expect(opened).toEqual(links);

  for (const link of [
    'javascript:alert(1)',
    ' javascript:alert(1)',
    'intent:#Intent;end',
    'file:///a',
    '/vote',
  ]) {
    await expect(Linking.openURL(link)).rejects.toThrow();
    expect(await Linking.canOpenURL(link)).toBe(false);
  }
  expect(opened).toEqual(links);
});
