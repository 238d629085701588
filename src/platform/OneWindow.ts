/**
 * Only one window of this browser works with the session: two would overwrite what the other has saved. The
 * browser frees the place by itself when its window closes or crashes.
 */
const PLACE = 'quillmere.window';
/** A page that is being loaded again may find its own predecessor still leaving. */
const LEAVING_MS = 400;

let isHeld = false;
let tellLost = () => {};

/** Gives whether this window got the place; it then keeps it until it ends or another takes over. */
function hold(options: LockOptions) {
  return new Promise<boolean>(resolve => {
    navigator.locks
      .request(PLACE, options, () => {
        isHeld = true;
        resolve(true);
        return new Promise(() => {});
      })
      .catch(() => {
        resolve(false);
        if (isHeld) tellLost();
        isHeld = false;
      });
  });
}

/** Takes the place for this window if no other has it. `onLost` is called when another takes over. */
export async function claimWindow({onLost}: {onLost: () => void}): Promise<'held' | 'elsewhere'> {
  tellLost = onLost;
  const isMine = isHeld || !navigator.locks || (await hold({signal: AbortSignal.timeout(LEAVING_MS)}));
  return isMine ? 'held' : 'elsewhere';
}

/** Carries on in this window. The other one is told that it has lost its place. */
export async function takeOver(): Promise<void> {
  if (!isHeld && navigator.locks) await hold({steal: true});
}

/** Loads the app anew in this window. */
export const startAgain = () => location.reload();
