/** The load in progress. It is part of the store, so that a sign-out resets it too. */
export interface HasPendingLoad<Answer> {
  pendingLoad: Promise<Answer> | null;
}

/** Makes a load run only once at a time: calls during a load return its promise. */
export const singleFlight =
  <Answer>(
    load: () => Promise<Answer>,
    get: () => HasPendingLoad<Answer>,
    set: (changes: HasPendingLoad<Answer>) => void,
  ) =>
  () => {
    const running = get().pendingLoad ?? load();
    set({pendingLoad: running});
    return running.finally(() => {
      if (get().pendingLoad === running) set({pendingLoad: null});
    });
  };
