import type {NavigationProp, ParamListBase} from '@react-navigation/native';

type Routes = ReactNavigation.RootParamList;
type Tab = 'Home' | 'Elections' | 'Identity' | 'Profile';
type Navigation = Pick<NavigationProp<ParamListBase>, 'navigate' | 'getParent' | 'isFocused'>;

/**
 * Opens a page in a tab, above that tab's first page, so that "Back" has somewhere to go. Does nothing while the tabs
 * are covered, so as not to interrupt an identity check or the work of a polling station.
 */
export function openInTab<Page extends keyof Routes>(
  navigation: Navigation,
  tab: Tab,
  screen: Page,
  ...params: undefined extends Routes[Page] ? [Routes[Page]?] : [Routes[Page]]
) {
  let tabs: Pick<Navigation, 'getParent' | 'isFocused'> = navigation;
  for (let parent = tabs.getParent(); parent; parent = parent.getParent()) tabs = parent;
  if (!tabs.isFocused()) return;
  navigation.navigate('Main', {screen: tab, params: {screen, params: params[0], initial: false}});
}
