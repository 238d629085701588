import {NavigationContext} from '@react-navigation/native';
import {useContext} from 'react';
import {useTabBarHidden} from '../../ui';

/** Whether the tab bar lies below this screen, in the place that it would otherwise keep clear itself. */
export function useInTabs(): boolean {
  const navigation = useContext(NavigationContext);
  const isTabBarHidden = useTabBarHidden();
  return !isTabBarHidden && navigation?.getParent()?.getState()?.type === 'tab';
}
