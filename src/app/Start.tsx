import {useEffect, useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {useAuthStore} from '../core/session';
import {useLangStore} from '../i18n';
import {keepInstalled, startNewestVersion} from '../platform/InstalledVersion';
import {claimWindow, startAgain, takeOver} from '../platform/OneWindow';
import {App} from './App';
import {OpenElsewhere} from './OpenElsewhere';

type Place = 'unknown' | 'here' | 'elsewhere';

/** The saved session and language, read before anything is shown so that no member sees a sign-in flash by. */
const savedStores = [useAuthStore, useLangStore];
const readSaved = () =>
  Promise.all(
    savedStores.map(
      store =>
        new Promise<void>(resolve => {
          if (store.persist.hasHydrated()) resolve();
          else store.persist.onFinishHydration(() => resolve());
        }),
    ),
  );

/** Only one window at a time may work with the session: the first one, or the one that takes over. */
export function Start() {
  const [place, setPlace] = useState<Place>('unknown');

  useEffect(() => {
    const begin = async () => {
      const [claim] = await Promise.all([claimWindow({onLost: startAgain}), readSaved()]);
      if (claim === 'held') await startNewestVersion();
      setPlace(claim === 'held' ? 'here' : 'elsewhere');
      keepInstalled();
    };
    begin();
  }, []);

  const carryOnHere = async () => {
    await takeOver();
    // The other window has changed what was saved since this one read it.
    await Promise.all(savedStores.map(store => store.persist.rehydrate()));
    setPlace('here');
  };

  if (place === 'here') return <App />;
  if (place === 'unknown') return null;
  return (
    <SafeAreaProvider>
      <OpenElsewhere onTakeOver={carryOnHere} />
    </SafeAreaProvider>
  );
}
