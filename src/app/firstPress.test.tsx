import {screen} from '@testing-library/react';
import {test} from 'vitest';
import {practice} from '../../server/testing';
import {openApp} from './testing';

test('a press on a tab works from the moment when the tab appears', async () => {
  await practice().signInAs('amina');
  const pressed = new Promise<void>(resolve => {
    const watcher = new MutationObserver(() => {
      const profile = screen.queryByRole('tab', {name: 'Profile'});
      if (!profile) return;
      watcher.disconnect();
      profile.click();
      resolve();
    });
    watcher.observe(document.body, {childList: true, subtree: true});
  });
  openApp();
  await pressed;
  await screen.findByRole('button', {name: /^My data/});
});
