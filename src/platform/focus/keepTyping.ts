import type {MouseEvent} from 'react';

/**
 * For what stands around a field: a browser would give the focus to the button that is pressed, and the phone's keyboard
 * would close with each message that is sent, and each search that is cleared.
 */
export const KEEPS_TYPING = {
  onMouseDown: (event: MouseEvent) => {
    const {activeElement: field} = document;
    const isTyping = field?.matches('input, textarea') && event.currentTarget.contains(field);
    if (isTyping && event.target !== field) event.preventDefault();
  },
} as object;
