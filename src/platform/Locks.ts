/** The latest work in this window for each lock, which the next work waits for. */
const turns = new Map<string, Promise<unknown>>();

/**
 * Runs work while nobody else, in this window or another, holds the lock of that name. The browser frees the locks of a
 * window that closes. Some browsers have no locks between windows, and on full phones Chrome grants none: there, only
 * work in this window waits for its turn.
 */
export function withLock<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  const turn = (turns.get(name) ?? Promise.resolve()).then(() =>
    navigator.locks ? (navigator.locks.request(name, work) as Promise<Result>) : work(),
  );
  turns.set(
    name,
    turn.catch(() => {}),
  );
  return turn;
}
