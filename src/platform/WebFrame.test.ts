import {expect, test, vi} from 'vitest';
import {startNewestVersion} from './InstalledVersion';
import {allowFramesOnlyFrom} from './WebFrame';

test('after a page of another website was open, a newer version can still take over', async () => {
  allowFramesOnlyFrom('https://admin.example.org');
  const onBlocked = vi.fn();
  document.addEventListener('securitypolicyviolation', ({blockedURI}) => onBlocked(blockedURI));
  const registration = {waiting: {postMessage: () => {}}};
  vi.spyOn(navigator.serviceWorker, 'getRegistration').mockResolvedValue(registration as never);
  await startNewestVersion();
  expect(onBlocked).not.toHaveBeenCalled();
});
