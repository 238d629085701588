import {expect, test, vi} from 'vitest';
import {updateNow} from './InstalledVersion';

test('“Update now” gives up if an iPhone ends Safari’s network process while the newer version loads', async () => {
  vi.spyOn(navigator, 'userAgent', 'get').mockReturnValue('AppleWebKit Safari');
  const installing = Object.assign(new EventTarget(), {state: 'installing', postMessage: () => {}});
  const update = vi.fn().mockResolvedValueOnce(null).mockRejectedValue(new TypeError('Internal error'));
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue({installing, update} as never);
  expect(await updateNow({onProgress: () => {}, mayStart: () => false})).toBe('failed');
});

test('“Update now” starts a newer version that has taken over while this page was cut off from it', async () => {
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue({update: async () => {}} as never);
  vi.spyOn(window, 'fetch').mockResolvedValue(new Response('<meta name="version" content="9.0.0">'));
  expect(await updateNow({onProgress: () => {}, mayStart: () => false})).toBe('waits');
});
