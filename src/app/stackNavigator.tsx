import {createStackNavigator} from '@react-navigation/stack';
import type {ComponentType} from 'react';
import {screenLayout} from './screenLayout';
import type {ScreenLine} from './screens';

export const noHeader = {headerShown: false} as const;
/**
 * No screen has the navigator's own header. Set to float, though nothing floats, it keeps each screen as high
 * as the phone: else the stack would let the browser's page scroll, and that one doesn't.
 */
export const stackOptions = {...noHeader, headerMode: 'float'} as const;

/** A stack of these screens. Made once when the scripts load, so that screens keep their state across redraws. */
export function stackNavigator(
  screens: Record<string, ScreenLine>,
  pageOf: (name: string, line: ScreenLine) => ComponentType,
) {
  const Stack = createStackNavigator<Record<string, undefined>>();
  const routes = Object.entries(screens).map(([name, line]) => ({name, component: pageOf(name, line)}));
  return function StackOfScreens() {
    return (
      <Stack.Navigator screenOptions={stackOptions} screenLayout={screenLayout}>
        {routes.map(({name, component}) => (
          <Stack.Screen
            key={name}
            name={name}
            component={component}
            // A ballot on the station's tablet ends with its receipt, not with a swipe.
            options={{gestureEnabled: name !== 'StationBallot'}}
          />
        ))}
      </Stack.Navigator>
    );
  };
}
