import {createContext} from 'react';

/** True inside the page that the member sees, false inside pages behind it. The navigators provide it. */
export const InFrontContext = createContext(true);
