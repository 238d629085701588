import {createContext, useContext} from 'react';

/** Whether the screen below stands without the app's tab bar. The navigators know it and say so here. */
export const TabBarContext = createContext(false);

export const useTabBarHidden = () => useContext(TabBarContext);
