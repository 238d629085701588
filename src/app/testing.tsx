import {createNavigationContainerRef, NavigationContainer} from '@react-navigation/native';
import {createStackNavigator} from '@react-navigation/stack';
import {type ByRoleMatcher, cleanup, type Matcher, render, screen, waitFor} from '@testing-library/react';
import type {ReactElement} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {afterEach, expect} from 'vitest';
import {ASKED_AT_KEY} from '../core/push/push';
import {AsyncStorage} from '../platform/AsyncStorage';
import {FlushBeforePress} from '../platform/FlushBeforePress';
import {canSkipCovered} from '../platform/focus/InertWhenCovered';
import {App} from './App';
import './features';
import {lazyScreen} from './lazyScreen';
import type {ScreenRoutes} from './routes';
import {screenLayout} from './screenLayout';
import {type ScreenLoader, screens} from './screens';
import {signedOutScreens} from './signedOut';
import {stackOptions} from './stackNavigator';

afterEach(cleanup);

/** Renders content as large as the test's own page. */
function renderWhole(content: ReactElement) {
  const container = document.createElement('div');
  container.style.cssText = 'position: fixed; inset: 0; display: flex';
  return render(content, {container: document.body.appendChild(container)});
}

/** Shows the whole app. */
export function openApp() {
  // The app would otherwise ask, in the middle of a test, whether it may send notifications. On a busy computer, the
  // storage may answer too late for its time limit, but still stores this.
  AsyncStorage.setItem(ASKED_AT_KEY, String(Date.now())).catch(() => {});
  return renderWhole(<App />);
}

/** Shows one screen without the tabs. `route()` returns the route that is open now. */
export function openScreen<Name extends keyof ScreenRoutes>(name: Name, params?: ScreenRoutes[Name]) {
  const Stack = createStackNavigator<Record<string, object | undefined>>();
  const navigation = createNavigationContainerRef<Record<string, object | undefined>>();
  renderWhole(
    <SafeAreaProvider>
      <FlushBeforePress />
      <NavigationContainer ref={navigation}>
        <Stack.Navigator
          initialRouteName={name}
          screenOptions={stackOptions}
          screenLayout={screenLayout}
          detachInactiveScreens={!canSkipCovered}
        >
          {Object.entries<ScreenLoader>({...signedOutScreens, ...screens}).map(([route, load]) => (
            <Stack.Screen
              key={route}
              name={route}
              component={lazyScreen(route, load)}
              initialParams={route === name ? params : undefined}
            />
          ))}
        </Stack.Navigator>
      </NavigationContainer>
    </SafeAreaProvider>,
  );
  return {navigation, route: () => navigation.getCurrentRoute()};
}

/** Presses a control as soon as it is there. */
export const press = async (role: ByRoleMatcher, name: string | RegExp) => {
  const found = await screen.findByRole(role, {name});
  // A response may have replaced the control in the meantime.
  (found.isConnected ? found : await screen.findByRole(role, {name})).click();
};

/** Presses a control until `hasWorked` passes: a button that has just replaced another ignores the first presses. */
export const pressUntil = (role: ByRoleMatcher, name: string | RegExp, hasWorked: () => void) =>
  waitFor(() => {
    screen.queryByRole(role, {name})?.click();
    hasWorked();
  });

/** Waits until a text is on the screen, exactly once. */
export const says = (text: Matcher) => screen.findByText(text);

/** Waits until a text is announced to screen readers. */
export const hears = (words: string) =>
  expect.poll(() => document.querySelector('body > [aria-live]')?.textContent).toContain(words);

/** A field to type into, as soon as it is there. */
export const field = (label: string) => screen.findByLabelText(label);
