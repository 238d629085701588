import {NavigationContext} from '@react-navigation/native';
import {useContext} from 'react';
import {useTabBarHidden} from '../../ui';

/**
 * Returns whether the tab bar lies below this screen. If not, the screen itself keeps the phone's bottom edge
 * clear.
 */
export function useInTabs(): boolean {
  const navigation = useContext(NavigationContext);
  const isTabBarHidden = useTabBarHidden();
  return !isTabBarHidden && navigation?.getParent()?.getState()?.type === 'tab';
}
