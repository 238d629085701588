import {useCachedRemote} from '../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRetryOnError} from '../core/requests/useRetryWhile';
import {eventsApi} from './eventsApi';
import {readEvents} from './records';

/** Loads the member's events, again at each return to the page. Cached, so that a delegate finds her pass offline. */
export function useEvents() {
  const events = useCachedRemote('events', eventsApi.mine, readEvents);
  const {error, reload} = events;
  useRefreshOnFocus(reload);
  useRetryOnError(error, reload);
  return events;
}
