import {createBottomTabNavigator} from '@react-navigation/bottom-tabs';
import {useIsFocused, useNavigation} from '@react-navigation/native';
import {type ComponentType, useEffect} from 'react';
import {givingInApp} from '../core/build/distribution';
import {onPushOpen} from '../core/push/pushInbox';
import {featureParts} from '../core/shell/featureParts';
import {OutOfReach} from '../platform/OutOfReach';
import {TabBarContext} from '../ui';
import {AppTabBar} from './AppTabBar';
import {FULL_SCREEN_ROUTES, KYC_SCREENS, STATION_SCREENS, sharedScreens, TAB_SCREENS} from './routeGroups';
import type {MemberScreen, TabRoutes} from './routes';
import {screenFrom} from './ScreenLoader';
import {screenFor} from './screenFor';
import {screens} from './screens';
import {noHeader, stackNavigator} from './stackNavigator';

/** In the tabs, a full-screen route has no tab bar below it and keeps clear of the phone's edge itself. */
function screenInTab(name: MemberScreen) {
  const Content = screenFor(name);
  return FULL_SCREEN_ROUTES.has(name) ? withoutTabBar(Content) : Content;
}

const withoutTabBar = (Content: ComponentType): ComponentType =>
  function FullScreen(props: object) {
    return (
      <TabBarContext.Provider value={true}>
        <Content {...props} />
      </TabBarContext.Provider>
    );
  };

/**
 * On an officer's tablet the identity pages stand below the station's bar, and a member's check ends with its own
 * last page in place of the fingerprint.
 */
function screenAtStation(name: MemberScreen) {
  const isIdentityPage = name === 'DocumentCapture' || name === 'SelfieCapture' || name === 'Liveness';
  const load = name === 'FingerprintCapture' ? loadStationFinish : screens[name];
  const loadPage = async () => {
    if (!isIdentityPage) return load();
    const [Page, {withStationBar}] = await Promise.all([load(), import('../station/StationBar')]);
    return withStationBar(Page, name);
  };
  return withoutTabBar(screenFrom(`station ${name}`, loadPage));
}
const loadStationFinish = () =>
  import('../station/StationFinishScreen').then(station => station.StationFinishScreen);

/** The navigator only moves the other tabs out of sight. */
function tabStack(names: readonly MemberScreen[]) {
  const Stack = stackNavigator([...names, ...sharedScreens(givingInApp())], screenInTab);
  return function TabStack() {
    const isFocused = useIsFocused();
    return (
      <OutOfReach covered={!isFocused}>
        <Stack />
      </OutOfReach>
    );
  };
}

const tabStacks = {
  Home: tabStack(TAB_SCREENS.Home),
  Elections: tabStack(TAB_SCREENS.Elections),
  Identity: tabStack(TAB_SCREENS.Identity),
  Profile: tabStack(TAB_SCREENS.Profile),
};

export const KYCNavigator = stackNavigator(KYC_SCREENS, screenFor);
export const StationNavigator = stackNavigator(STATION_SCREENS, screenAtStation);

const Tabs = createBottomTabNavigator<TabRoutes>();

export function MainNavigator() {
  const navigation = useNavigation();
  // Heard here, where nothing has to load first: a tapped notification waits only briefly for somebody to listen.
  useEffect(
    () =>
      onPushOpen(async push => {
        const {openPushPage} = await import('./openPushPage');
        openPushPage(navigation, push);
      }),
    [navigation],
  );
  return (
    <>
      <Tabs.Navigator screenOptions={noHeader} tabBar={bar => <AppTabBar {...bar} />}>
        <Tabs.Screen name="Home" component={tabStacks.Home} />
        <Tabs.Screen name="Elections" component={tabStacks.Elections} />
        <Tabs.Screen name="Identity" component={tabStacks.Identity} />
        <Tabs.Screen name="Profile" component={tabStacks.Profile} />
      </Tabs.Navigator>
      {featureParts.overTabs.map((Part, index) => (
        <Part key={index} />
      ))}
    </>
  );
}
