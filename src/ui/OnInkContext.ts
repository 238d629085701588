import {createContext, useContext} from 'react';

/** Whether what stands below sits on a dark ink surface. The nearest provider decides. */
export const OnInkContext = createContext(false);

/** An explicit flag wins, so that a light piece inside an ink area keeps its light look. */
export function useOnInk(explicit?: boolean) {
  const surface = useContext(OnInkContext);
  return explicit ?? surface;
}
