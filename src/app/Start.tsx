import {useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {useAuthStore} from '../core/session';
import {useLangStore} from '../i18n';
import {keepInstalled, startNewestVersion} from '../platform/InstalledVersion';
import {claimWindow, startAgain, takeOver} from '../platform/OneWindow';
import {App} from './App';
import {OpenElsewhere} from './OpenElsewhere';

const READ_WITHIN_MS = 3000;

/** The saved session and language, read before anything is shown so that no member sees a sign-in flash by. */
const savedStores = [useAuthStore, useLangStore];
const readSaved = () =>
  Promise.all(
    savedStores.map(
      store =>
        new Promise<void>(resolve => {
          if (store.persist.hasHydrated()) resolve();
          else store.persist.onFinishHydration(() => resolve());
          // A store that can't be read never says so; the app then starts without it.
          setTimeout(resolve, READ_WITHIN_MS);
        }),
    ),
  );

/** What must be known before there is anything to show: whether the app is open in another window. */
export async function prepare(): Promise<{isOpenElsewhere: boolean}> {
  const [claim] = await Promise.all([claimWindow({onLost: startAgain}), readSaved()]);
  if (claim === 'held') await startNewestVersion();
  keepInstalled();
  return {isOpenElsewhere: claim !== 'held'};
}

/** Only one window at a time may work with the session: the first one, or the one that takes over. */
export function Start({isOpenElsewhere}: {isOpenElsewhere: boolean}) {
  const [isElsewhere, setIsElsewhere] = useState(isOpenElsewhere);
  if (!isElsewhere) return <App />;

  const carryOnHere = async () => {
    await takeOver();
    // The other window has changed what was saved since this one read it.
    await Promise.all(savedStores.map(store => store.persist.rehydrate()));
    setIsElsewhere(false);
  };
  return (
    <SafeAreaProvider>
      <OpenElsewhere onTakeOver={carryOnHere} />
    </SafeAreaProvider>
  );
}
