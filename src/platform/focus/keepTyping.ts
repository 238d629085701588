import type {MouseEvent} from 'react';

/**
 * For what stands around a field: a browser would give the focus to the button that is pressed, and the phone's keyboard
 * would close with each message that is sent.
 */
export const KEEPS_TYPING = {
  onMouseDown: (event: MouseEvent) => {
    const {activeElement} = document;
    if (activeElement?.matches('textarea') && activeElement !== event.target) event.preventDefault();
  },
} as object;
