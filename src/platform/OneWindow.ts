/**
 * The name of the lock that lets only one window of this browser work with the session: two would overwrite each
 * other's data. The browser frees the lock when its window closes or crashes.
 */
export const WINDOW_LOCK = 'quillmere.window';
/** After a reload, the old page may take this long to free its lock. */
const LEAVING_MS = 400;
/** After this long in the background, phones have put a window to sleep. */
const ASLEEP_MS = 300_000;

let isHeld = false;
let isTakenOver = false;
let onTakenOver = () => {};

/**
 * Returns whether this window got the lock, which it then keeps until it closes or another window takes over. There is
 * no timeout: on a busy phone it could end before the browser's answer, and the app would seem to be open elsewhere.
 */
function requestLock(options: LockOptions) {
  return new Promise<boolean>(resolve => {
    navigator.locks
      .request(WINDOW_LOCK, options, async lock => {
        isHeld = lock !== null;
        resolve(isHeld);
        if (isHeld) await new Promise(() => {});
      })
      .catch(() => {
        resolve(false);
        if (isHeld) {
          isTakenOver = true;
          onTakenOver();
        }
        isHeld = false;
      });
  });
}

/** Claims the session for this window. With `takesOver`, it's taken from the window that has it. */
export async function claimWindow(takesOver = wasTakingOver()): Promise<'held' | 'elsewhere'> {
  if (isHeld || !navigator.locks) return 'held';
  const claim = () => requestLock(takesOver ? {steal: true} : {ifAvailable: true});
  if (await claim()) {
    setTimeout(freeOtherLocks, ASLEEP_MS);
    return 'held';
  }
  await new Promise(resolve => setTimeout(resolve, LEAVING_MS));
  return (await claim()) || (await givesNoLocks()) ? 'held' : 'elsewhere';
}

/**
 * True if the browser grants no lock at all, not even a free one. Chrome does so on a phone that was full at the first
 * visit.
 */
const givesNoLocks = () => navigator.locks.request(`${WINDOW_LOCK}.free`, lock => lock === null);

/**
 * Frees the locks of other windows. A window that fell asleep while sending would block the sending here until it's
 * closed. This must wait until any other window is asleep: one that is awake could send the same report at the same
 * time.
 */
async function freeOtherLocks() {
  const {held = []} = await navigator.locks.query();
  const ownId = held.find(({name}) => name === WINDOW_LOCK)?.clientId;
  if (!isHeld) return;
  for (const {name, clientId} of held) {
    if (clientId !== ownId) void navigator.locks.request(name!, {steal: true}, () => {});
  }
}

/** Tells the service worker that this window only says "already open". Push messages then go to the other window. */
export async function tellWorkerIdle() {
  const registration = await navigator.serviceWorker?.ready;
  registration?.active?.postMessage({type: 'IDLE'});
}

/** Calls the listener when another window takes over, or at once if one already has. */
export function onWindowTakenOver(listener: () => void) {
  onTakenOver = listener;
  if (isTakenOver) listener();
  window.addEventListener('pageshow', ({persisted}) => persisted && navigator.locks && reloadWithoutLock());
}

/**
 * Safari frees the lock of a page that the member leaves for another, and shows the old page when she goes back. That
 * page must reload. Other browsers keep the lock, and the page with all that she has typed.
 */
async function reloadWithoutLock() {
  const {held} = await navigator.locks.query();
  if (!held?.some(({name}) => name === WINDOW_LOCK) && !(await givesNoLocks())) reloadApp();
}

/**
 * Throws when another window has taken over. This one must no longer send or store anything: late work, such as
 * renewing tokens, would change the session of whoever uses the app now.
 */
export function assertActiveWindow() {
  if (isTakenOver) throw new Error('The app is open in another window.');
}

/** Takes over by a reload, because the host may no longer have the files of the version in this window. */
export function takeOver() {
  sessionStorage.setItem(WINDOW_LOCK, 'takes over');
  reloadApp();
}

/** Returns whether `takeOver` has just reloaded this window. True only once. */
function wasTakingOver() {
  const isTakingOver = sessionStorage.getItem(WINDOW_LOCK) !== null;
  sessionStorage.removeItem(WINDOW_LOCK);
  return isTakingOver;
}

/** Reloads the app in this window. */
export const reloadApp = () => location.reload();
