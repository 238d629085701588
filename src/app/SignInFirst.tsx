import {NavigationProvider} from '@react-navigation/native';
import {useMemo} from 'react';
import {LoginScreen} from '../account/LoginScreen';
import {BackNavigation} from './BackNavigation';
import type {AuthRoutes} from './routes';

type OpenedPage = {[Name in keyof AuthRoutes]: {name: Name; params?: AuthRoutes[Name]}}[keyof AuthRoutes];
/** The first state of `Pages`: the sign-in page with what was typed there, and the page opened from it. */
export type OpenedPages = OpenedPage[];

const route = {name: 'Login', params: undefined} as const;

/**
 * Shows the sign-in page on a new phone, before the navigators have loaded. This `navigation` has only what that page
 * and its hooks use; `navigate` hands over to the navigators.
 */
export function SignInFirst({onOpen}: {onOpen: (pages: OpenedPages) => void}) {
  const navigation = useMemo(() => {
    let typed: AuthRoutes['Login'];
    return {
      isFocused: () => true,
      addListener: () => () => {},
      setParams: (params: AuthRoutes['Login']) => {
        typed = params;
      },
      navigate: (name: keyof AuthRoutes, params?: object) =>
        onOpen([{name: 'Login', params: typed}, {name, params} as OpenedPage]),
    };
  }, [onOpen]);
  return (
    <NavigationProvider route={route as never} navigation={navigation as never}>
      <LoginScreen />
      <BackNavigation goBack={() => false} />
    </NavigationProvider>
  );
}
