/** Keeps the running load in the store itself, so that a sign-out resets both. */
export interface WithLoad<Answer> {
  underWay: Promise<Answer> | null;
}

/** Makes a load run once at a time: calls during a load return its promise. */
export const singleFlight =
  <Answer>(load: () => Promise<Answer>, get: () => WithLoad<Answer>, set: (news: WithLoad<Answer>) => void) =>
  () => {
    const running = get().underWay ?? load();
    set({underWay: running});
    return running.finally(() => {
      if (get().underWay === running) set({underWay: null});
    });
  };
