import {createUntil} from '../core/session/createUntil';

const open = createUntil<{id: string | null}>('signOut')(() => ({id: null}));

/** The conversation that the member is looking at: news of it needs no banner. */
export const openConversation = () => open.getState().id;

/** Gives what ends it. Another one may have come in front by then, and stays. */
export function lookAtConversation(id: string) {
  const look = {id};
  open.setState(look, true);
  return () => {
    if (open.getState() === look) open.setState({id: null});
  };
}
