import {useFocusEffect} from '@react-navigation/native';
import {useCallback, useEffectEvent, useState} from 'react';
import {AppState} from 'react-native';
import {now} from '../core/clock';
import {nextRefreshTime} from './nextRefreshTime';
import type {Election} from './records';

/** Browsers fire timers of more than 24 days immediately, so longer waits are split into days. */
const MAX_TIMER_MS = 24 * 3_600_000;

/** Calls `refresh` shortly after these elections open or close, while their page is in front. */
export function useRefreshAtVotingTimes(elections: readonly Election[] | null, refresh: () => unknown) {
  const [jitter] = useState(Math.random);
  const refreshNow = useEffectEvent(refresh);
  useFocusEffect(
    useCallback(() => {
      let timer: ReturnType<typeof setTimeout> | undefined;
      const schedule = (time: number) => {
        const next = elections && nextRefreshTime(elections, time, jitter);
        if (next === null) return;
        timer = setTimeout(
          () => {
            const isDue = now() >= next;
            if (isDue && AppState.currentState === 'active') void refreshNow();
            schedule(now());
          },
          Math.min(next - now(), MAX_TIMER_MS),
        );
      };
      schedule(now());
      return () => clearTimeout(timer);
    }, [elections, jitter]),
  );
}
