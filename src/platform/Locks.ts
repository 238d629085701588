/** Work that waits for its turn on a device that has no locks between windows. */
const turns = new Map<string, Promise<unknown>>();

/**
 * Runs work while nobody else, in this window or another, holds the lock of that name. A window that ends
 * gives its locks back.
 */
export function withLock<Result>(name: string, work: () => Promise<Result>): Promise<Result> {
  if (navigator.locks) return navigator.locks.request(name, work) as Promise<Result>;
  const turn = (turns.get(name) ?? Promise.resolve()).then(work);
  turns.set(
    name,
    turn.catch(() => {}),
  );
  return turn;
}
