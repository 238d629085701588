import {useState} from 'react';

/** The actions of a page with a button on each of its rows: which rows are busy, and how the last one failed. */
export function useRunning(readAnew: () => Promise<void>) {
  const [busy, setBusy] = useState<string[]>([]);
  const [failure, setFailure] = useState<unknown>(null);
  const run = async (id: string, action: (id: string) => Promise<unknown>) => {
    if (busy.includes(id)) return;
    setBusy(running => [...running, id]);
    setFailure(null);
    await action(id).catch(setFailure);
    // After a failure too: the answer may only have been lost.
    await readAnew();
    setBusy(running => running.filter(other => other !== id));
  };
  return {run, failure, isBusy: (id: string) => busy.includes(id)};
}
