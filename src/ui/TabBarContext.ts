import {createContext, useContext} from 'react';

/** True for screens without the app's tab bar below them. The navigators set it. */
export const TabBarContext = createContext(false);

export const useTabBarHidden = () => useContext(TabBarContext);
