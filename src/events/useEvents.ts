import {useInView} from '../core/asking/useInView';
import {useKept} from '../core/asking/useKept';
import {eventsApi} from './eventsApi';
import {readEvents} from './records';

/** The member's events, read at each return to the page. The last ones stay on the phone: they lead to her pass. */
export function useEvents() {
  const events = useKept('events', eventsApi.mine, readEvents);
  const {reload} = events;
  useInView(reload);
  return events;
}
