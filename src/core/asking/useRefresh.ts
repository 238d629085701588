import {useState} from 'react';
import {forgetRecent} from './askRecently';

/** For a pull and for "Retry": loads everything anew, also what was asked for just now. */
export function useRefresh(load: () => Promise<unknown>) {
  const [refreshing, setRefreshing] = useState(false);
  const refresh = async () => {
    forgetRecent();
    setRefreshing(true);
    await load();
    setRefreshing(false);
  };
  return {refreshing, refresh};
}
