import {useTryAgain} from '../core/asking/useAskAgain';
import {useInView} from '../core/asking/useInView';
import {useKept} from '../core/asking/useKept';
import {eventsApi} from './eventsApi';
import {readEvents} from './records';

/** Loads the member's events, again at each return to the page. They are cached, because they lead to her pass. */
export function useEvents() {
  const events = useKept('events', eventsApi.mine, readEvents);
  const {error, reload} = events;
  useInView(reload);
  useTryAgain(error, reload);
  return events;
}
