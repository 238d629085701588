import {useEffect, useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {readClock} from '../core/clock';
import {useAuthStore} from '../core/session/session';
import {useLangStore} from '../i18n';
import {keepInstalled, startNewestVersion} from '../platform/InstalledVersion';
import {claimWindow, takeOver} from '../platform/OneWindow';
import {App} from './App';
import './features';
import {OpenElsewhere} from './OpenElsewhere';

/** A browser whose storage gives no answer at all starts the app without what was saved. */
const READ_WITHIN_MS = 3000;

/** The saved session and language, read before anything is shown so that no member sees a sign-in flash by. */
const readSaved = () =>
  Promise.race([
    Promise.all([readClock(), ...[useAuthStore, useLangStore].map(store => store.persist.rehydrate())]),
    new Promise(resolve => setTimeout(resolve, READ_WITHIN_MS)),
  ]);

let showOpenElsewhere = () => {};

/** What must be known before there is anything to show: whether the app is open in another window. */
export async function prepare(): Promise<{isOpenElsewhere: boolean}> {
  const claim = await claimWindow({onLost: () => showOpenElsewhere()});
  if (claim === 'held') await startNewestVersion();
  // Only now: a window from which this one takes over may have saved until it lost its place.
  await readSaved();
  keepInstalled();
  return {isOpenElsewhere: claim !== 'held'};
}

/** Only one window at a time may work with the session: the first one, or the one that takes over. */
export function Start({isOpenElsewhere}: {isOpenElsewhere: boolean}) {
  const [isElsewhere, setIsElsewhere] = useState(isOpenElsewhere);
  useEffect(() => {
    showOpenElsewhere = () => setIsElsewhere(true);
  }, []);
  if (!isElsewhere) return <App />;
  return (
    <SafeAreaProvider>
      <OpenElsewhere onTakeOver={takeOver} />
    </SafeAreaProvider>
  );
}
