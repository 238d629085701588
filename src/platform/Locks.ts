/** Work that waits for its turn in this window. */
const turns = new Map<string, Promise<unknown>>();

/**
 * Runs work while nobody else, in this window or another, holds the lock of that name. A window that ends gives its
 * locks back. Some devices have no locks between windows, and some browsers on full phones give them to nobody.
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
