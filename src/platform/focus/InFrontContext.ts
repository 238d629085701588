import {createContext} from 'react';

/** Whether the page within is the one that the member has before her. The navigators know it and say so here. */
export const InFrontContext = createContext(true);
