import {NavigationContainer} from '@react-navigation/native';
import {render} from '@testing-library/react';
import {expect, test} from 'vitest';
import {publish} from '../../../server/liveUpdates';
import {practice} from '../../../server/testing';
import {isLive} from '../../core/live/liveUpdates';
import {useChatUnread} from '../unreadCounts';
import {ChatAlerts} from './ChatAlerts';

test('only the chat’s own events change how many messages are new', async () => {
  const {world, signInAs} = practice();
  const {profile} = await signInAs('amina');
  render(
    <NavigationContainer>
      <ChatAlerts />
    </NavigationContainer>,
  );
  await expect.poll(isLive).toBe(true);
  const totals: (number | undefined)[] = [];
  const stop = useChatUnread.subscribe(({chat}) => totals.push(chat?.total));
  const tell = (type: string, total: number) => publish(world, `user:${profile.id}`, type, {total});
  tell('support.unread', 7);
  tell('chat.unread', 3);
  await expect.poll(() => totals.at(-1)).toBe(3);
  expect(totals).toEqual([3]);
  stop();
});
