import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffectEvent, useState} from 'react';
import {AppState} from 'react-native';
import {now} from '../core/clock';
import {msToNextRefresh} from './msToNextRefresh';
import type {Election} from './records';

/** Browsers fire timers of more than 24 days at once, so longer waits are split into days. */
const LONGEST_MS = 24 * 3_600_000;

/** Calls `look` around the times at which these elections open and close, while their page is in front. */
export function useRefreshAtVotingTimes(elections: readonly Election[] | null, look: () => unknown) {
  const [share] = useState(Math.random);
  const lookNow = useEffectEvent(look);
  useFocusEffect(
    useCallback(() => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const waitFrom = (time: number) => {
        const next = elections && msToNextRefresh(elections, time, share);
        if (next === null) return;
        timer = setTimeout(
          () => {
            const isDue = now() >= next;
            if (isDue && AppState.currentState === 'active') void lookNow();
            waitFrom(now());
          },
          Math.min(next - now(), LONGEST_MS),
        );
      };
      waitFrom(now());
      return () => clearTimeout(timer);
    }, [elections, share]),
  );
}
