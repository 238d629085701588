import {useEffect, useState} from 'react';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {readClock} from '../core/clock';
import {useAuthStore} from '../core/session/session';
import {within} from '../core/within';
import {useLangStore} from '../i18n';
import {keepInstalled, startNewestVersion} from '../platform/InstalledVersion';
import {claimWindow, onPlaceLost, sayIdle} from '../platform/OneWindow';
import {isInForeignFrame, refusesToKeep} from '../platform/StartPlace';
import {App} from './App';
import {CantStart, type StartProblem} from './CantStart';
import {ErrorBoundary} from './ErrorBoundary';
import './features';

/** A browser whose storage gives no answer at all starts the app without what was saved. */
const READ_WITHIN_MS = 3000;

/** The saved session and language, read before anything is shown so that no member sees a sign-in flash by. */
const readSaved = () =>
  within(
    READ_WITHIN_MS,
    Promise.all([readClock(), ...[useAuthStore, useLangStore].map(store => store.persist.rehydrate())]),
    null,
  );

/** What must be known before there is anything to show: whether the app can work here. */
export async function prepare(): Promise<{problem: StartProblem | null}> {
  if (isInForeignFrame()) return {problem: 'framed'};
  if (refusesToKeep()) return {problem: 'nothingKept'};
  const claim = await claimWindow().catch(() => 'held');
  // Only now: a window from which this one takes over may have saved until it lost its place.
  await Promise.all([claim === 'held' && startNewestVersion(), readSaved()]);
  keepInstalled();
  return {problem: claim === 'held' ? null : 'openElsewhere'};
}

/** Only one window at a time may work with the session: the first one, or the one that takes over. */
export function Start({problem: atStart}: {problem: StartProblem | null}) {
  const [problem, setProblem] = useState(atStart);
  useEffect(() => onPlaceLost(() => setProblem('openElsewhere')), []);
  useEffect(() => {
    if (problem === 'openElsewhere') void sayIdle();
  }, [problem]);
  if (problem) return <Instead problem={problem} />;
  return (
    <ErrorBoundary instead={() => <Instead problem="stopped" />}>
      <App />
    </ErrorBoundary>
  );
}

const Instead = ({problem}: {problem: StartProblem}) => (
  <SafeAreaProvider>
    <CantStart problem={problem} />
  </SafeAreaProvider>
);
