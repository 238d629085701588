import {useTryAgain} from '../core/asking/useAskAgain';
import {useInView} from '../core/asking/useInView';
import {useKept} from '../core/asking/useKept';
import {eventsApi} from './eventsApi';
import {readEvents} from './records';

/** The member's events, read at each return to the page. The last ones stay on the phone: they lead to her pass. */
export function useEvents() {
  const events = useKept('events', eventsApi.mine, readEvents);
  const {error, reload} = events;
  useInView(reload);
  useTryAgain(error, reload);
  return events;
}
