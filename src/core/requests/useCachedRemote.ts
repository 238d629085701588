import {useCallback, useEffect, useEffectEvent, useRef, useState} from 'react';
import {unreachableError} from '../api/ApiError';
import {isFinalRefusal} from '../api/finalRefusal';
import {EMPTY_ANSWER} from '../readers';
import {currentOwner, isCurrentOwner} from '../session/WorkOwner';
import {cacheAnswer, cachedAnswer, forgetAnswer} from '../storage/cachedAnswers';
import {useRemote} from './useRemote';

interface Cached<Loaded> {
  value: Loaded;
  at: number;
}

/**
 * Like `useRemote`, for data that a member needs offline too. The last response is cached on the phone, and shown until
 * the server responds, or if it doesn't. `cachedAt` is then the time of that response; `LastUpdatedNote` shows it.
 */
export function useCachedRemote<Loaded, Answer>(
  name: string,
  ask: () => Promise<Answer>,
  read: (answer: unknown) => Loaded,
  /** Removes what must not be stored unencrypted, such as the numbers of an ID card. */
  toCache: (answer: Answer) => unknown = answer => answer,
) {
  const [cached, setCached] = useState<Cached<Loaded> | null>(null);
  const [isRefused, setIsRefused] = useState(false);
  const latest = useRef<{answer: Answer; value: Loaded}>(null);
  const remote = useRemote(async willBeUsed => {
    const owner = currentOwner();
    try {
      const answer = await ask();
      // `dedupeRequest` may return the same response again. The page isn't rendered again for it.
      const value = answer === latest.current?.answer ? latest.current.value : read(answer);
      const cacheable = toCache(answer);
      const isEmpty = cacheable === EMPTY_ANSWER;
      // An empty response is no reason to drop the cached one.
      if (isEmpty && (await cachedAnswer(name))) throw unreachableError();
      if (!isEmpty && willBeUsed() && isCurrentOwner(owner)) void cacheAnswer(name, cacheable);
      setIsRefused(false);
      latest.current = {answer, value};
      return value;
    } catch (error) {
      if (isFinalRefusal(error) && willBeUsed() && isCurrentOwner(owner)) {
        setIsRefused(true);
        void forgetAnswer(name);
      }
      throw error;
    }
  });

  const readCached = useEffectEvent(read);
  useEffect(() => {
    setIsRefused(false);
    const show = async () => {
      const found = await cachedAnswer(name);
      // Once the server has responded, the cached response isn't shown any more.
      if (found && !latest.current) setCached({value: readCached(found.answer), at: found.at});
    };
    show().catch(() => {});
  }, [name]);

  const {update: updateAnswer} = remote;
  const update = useCallback(
    (change: (shown: Loaded) => Loaded) => {
      setCached(shown => shown && {...shown, value: change(shown.value)});
      updateAnswer(change);
    },
    [updateAnswer],
  );

  return {
    ...remote,
    /** Like `update` of `useRemote`. While the page shows cached data, `update` also reloads it. */
    update,
    /**
     * True when the server's last response was a refusal, even if later requests got no response. `data` keeps what was
     * loaded before.
     */
    isRefused,
    data: remote.data ?? (isRefused ? null : (cached?.value ?? null)),
    cachedAt: remote.data || isRefused ? null : (cached?.at ?? null),
  };
}
