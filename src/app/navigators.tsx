import {createBottomTabNavigator} from '@react-navigation/bottom-tabs';
import {useNavigation} from '@react-navigation/native';
import {type ComponentType, useEffect} from 'react';
import {givingInApp} from '../core/build/distribution';
import {onPushOpen} from '../core/push/pushInbox';
import {featureParts} from '../core/shell/featureParts';
import {TabBarHiddenContext} from '../ui';
import {AppTabBar} from './AppTabBar';
import {lazyScreen} from './lazyScreen';
import type {TabRoutes} from './routes';
import {type ScreenLoader, screensInTab, stacks, type tabs} from './screens';
import {noHeader, stackNavigator} from './stackNavigator';

/** A full-screen page in a tab has no tab bar below it, so it must keep clear of the phone's edge itself. */
function pageInTab(name: string, load: ScreenLoader) {
  const Content = lazyScreen(name, load);
  return load.isFullScreen ? withoutTabBar(Content) : Content;
}

const withoutTabBar = (Content: ComponentType): ComponentType =>
  function FullScreen(props: object) {
    return (
      <TabBarHiddenContext.Provider value={true}>
        <Content {...props} />
      </TabBarHiddenContext.Provider>
    );
  };

/** On an officer's tablet, the identity pages are shown below the station's bar. */
function pageAtStation(name: string, load: ScreenLoader) {
  const isIdentityPage = name === 'DocumentCapture' || name === 'SelfieCapture' || name === 'Liveness';
  const loadPage = async () => {
    if (!isIdentityPage) return load();
    const [Page, {withStationBar}] = await Promise.all([load(), import('../station/StationBar')]);
    return withStationBar(Page, name);
  };
  return withoutTabBar(lazyScreen(`station ${name}`, loadPage));
}

const tabStack = (tab: keyof typeof tabs) => stackNavigator(screensInTab(tab, givingInApp()), pageInTab);

const tabStacks = {
  Home: tabStack('Home'),
  Elections: tabStack('Elections'),
  Identity: tabStack('Identity'),
  Profile: tabStack('Profile'),
};

export const KYCNavigator = stackNavigator(stacks.KYCFlow, lazyScreen);
export const StationNavigator = stackNavigator(stacks.Station, pageAtStation);

const Tabs = createBottomTabNavigator<TabRoutes>();

export function MainNavigator() {
  const navigation = useNavigation();
  // Listen for tapped notifications here, where nothing has to load first: each is held for a short time only.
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
