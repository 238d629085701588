import {screen} from '@testing-library/react';
import {test} from 'vitest';
import {practice} from '../../server/testing';
import {openApp} from './testing';

test('a press counts from the moment at which the page is there', async () => {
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
