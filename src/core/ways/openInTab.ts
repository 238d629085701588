import type {NavigationProp, ParamListBase} from '@react-navigation/native';

type Routes = ReactNavigation.RootParamList;
type Tab = 'Home' | 'Elections' | 'Identity' | 'Profile';
type Navigation = Pick<NavigationProp<ParamListBase>, 'navigate'>;

/** Opens a page in a tab with that tab's first page beneath it, so that "Back" has somewhere to go. */
export function openInTab<Page extends keyof Routes>(
  navigation: Navigation,
  tab: Tab,
  screen: Page,
  ...params: undefined extends Routes[Page] ? [Routes[Page]?] : [Routes[Page]]
) {
  navigation.navigate('Main', {screen: tab, params: {screen, params: params[0], initial: false}});
}
