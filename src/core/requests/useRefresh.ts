import {useState} from 'react';
import {forgetRecentAnswers} from './dedupeRequest';

/** For pull-to-refresh and "Retry": reloads everything, even what was requested a moment ago. */
export function useRefresh(load: () => Promise<unknown>) {
  const [refreshing, setRefreshing] = useState(false);
  const refresh = async () => {
    forgetRecentAnswers();
    setRefreshing(true);
    await load();
    setRefreshing(false);
  };
  return {refreshing, refresh};
}
