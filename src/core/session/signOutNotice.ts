import {useCallback, useEffect, useRef} from 'react';
import type {TextKey} from '../../i18n';
import {createStoreUntil} from './createStoreUntil';
import {useAuthStore} from './session';

/** Long enough for the member whose session has ended. The next person at the phone needn't read it. */
const SHOWN_FOR_MS = 10 * 60_000;

interface Notice {
  /** Identifies the screen that has set the notice. */
  from: object | null;
  text: TextKey | null;
}

const NOTHING: Notice = {from: null, text: null};
const useNotice = createStoreUntil<Notice>('appEnds')(() => NOTHING);
const isSignedIn = () => useAuthStore.getState().isAuthenticated;

let timer: ReturnType<typeof setTimeout> | undefined;
useAuthStore.subscribe(({isAuthenticated}, before) => {
  if (isAuthenticated === before.isAuthenticated) return;
  clearTimeout(timer);
  if (isAuthenticated) useNotice.setState(NOTHING);
  else timer = setTimeout(() => useNotice.setState(NOTHING), SHOWN_FOR_MS);
});

/**
 * Sets the message that the sign-in page shows if the session ends while this screen is open; null for none. The message
 * is never stored, and is gone once somebody signs in. Returns a function that corrects it, for a response that comes
 * after the session has ended.
 */
export function useSignOutNotice(text: TextKey | null): (corrected: TextKey | null) => void {
  const from = useRef({}).current;
  const setText = useCallback(
    (newText: TextKey | null) => useNotice.setState((): Notice => ({from, text: newText})),
    [from],
  );
  useEffect(() => {
    setText(text);
    return () => {
      if (isSignedIn()) useNotice.setState(NOTHING);
    };
  }, [setText, text]);
  return corrected => {
    if (!isSignedIn() && useNotice.getState().from === from) setText(corrected);
  };
}

/** Returns the message set by `useSignOutNotice`, for the sign-in page. */
export const useShownSignOutNotice = () => useNotice(({text}) => text);
