import {createNavigationContainerRef, NavigationContainer} from '@react-navigation/native';
import {createStackNavigator} from '@react-navigation/stack';
import {act, cleanup, render, screen} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, onTestFinished, test, vi} from 'vitest';
import {publish} from '../../../server/liveUpdates';
import {sampleConversationId} from '../../../server/messaging/sampleChat';
import {practice} from '../../../server/testing';
import {field, hears, openApp, press} from '../../app/testing';
import {isLive} from '../../core/live/liveUpdates';
import {handleForegroundMessage} from '../../core/push/pushInbox';
import {useShellStore} from '../../core/shell/shellStore';
import {useChatUnread} from '../unreadCounts';
import {ChatAlerts} from './ChatAlerts';

afterEach(cleanup);

test('a live update sets the chat’s unread count; support’s updates and older responses don’t change it', async () => {
  const {world, signInAs, trouble, requestsTo} = practice();
  const {profile} = await signInAs('amina');
  trouble('slow', {path: '/api/chat/unread', seconds: 0.5});
  render(
    <NavigationContainer>
      <ChatAlerts />
    </NavigationContainer>,
  );
  await expect.poll(isLive).toBe(true);
  const totals: (number | undefined)[] = [];
  const stop = useChatUnread.subscribe(({chat}, before) => chat !== before.chat && totals.push(chat?.total));
  const sendUpdate = (type: string, total: number) => publish(world, `user:${profile.id}`, type, {total});
  sendUpdate('support.unread', 7);
  sendUpdate('chat.unread', 3);
  await expect.poll(() => totals.at(-1)).toBe(3);
  await expect.poll(() => requestsTo('/api/chat/unread')[0]?.status).toBe(200);
  await new Promise(resolve => setTimeout(resolve, 100));
  expect(totals).toEqual([3]);
  stop();
});

test('after a message to everybody, phones request the counts at random times', async () => {
  const {signInAs, requestsTo} = practice();
  await signInAs('amina');
  render(
    <SafeAreaProvider>
      <NavigationContainer>
        <ChatAlerts />
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  const requestCount = () => requestsTo('/api/chat/unread').length;
  await expect.poll(requestCount).toBe(1);
  const chance = vi.spyOn(Math, 'random').mockReturnValue(0.1);
  onTestFinished(() => chance.mockRestore());
  await act(async () =>
    handleForegroundMessage({data: {screen: 'chat', conversationId: sampleConversationId.news}}),
  );
  await new Promise(resolve => setTimeout(resolve, 300));
  expect(requestCount()).toBe(1);
  await expect.poll(requestCount).toBe(2);
});

test('a screen reader on a station’s tablet tells the voter nothing of the officer’s messages', async () => {
  await practice().signInAs('muthoni');
  const Stack = createStackNavigator<{Main: undefined; Station: undefined}>();
  const navigation = createNavigationContainerRef<{Main: undefined; Station: undefined}>();
  render(
    <SafeAreaProvider>
      <NavigationContainer ref={navigation}>
        <Stack.Navigator>
          <Stack.Screen name="Main" component={ChatAlerts} />
          <Stack.Screen name="Station">{() => null}</Stack.Screen>
        </Stack.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  const receivePush = (title: string) =>
    act(async () => handleForegroundMessage({data: {screen: 'chat', conversationId: 'c1', title}}));
  await act(async () => navigation.navigate('Station'));
  await receivePush('For the officer');
  await act(async () => navigation.goBack());
  await receivePush('For her, too');
  await hears('For her, too');
  expect(screen.queryAllByText(/For the officer/, {ignore: false})).toEqual([]);
});

test('a conversation opened through a banner shows no banner for its own messages', async () => {
  await practice().signInAs('amina');
  openApp();
  const receivePush = (title: string) =>
    act(async () =>
      handleForegroundMessage({data: {screen: 'chat', conversationId: sampleConversationId.group, title}}),
    );
  await press('tab', /^Profile/);
  await press('button', /^Messages/);
  await press('button', /Esther Moraa Nyaboke/);
  await field('Message Esther Moraa Nyaboke');
  await receivePush('First');
  await press('button', /First/);
  await field('Message Kangemi volunteers');
  await receivePush('Second');
  expect(screen.queryByText('Second')).toBeNull();
});

test('a banner goes when the member opens its conversation in another way', async () => {
  await practice().signInAs('amina');
  openApp();
  await press('tab', /^Profile/);
  await press('button', /^Messages/);
  const row = await screen.findByRole('button', {name: /Kangemi volunteers/});
  await act(async () =>
    handleForegroundMessage({
      data: {screen: 'chat', conversationId: sampleConversationId.group, title: 'From Omondi'},
    }),
  );
  expect(screen.queryByText('From Omondi')).not.toBeNull();
  row.click();
  await field('Message Kangemi volunteers');
  expect(screen.queryByText('From Omondi')).toBeNull();
});

test('loading the same ticket count again doesn’t change the bell’s number', async () => {
  await practice().signInAs('amina');
  render(
    <NavigationContainer>
      <ChatAlerts />
    </NavigationContainer>,
  );
  useChatUnread.getState().setTickets(0);
  useShellStore.getState().setUnread(3);
  useChatUnread.getState().setTickets(0);
  expect(useShellStore.getState().unread).toBe(3);
});
