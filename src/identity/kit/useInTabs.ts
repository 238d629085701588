import {NavigationContext} from '@react-navigation/native';
import {useContext} from 'react';
import {useTabBarHidden} from '../../ui';

/**
 * Returns whether the tab bar is shown below this screen. If not, the screen itself leaves the phone's bottom edge
 * free.
 */
export function useInTabs(): boolean {
  const navigation = useContext(NavigationContext);
  const isTabBarHidden = useTabBarHidden();
  return !isTabBarHidden && navigation?.getParent()?.getState()?.type === 'tab';
}
