import {createContext, useContext} from 'react';

/**
 * True on a dark (ink) surface. Only `TopBar`, `IconButton`, `StepChip` and `Stepper` read it and take their light look by
 * themselves. Other components need their `onInk` or a variant for dark surfaces.
 */
export const OnInkContext = createContext(false);

/**
 * Returns whether a component is on a dark (ink) surface. `explicit` wins over the context, for a light card in a dark
 * area.
 */
export function useOnInk(explicit?: boolean) {
  const surface = useContext(OnInkContext);
  return explicit ?? surface;
}
