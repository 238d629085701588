import {NavigationContainer} from '@react-navigation/native';
import {createStackNavigator} from '@react-navigation/stack';
import {cleanup, render, screen, waitFor} from '@testing-library/react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect, test, vi} from 'vitest';
import {practice} from '../../server/testing';
import {Txt} from '../ui';
import {lazyPart} from './lazyPart';
import {lazyScreen} from './lazyScreen';
import {screenLayout} from './screenLayout';
import {openApp, press} from './testing';

afterEach(cleanup);

const focused = () => document.activeElement as HTMLElement;

test('a new page gets the focus on its heading, and going back returns the focus to the button that was pressed', async () => {
  await practice().signInAs('amina');
  openApp();
  await press('tab', 'Profile');
  await press('button', /^My data/);
  const heading = await screen.findByRole('heading', {name: 'My data'});
  await waitFor(() => expect(focused()).toBe(heading));
  expect(document.title).toBe('My data · Quillmere');

  await press('button', 'Back');
  await waitFor(() => expect(focused().textContent).toMatch(/^My data/));
  expect(focused()).toBe(screen.getByRole('button', {name: /^My data/}));
});

test('a page that fails says so, and works again after a retry once the cause has gone', async () => {
  vi.spyOn(console, 'error').mockImplementation(() => {});
  let isBroken = true;
  const Page = () => {
    if (isBroken) throw new TypeError('a number in place of a text');
    return <Txt>Your ballot</Txt>;
  };
  const Stack = createStackNavigator();
  render(
    <SafeAreaProvider>
      <NavigationContainer>
        <Stack.Navigator screenLayout={screenLayout} screenOptions={{headerShown: false}}>
          <Stack.Screen name="Page" component={Page} />
        </Stack.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  await screen.findByRole('heading', {name: 'Something went wrong here'});
  isBroken = false;
  await press('button', 'Retry');
  await screen.findByText('Your ballot');
});

test('a page whose code couldn’t be loaded gets the focus on its heading, and has a way back', async () => {
  const Lost = lazyScreen('Lost', () => Promise.reject(new TypeError('Failed to fetch')));
  const Stack = createStackNavigator();
  render(
    <SafeAreaProvider>
      <NavigationContainer initialState={{routes: [{name: 'Home'}, {name: 'Lost'}]}}>
        <Stack.Navigator screenLayout={screenLayout} screenOptions={{headerShown: false}}>
          <Stack.Screen name="Home">{() => <Txt>Your elections</Txt>}</Stack.Screen>
          <Stack.Screen name="Lost" component={Lost} />
        </Stack.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  const heading = await screen.findByRole('heading', {name: "Couldn't load this"});
  await waitFor(() => expect(focused()).toBe(heading));
  await press('button', 'Back');
  await waitFor(() => expect(screen.queryByRole('heading', {name: "Couldn't load this"})).toBeNull());
});

test('an optional part whose code couldn’t be loaded is left out, and appears later', async () => {
  vi.useFakeTimers({toFake: ['setTimeout', 'clearTimeout']});
  const load = vi.fn(async () => () => <Txt>A new message</Txt>);
  load.mockRejectedValueOnce(new TypeError('Failed to fetch dynamically imported module'));
  const Extra = lazyPart(load);
  render(
    <>
      <Txt>The page</Txt>
      <Extra />
    </>,
  );
  await vi.advanceTimersByTimeAsync(1000);
  screen.getByText('The page');
  expect(screen.queryByText('A new message')).toBeNull();
  await vi.advanceTimersByTimeAsync(10_000);
  vi.useRealTimers();
  await screen.findByText('A new message');
});
