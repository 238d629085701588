import {createContext, useContext} from 'react';

/** True on a dark (ink) surface, where components take their light look. */
export const OnInkContext = createContext(false);

/**
 * Returns whether a component is on a dark (ink) surface. `explicit` wins over the context, for a light card in a dark
 * area.
 */
export function useOnInk(explicit?: boolean) {
  const surface = useContext(OnInkContext);
  return explicit ?? surface;
}
