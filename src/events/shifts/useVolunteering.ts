import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {readVolunteerRecord} from './records';
import {volunteerApi} from './volunteerApi';

/** Loads the member's record as a volunteer, again at each return to the page. */
export function useVolunteering() {
  const me = useRemote(async () => readVolunteerRecord(await volunteerApi.me()));
  const {reload, refresh} = me;
  useRefreshOnFocus(reload, {again: refresh});
  return me;
}
