import {useRef, useState} from 'react';

/**
 * What a screen shows of the server. `reload` is a load that the member sees, and sees fail; `refresh` is a silent one
 * that keeps what is shown when it fails. A failure stands until the next answer: what is being tried again isn't there
 * yet. An answer counts unless a load that began later has already answered: on a line slower than the page asks, each
 * question would else be dropped for the next. `load` can ask whether its own still counts.
 */
export function useRemote<Loaded>(load: (counts: () => boolean) => Promise<Loaded>) {
  const [data, setData] = useState<Loaded | null>(null);
  const [error, setError] = useState<unknown>(null);
  const [loading, setLoading] = useState(true);
  const begun = useRef(0);
  const answered = useRef(0);
  const newestReload = useRef(0);
  const latestLoad = useRef(load);
  latestLoad.current = load;
  const hasData = useRef(false);

  const [operations] = useState(() => {
    const run = async (call: number, onFailure?: (failure: unknown) => void) => {
      const counts = () => call >= answered.current;
      try {
        const loaded = await latestLoad.current(counts);
        if (!counts()) return;
        answered.current = call;
        hasData.current = true;
        setData(() => loaded);
        setError(null);
        // A load that began earlier may still be on its way; nobody waits for it any more.
        setLoading(false);
      } catch (failure) {
        if (call > answered.current) onFailure?.(failure);
      }
    };
    const refresh = () => run(++begun.current);
    return {
      refresh,
      /**
       * Puts in what the member has just done, or a live event has told. Loads that began before know nothing of
       * it and don't count any more.
       */
      update: (change: (shown: Loaded) => Loaded) => {
        answered.current = ++begun.current;
        if (!hasData.current) return void refresh();
        setData(shown => change(shown as Loaded));
      },
      reload: async () => {
        const call = ++begun.current;
        newestReload.current = call;
        setLoading(true);
        await run(call, setError);
        if (call === newestReload.current) setLoading(false);
      },
    };
  });
  return {data, error, loading, ...operations};
}
