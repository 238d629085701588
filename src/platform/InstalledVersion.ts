/** The installed copy of the app, with which it starts without a connection. */

const TAKE_OVER_MS = 5000;

/** Keeps a copy of this version. A newer one is fetched meanwhile and waits for the next start. */
export function keepInstalled() {
  if (import.meta.env.PROD) navigator.serviceWorker?.register('/sw.js').catch(() => {});
}

/**
 * Lets a newer version that waits take over, and starts again with it. Only the window that works may do
 * this, and only before anything is open in it.
 */
export async function startNewestVersion(): Promise<void> {
  const workers = navigator.serviceWorker;
  const waiting = (await workers?.getRegistration().catch(() => undefined))?.waiting;
  if (!waiting) return;
  const tookOver = await new Promise<boolean>(resolve => {
    workers.addEventListener('controllerchange', () => resolve(true), {once: true});
    setTimeout(() => resolve(false), TAKE_OVER_MS);
    waiting.postMessage({type: 'SKIP_WAITING'});
  });
  if (!tookOver) return;
  location.reload();
  await new Promise(() => {});
}
