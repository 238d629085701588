import {useEffect, useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {restoreClock} from '../core/clock';
import {useAuthStore} from '../core/session/session';
import {withTimeout} from '../core/withTimeout';
import {useLangStore} from '../i18n';
import {registerServiceWorker, startNewestVersion} from '../platform/InstalledVersion';
import {claimWindow, onWindowTakenOver, tellWorkerIdle} from '../platform/OneWindow';
import {isInForeignFrame, isStorageBlocked} from '../platform/startChecks';
import {App} from './App';
import {CantStart, type StartProblem} from './CantStart';
import {ErrorBoundary} from './ErrorBoundary';
import './features';

/** If the browser's storage doesn't respond within this time, the app starts without what was saved. */
const READ_WITHIN_MS = 3000;

/** Reads the saved session and language before anything is shown: otherwise the sign-in page would appear briefly. */
const readSaved = () =>
  withTimeout(
    READ_WITHIN_MS,
    Promise.all([restoreClock(), ...[useAuthStore, useLangStore].map(store => store.persist.rehydrate())]),
    null,
  );

/** Runs before anything is shown. `problem` says why the app can't work here, or is null. */
export async function prepare(): Promise<{problem: StartProblem | null}> {
  if (isInForeignFrame()) return {problem: 'framed'};
  if (isStorageBlocked()) return {problem: 'storageBlocked'};
  const claim = await claimWindow().catch(() => 'held');
  // Read what was saved only after `claimWindow`: until then, the window that this one replaces may save something new.
  await Promise.all([claim === 'held' && startNewestVersion(), readSaved()]);
  registerServiceWorker();
  return {problem: claim === 'held' ? null : 'openElsewhere'};
}

/** Shows the app, or why it can't start. Only one window may use the session: the first, or one that takes over. */
export function Start({problem: atStart}: {problem: StartProblem | null}) {
  const [problem, setProblem] = useState(atStart);
  useEffect(() => onWindowTakenOver(() => setProblem('openElsewhere')), []);
  useEffect(() => {
    if (problem === 'openElsewhere') void tellWorkerIdle();
  }, [problem]);
  if (problem) return <CantStartPage problem={problem} />;
  return (
    <ErrorBoundary fallback={() => <CantStartPage problem="stopped" />}>
      <App />
    </ErrorBoundary>
  );
}

const CantStartPage = ({problem}: {problem: StartProblem}) => (
  <SafeAreaProvider>
    <CantStart problem={problem} />
  </SafeAreaProvider>
);
