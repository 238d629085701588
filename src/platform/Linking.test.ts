import {Linking} from 'react-native';
import {expect, test, vi} from 'vitest';

function noteOpened() {
  const opened: string[] = [];
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(function (this: HTMLAnchorElement) {
    opened.push(this.href);
  });
  return opened;
}

test('only links to pages, calls, messages and maps are opened', async () => {
  const opened = noteOpened();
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
  }
  expect(opened).toEqual(links);
});

test('on an iPhone, links to maps and messages get the form that it understands', async () => {
  const opened = noteOpened();
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue(
    'Mozilla/5.0 (iPhone; CPU iPhone OS 17_5 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) CriOS/126.0.6478.54 Mobile/15E148 Safari/604.1',
  );
  await Linking.openURL('geo:-1.28,36.82?q=-1.28,36.82(Kangemi%20Primary%20(A))');
  await Linking.openURL('sms:22141?body=34A%20OK%3F');
  expect(opened).toEqual(['maps://?ll=-1.28,36.82&q=Kangemi%20Primary%20(A)', 'sms:22141&body=34A%20OK%3F']);
});
