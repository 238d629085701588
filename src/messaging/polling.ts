/** How often an open page polls, in case live updates missed something. */
export const POLL_MS = 20_000;
