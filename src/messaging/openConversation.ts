let open: string | null = null;

/** The conversation that the member is looking at: news of it needs no banner. */
export const openConversation = () => open;

export function setOpenConversation(id: string | null) {
  open = id;
}
