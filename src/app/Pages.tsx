import {
  DefaultTheme,
  NavigationContainer,
  type Theme,
  useNavigationContainerRef,
} from '@react-navigation/native';
import {createStackNavigator} from '@react-navigation/stack';
import {useAuthStore} from '../core/session/session';
import {color, font} from '../ui';
import {BackNavigation} from './BackNavigation';
import {lazyPart} from './lazyPart';
import {lazyScreen} from './lazyScreen';
import type {RootRoutes} from './routes';
import type {OpenedPages} from './SignInFirst';
import {signedOutScreens} from './signedOut';
import {stackNavigator, stackOptions} from './stackNavigator';

const theme: Theme = {
  ...DefaultTheme,
  colors: {
    primary: color.brandDeep,
    background: color.fog,
    card: color.white,
    text: color.ink,
    border: color.line,
    notification: color.signal,
  },
  fonts: {
    regular: {fontFamily: font.regular, fontWeight: 'normal'},
    medium: {fontFamily: font.medium, fontWeight: 'normal'},
    bold: {fontFamily: font.bold, fontWeight: 'normal'},
    heavy: {fontFamily: font.extrabold, fontWeight: 'normal'},
  },
};

const Root = createStackNavigator<RootRoutes>();
const AuthNavigator = stackNavigator(signedOutScreens, lazyScreen);

// Loaded separately, so that a person without an account needn't wait for what only members see.
const navigators = () => import('./navigators');
const MainNavigator = lazyScreen('Main', () => navigators().then(({MainNavigator}) => MainNavigator));
const KYCNavigator = lazyScreen('KYCFlow', () => navigators().then(({KYCNavigator}) => KYCNavigator));
const StationNavigator = lazyScreen('Station', () =>
  navigators().then(({StationNavigator}) => StationNavigator),
);

const ConsentGate = lazyPart(() => import('../account/ConsentGate').then(account => account.ConsentGate));

/** All pages of the app, in their stacks. Only the session decides which of them can be reached. */
export function Pages({opened}: {opened?: OpenedPages}) {
  const isAuthenticated = useAuthStore(session => session.isAuthenticated);
  const navigation = useNavigationContainerRef<RootRoutes>();
  const goBack = () => {
    if (!navigation.isReady() || !navigation.canGoBack()) return false;
    navigation.goBack();
    return true;
  };
  return (
    <>
      <NavigationContainer
        ref={navigation}
        theme={theme}
        documentTitle={{enabled: false}}
        initialState={opened && {routes: [{name: 'Auth', state: {routes: opened}}]}}
      >
        <Root.Navigator screenOptions={stackOptions}>
          {isAuthenticated ? (
            <>
              <Root.Screen name="Main" component={MainNavigator} />
              <Root.Screen name="KYCFlow" component={KYCNavigator} />
              <Root.Screen name="Station" component={StationNavigator} />
            </>
          ) : (
            <Root.Screen name="Auth" component={AuthNavigator} />
          )}
        </Root.Navigator>
      </NavigationContainer>
      {isAuthenticated && <ConsentGate />}
      <BackNavigation goBack={goBack} />
    </>
  );
}
