/** How often what is in view asks anew, for what live updates didn't bring. */
export const POLL_MS = 20_000;
