import {createUntil} from '../core/session/createUntil';

const open = createUntil<{id: string | null}>('signOut')(() => ({id: null}));

/** The conversation that the member is looking at: news of it needs no banner. */
export const openConversation = () => open.getState().id;

export const setOpenConversation = (id: string | null) => open.setState({id});
