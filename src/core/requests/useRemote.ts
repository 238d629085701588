import {useRef, useState} from 'react';

/**
 * Loads what a screen shows. `reload` shows its progress and its failure. `refresh` is silent, and if it fails the data
 * stays. An error stays until the next response. A response is ignored only if a later request has already been
 * answered: if each request cancelled the one before, a slow connection would never show anything. `load` can call
 * `willBeUsed` to learn whether its response will still be used.
 */
export function useRemote<Loaded>(load: (willBeUsed: () => boolean) => Promise<Loaded>) {
  const [data, setData] = useState<Loaded | null>(null);
  const [error, setError] = useState<unknown>(null);
  const [loading, setLoading] = useState(true);
  const newestCall = useRef(0);
  const newestAnswered = useRef(0);
  const newestReload = useRef(0);
  const latestLoad = useRef(load);
  latestLoad.current = load;
  const hasData = useRef(false);

  const [operations] = useState(() => {
    const run = async (call: number, onFailure?: (failure: unknown) => void) => {
      const willBeUsed = () => call >= newestAnswered.current;
      try {
        const loaded = await latestLoad.current(willBeUsed);
        if (!willBeUsed()) return;
        newestAnswered.current = call;
        hasData.current = true;
        setData(() => loaded);
        setError(null);
        // Even if an earlier `reload` is still under way: its response won't be used.
        setLoading(false);
      } catch (failure) {
        if (call > newestAnswered.current) onFailure?.(failure);
      }
    };
    const refresh = () => run(++newestCall.current);
    return {
      refresh,
      /**
       * Shows a change that the member has just made or a live event reports. Responses to earlier requests are
       * ignored, because they may lack that change.
       */
      update: (change: (shown: Loaded) => Loaded) => {
        newestAnswered.current = ++newestCall.current;
        if (!hasData.current) return void refresh();
        setData(shown => change(shown as Loaded));
      },
      reload: async () => {
        const call = ++newestCall.current;
        newestReload.current = call;
        setLoading(true);
        await run(call, setError);
        if (call === newestReload.current) setLoading(false);
      },
    };
  });
  return {data, error, loading, ...operations};
}
