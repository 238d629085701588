import {useCallback, useEffect, useEffectEvent, useState} from 'react';
import {unreachable} from '../api/ApiError';
import {isFinalRefusal} from '../api/finalRefusal';
import {NOTHING} from '../readers';
import {isStillTheirs, whoseWork} from '../session/WorkOwner';
import {forgetAnswer, keepAnswer, keptAnswer} from '../storage/keptAnswers';
import {useRemote} from './useRemote';

interface Kept<Loaded> {
  value: Loaded;
  at: number;
}

/**
 * `useRemote` for what a member needs without a connection too. The last answer stays on the phone for her and is
 * shown until the server answers, or when it doesn't; `keptAt` then tells how old it is. `KeptNote` says so.
 */
export function useKept<Loaded, Answer>(
  name: string,
  ask: () => Promise<Answer>,
  read: (answer: unknown) => Loaded,
  /** Leaves out what mustn't lie open on the phone, such as the numbers of an ID card. */
  toKeep: (answer: Answer) => unknown = answer => answer,
) {
  const [kept, setKept] = useState<Kept<Loaded> | null>(null);
  const [isRefused, setIsRefused] = useState(false);
  const remote = useRemote(async counts => {
    const owner = whoseWork();
    try {
      const answer = await ask();
      const value = read(answer);
      const news = toKeep(answer);
      const isEmpty = news === NOTHING;
      // It says nothing against the last one.
      if (isEmpty && (await keptAnswer(name))) throw unreachable();
      if (!isEmpty && counts() && isStillTheirs(owner)) void keepAnswer(name, news);
      setIsRefused(false);
      return value;
    } catch (error) {
      if (isFinalRefusal(error) && counts() && isStillTheirs(owner)) {
        setIsRefused(true);
        void forgetAnswer(name);
      }
      throw error;
    }
  });

  const readKept = useEffectEvent(read);
  useEffect(() => {
    setIsRefused(false);
    const show = async () => {
      const found = await keptAnswer(name);
      if (found) setKept({value: readKept(found.answer), at: found.at});
    };
    show().catch(() => {});
  }, [name]);

  const {update: updateAnswer} = remote;
  const update = useCallback(
    (change: (shown: Loaded) => Loaded) => {
      setKept(shown => shown && {...shown, value: change(shown.value)});
      updateAnswer(change);
    },
    [updateAnswer],
  );

  return {
    ...remote,
    /** As that of `useRemote`, also while the page stands on the phone's own copy: the rest of it is then asked for. */
    update,
    /** The server's last word was a no, also while the line is broken since. `data` still has what it had said before. */
    isRefused,
    data: remote.data ?? (isRefused ? null : (kept?.value ?? null)),
    keptAt: remote.data || isRefused ? null : (kept?.at ?? null),
  };
}
