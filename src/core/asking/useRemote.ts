import {useRef, useState} from 'react';

/**
 * What a screen shows of the server. `reload` is a load that the member sees, and sees fail; `refresh` is
 * a silent one that keeps what is shown when it fails. Only the newest of all loads counts.
 */
export function useRemote<Loaded>(load: () => Promise<Loaded>) {
  const [data, setData] = useState<Loaded | null>(null);
  const [error, setError] = useState<unknown>(null);
  const [loading, setLoading] = useState(true);
  const newest = useRef(0);
  const newestReload = useRef(0);
  const latestLoad = useRef(load);
  latestLoad.current = load;

  const [operations] = useState(() => {
    const run = async (call: number, onFailure?: (failure: unknown) => void) => {
      try {
        const loaded = await latestLoad.current();
        if (call !== newest.current) return;
        setData(() => loaded);
        setError(null);
      } catch (failure) {
        if (call === newest.current) onFailure?.(failure);
      }
    };
    return {
      refresh: () => run(++newest.current),
      reload: async () => {
        const call = ++newest.current;
        newestReload.current = call;
        setLoading(true);
        setError(null);
        await run(call, setError);
        // One that a refresh has overtaken still ends what it began.
        if (call === newestReload.current) setLoading(false);
      },
    };
  });
  return {data, error, loading, ...operations};
}
