/** The part of a store that holds its running load, so that both are forgotten together. */
export interface WithLoad<Answer> {
  underWay: Promise<Answer> | null;
}

/** Makes a load run once at a time: whoever calls it meanwhile gets the same promise. */
export const singleFlight =
  <Answer>(load: () => Promise<Answer>, get: () => WithLoad<Answer>, set: (news: WithLoad<Answer>) => void) =>
  () => {
    const running = get().underWay ?? load();
    set({underWay: running});
    return running.finally(() => {
      if (get().underWay === running) set({underWay: null});
    });
  };
