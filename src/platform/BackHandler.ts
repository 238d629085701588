/**
 * A back step of the phone or the browser would leave the app. So the app adds guard entries to the browser's history:
 * each back step uses up one and is passed to the listeners instead.
 *
 * Browsers skip entries that were added without a touch: Chrome and Firefox until the page is touched, Safari for good.
 * So they are added at a click, Enter or the space bar, and several at once for back steps in quick succession. Other
 * keys add none: one of them may itself be the keyboard's back step.
 */
const GUARDS = 10;

type Listener = () => boolean | null | undefined;

const listeners: Listener[] = [];
let isWatching = false;
let guards = 0;

const guardsAt = (state: unknown) => (state as {guards?: number} | null)?.guards ?? 0;

function addGuards() {
  while (guards < GUARDS) history.pushState({guards: ++guards}, '');
}

/** Removes the guard entries, so that the next back step leaves the app. */
function removeGuards() {
  const remaining = guards;
  guards = 0;
  if (remaining) history.go(-remaining);
}

function onPopState({state}: PopStateEvent) {
  const passed = guards - guardsAt(state);
  guards = guardsAt(state);
  if (passed <= 0) return;
  if (![...listeners].reverse().some(listener => listener())) return removeGuards();
  // Firefox passes all entries since the last touch at once, so the guards are needed again.
  if (passed > 1) addGuards();
}

function watch() {
  if (isWatching) return;
  isWatching = true;
  guards = guardsAt(history.state);
  window.addEventListener('popstate', onPopState);
  window.addEventListener('click', addGuards, true);
  window.addEventListener('keydown', ({key}) => ['Enter', ' '].includes(key) && addGuards(), true);
}

export const BackHandler = {
  /**
   * Adds a listener. A back step asks the newest one first, until one returns true because it has handled the step. If
   * none does, the next step leaves the app. With `isAskedLast`, a listener comes after all others, whenever it was
   * added.
   */
  addEventListener(_: 'hardwareBackPress', listener: Listener, {isAskedLast = false} = {}) {
    watch();
    if (isAskedLast) listeners.unshift(listener);
    else listeners.push(listener);
    return {
      remove() {
        const at = listeners.indexOf(listener);
        if (at >= 0) listeners.splice(at, 1);
      },
    };
  },
};
