import {useCallback, useEffect, useRef} from 'react';
import type {TextKey} from '../../i18n';
import {createUntil} from './createUntil';
import {useAuthStore} from './session';

/** Long enough for whoever held the phone when the session ended; the next person needn't read it. */
const STAYS_MS = 10 * 60_000;

interface Parting {
  from: object | null;
  word: TextKey | null;
}

const NOTHING: Parting = {from: null, word: null};
const useParting = createUntil<Parting>('appEnds')(() => NOTHING);
const isSignedIn = () => useAuthStore.getState().isAuthenticated;

let timer: ReturnType<typeof setTimeout> | undefined;
useAuthStore.subscribe(({isAuthenticated}, before) => {
  if (isAuthenticated === before.isAuthenticated) return;
  clearTimeout(timer);
  if (isAuthenticated) useParting.setState(NOTHING);
  else timer = setTimeout(() => useParting.setState(NOTHING), STAYS_MS);
});

/**
 * What the sign-in page says when the session ends while this screen is open, and takes it away; null for nothing. It
 * is never saved, and gone once somebody signs in. Gives a way to correct it, for an answer that comes after that end.
 */
export function usePartingWord(word: TextKey | null): (corrected: TextKey | null) => void {
  const from = useRef({}).current;
  const say = useCallback(
    (said: TextKey | null) => useParting.setState((): Parting => ({from, word: said})),
    [from],
  );
  useEffect(() => {
    say(word);
    return () => {
      if (isSignedIn()) useParting.setState(NOTHING);
    };
  }, [say, word]);
  return corrected => {
    if (!isSignedIn() && useParting.getState().from === from) say(corrected);
  };
}

/** For the sign-in page. */
export const useWordLeft = () => useParting(({word}) => word);
