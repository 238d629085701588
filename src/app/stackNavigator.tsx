import {createStackNavigator} from '@react-navigation/stack';
import type {ComponentType} from 'react';
import {canSkipCovered} from '../platform/focus/InertWhenCovered';
import {screenLayout} from './screenLayout';
import type {ScreenLoader} from './screens';

export const noHeader = {headerShown: false} as const;
/**
 * Hides the navigator's own header. `headerMode: 'float'` keeps each screen as high as the phone. Otherwise the stack
 * would leave the scrolling to the document, which never scrolls in this app.
 */
export const stackOptions = {...noHeader, headerMode: 'float'} as const;

/**
 * Makes a stack of these screens. Call this once, outside components: made anew by each render, it would lose the
 * screens' state.
 */
export function stackNavigator(
  screens: Record<string, ScreenLoader>,
  pageOf: (name: string, load: ScreenLoader) => ComponentType,
) {
  const Stack = createStackNavigator<Record<string, undefined>>();
  const routes = Object.entries(screens).map(([name, load]) => ({name, component: pageOf(name, load)}));
  return function StackOfScreens() {
    return (
      <Stack.Navigator
        screenOptions={stackOptions}
        screenLayout={screenLayout}
        // The layout of each screen hides it while it's covered.
        detachInactiveScreens={!canSkipCovered}
      >
        {routes.map(({name, component}) => (
          <Stack.Screen key={name} name={name} component={component} />
        ))}
      </Stack.Navigator>
    );
  };
}
