import {useFocusEffect} from '@react-navigation/native';
import {useCallback} from 'react';
import {useRemote} from '../../core/asking/useRemote';
import {readVolunteerMe} from './records';
import {volunteerApi} from './volunteerApi';

/** The member as a volunteer, read at each return to the page. */
export function useVolunteering() {
  const me = useRemote(async () => readVolunteerMe(await volunteerApi.me()));
  const {reload} = me;
  useFocusEffect(useCallback(() => void reload(), [reload]));
  return me;
}
