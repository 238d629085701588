import type {MouseEvent} from 'react';

/**
 * Props for a view around a field and its buttons. Without them, the browser would give the focus to the pressed
 * button, and the phone's keyboard would close each time a message is sent or a search is cleared.
 */
export const KEEPS_KEYBOARD_OPEN = {
  onMouseDown: (event: MouseEvent) => {
    const {activeElement: field} = document;
    const isTyping = field?.matches('input, textarea') && event.currentTarget.contains(field);
    if (isTyping && event.target !== field) event.preventDefault();
  },
} as object;
