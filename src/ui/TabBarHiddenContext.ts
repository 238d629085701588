import {createContext, useContext} from 'react';

/** True for screens without the app's tab bar below them. The navigators set it. */
export const TabBarHiddenContext = createContext(false);

export const useTabBarHidden = () => useContext(TabBarHiddenContext);
