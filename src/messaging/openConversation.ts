import {createStoreUntil} from '../core/session/createStoreUntil';

const open = createStoreUntil<{id: string | null}>('signOut')(() => ({id: null}));

/** Returns the conversation that the member is looking at. New messages in it need no banner. */
export const openConversation = () => open.getState().id;

/** Marks a conversation as open. Returns a function that marks it as closed, unless another one is open by then. */
export function lookAtConversation(id: string) {
  const opened = {id};
  open.setState(opened, true);
  return () => {
    if (open.getState() === opened) open.setState({id: null});
  };
}
