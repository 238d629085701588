import {useInView} from '../../core/asking/useInView';
import {useRemote} from '../../core/asking/useRemote';
import {readVolunteerMe} from './records';
import {volunteerApi} from './volunteerApi';

/** Loads the member's record as a volunteer, again at each return to the page. */
export function useVolunteering() {
  const me = useRemote(async () => readVolunteerMe(await volunteerApi.me()));
  const {reload, refresh} = me;
  useInView(reload, {again: refresh});
  return me;
}
