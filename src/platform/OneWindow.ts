/**
 * Only one window of this browser works with the session: two would overwrite what the other has saved. The
 * browser frees the place by itself when its window closes or crashes.
 */
export const PLACE = 'quillmere.window';
/** A page that is being loaded again may find its own predecessor still leaving. */
const LEAVING_MS = 400;
/** By then phones have put a window to sleep that nobody sees. */
const ASLEEP_MS = 300_000;

let isHeld = false;
let isLost = false;
let tellLost = () => {};

/**
 * Gives whether this window got the place; it then keeps it until it ends or another takes over. The browser
 * says at once whether the place is free: a phone so busy that a time-out overtakes the answer would else
 * find the app open elsewhere when it isn't.
 */
function hold(options: LockOptions) {
  return new Promise<boolean>(resolve => {
    navigator.locks
      .request(PLACE, options, async lock => {
        isHeld = lock !== null;
        resolve(isHeld);
        if (isHeld) await new Promise(() => {});
      })
      .catch(() => {
        resolve(false);
        if (isHeld) {
          isLost = true;
          tellLost();
        }
        isHeld = false;
      });
  });
}

/** Takes over where the member wants to carry on in this window, whichever has the place. */
export async function claimWindow(takesOver = wasTakingOver()): Promise<'held' | 'elsewhere'> {
  if (isHeld || !navigator.locks) return 'held';
  const claim = () => hold(takesOver ? {steal: true} : {ifAvailable: true});
  if (await claim()) {
    setTimeout(freeOtherLocks, ASLEEP_MS);
    return 'held';
  }
  await new Promise(resolve => setTimeout(resolve, LEAVING_MS));
  return (await claim()) || (await givesNoLocks()) ? 'held' : 'elsewhere';
}

/** Chrome gives nobody a lock, not even a free one, where the phone was full at the first visit. */
const givesNoLocks = () => navigator.locks.request(`${PLACE}.free`, lock => lock === null);

/**
 * A window that the phone has put to sleep while it sent something would hold up the sending here until it's closed. One
 * that is awake is waited for: the same report would go out from both at once.
 */
async function freeOtherLocks() {
  const {held = []} = await navigator.locks.query();
  const own = held.find(({name}) => name === PLACE)?.clientId;
  if (!isHeld) return;
  for (const {name, clientId} of held) {
    if (clientId !== own) void navigator.locks.request(name!, {steal: true}, () => {});
  }
}

/** Notifications then go to the window that works. */
export async function sayIdle() {
  const registration = await navigator.serviceWorker?.ready;
  registration?.active?.postMessage({type: 'IDLE'});
}

/** Tells when another window takes over, also if one already has. */
export function onPlaceLost(tell: () => void) {
  tellLost = tell;
  if (isLost) tell();
  window.addEventListener('pageshow', ({persisted}) => persisted && navigator.locks && regainPlace());
}

/**
 * Safari takes the place from a page that the member leaves for another, and shows it as it was when she goes back. Other
 * browsers leave it there, with all that she has typed.
 */
async function regainPlace() {
  const {held} = await navigator.locks.query();
  if (!held?.some(({name}) => name === PLACE) && !(await givesNoLocks())) startAgain();
}

/**
 * A window that has lost its place sends and keeps nothing any more: what it does late, such as renewing tokens, would
 * reach into the session of whoever uses the app now.
 */
export function mustHavePlace() {
  if (isLost) throw new Error('The app is open in another window.');
}

/** Carries on in this window, with the newest version: the one it was opened with may be gone by now. */
export function takeOver() {
  sessionStorage.setItem(PLACE, 'takes over');
  startAgain();
}

function wasTakingOver() {
  const asked = sessionStorage.getItem(PLACE) !== null;
  sessionStorage.removeItem(PLACE);
  return asked;
}

/** Loads the app anew in this window. */
export const startAgain = () => location.reload();
