import {createStoreUntil} from '../core/session/createStoreUntil';

const visible = createStoreUntil<{id: string | null}>('signOut')(() => ({id: null}));

/** Returns the id of the conversation that is on the screen, or null. New messages in it need no banner. */
export const visibleConversationId = () => visible.getState().id;
/** Calls `listener` when another conversation is on the screen, or none. Returns a function that stops this. */
export const onVisibleConversation = (listener: (id: string | null) => void) =>
  visible.subscribe(({id}) => listener(id));

/**
 * Notes which conversation is on the screen. Returns a function to call when the member leaves it, which changes nothing
 * if another conversation is on the screen by then.
 */
export function setVisibleConversation(id: string) {
  const state = {id};
  visible.setState(state, true);
  return () => {
    if (visible.getState() === state) visible.setState({id: null});
  };
}
