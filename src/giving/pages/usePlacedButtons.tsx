import type {ReactNode} from 'react';
import {useIsEnlarged, WhiteFooter} from '../../ui';

/** A page's main buttons stay in view below it. On an enlarged page they would leave it no room, and stand within it. */
export function usePlacedButtons(buttons: ReactNode) {
  const isEnlarged = useIsEnlarged();
  return {
    footer: !isEnlarged && buttons && <WhiteFooter>{buttons}</WhiteFooter>,
    within: isEnlarged && buttons,
  };
}
