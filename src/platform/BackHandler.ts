/**
 * The back step of the phone and the browser, which would otherwise leave the app. Entries of the app's own
 * history stand guard: each step takes one away and goes to the listeners instead.
 *
 * Browsers skip such entries when they were added without a touch, Safari for good. So they are added with a press,
 * Enter or the space bar, and several at once, for steps that follow each other. Other keys add none: a keyboard's own
 * back step is one.
 */
const GUARDS = 10;

type Listener = () => boolean | null | undefined;

const listeners: Listener[] = [];
let isWatching = false;
let guards = 0;

const guardsAt = (state: unknown) => (state as {guards?: number} | null)?.guards ?? 0;

function fillUp() {
  while (guards < GUARDS) history.pushState({guards: ++guards}, '');
}

/** The next step is the browser's own. */
function stepAside() {
  const standing = guards;
  guards = 0;
  if (standing) history.go(-standing);
}

function moved({state}: PopStateEvent) {
  const taken = guards - guardsAt(state);
  guards = guardsAt(state);
  if (taken <= 0) return;
  if (![...listeners].reverse().some(listener => listener())) return stepAside();
  // Firefox goes back to where the last touch was, past all guards at once.
  if (taken > 1) fillUp();
}

function watch() {
  if (isWatching) return;
  isWatching = true;
  guards = guardsAt(history.state);
  window.addEventListener('popstate', moved);
  window.addEventListener('click', fillUp, true);
  window.addEventListener('keydown', ({key}) => ['Enter', ' '].includes(key) && fillUp(), true);
}

export const BackHandler = {
  /**
   * Listeners are asked newest first, until one answers true: it has dealt with the step. When none does,
   * the next step leaves the app. The one who `asksLast` comes after all of them, whenever it was added.
   */
  addEventListener(_: 'hardwareBackPress', listener: Listener, {asksLast = false} = {}) {
    watch();
    if (asksLast) listeners.unshift(listener);
    else listeners.push(listener);
    return {
      remove() {
        const at = listeners.indexOf(listener);
        if (at >= 0) listeners.splice(at, 1);
      },
    };
  },

  /** Goes to the page before the app. Where there is none, the next step closes the app. */
  exitApp() {
    if (!guards) return history.back();
    window.addEventListener('popstate', () => history.back(), {once: true});
    stepAside();
  },
};
