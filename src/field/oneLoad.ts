/** What a store notes of its loads, so that they are forgotten with it. */
export interface WithLoad<Answer> {
  underWay: Promise<Answer> | null;
}

/** Loads a store's record once at a time: whoever asks meanwhile gets the same answer. */
export const oneLoad =
  <Answer>(load: () => Promise<Answer>, get: () => WithLoad<Answer>, set: (news: WithLoad<Answer>) => void) =>
  () => {
    const mine = get().underWay ?? load();
    set({underWay: mine});
    return mine.finally(() => {
      if (get().underWay === mine) set({underWay: null});
    });
  };
