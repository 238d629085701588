import {useNavigation} from '@react-navigation/native';
import {isNotOffered} from '../../core/api/ApiError';
import {useAuthStore} from '../../core/session/session';
import {ListRow, SectionHeader} from '../../ui';
import {useDoorEvents} from '../doors/records';
import {useVolunteering} from '../shifts/useVolunteering';

/** Shows the settings' links to events, to volunteering and, for officers, to the doors. */
export function EventsSection() {
  const hasOrganization = useAuthStore(session => Boolean(session.user?.organizationId));
  return hasOrganization && <Rows />;
}

function Rows() {
  const navigation = useNavigation();
  const {data, error} = useVolunteering();
  const volunteering = isNotOffered(error) ? null : data;
  const doors = useDoorEvents();
  const isOfficer = doors.data !== null && !doors.isRefused;
  return (
    <>
      <SectionHeader variant="title" title="Events" />
      <ListRow
        size="large"
        icon="clock"
        tone="green"
        title="Events"
        subtitle="Rallies, meetings, trainings"
        onPress={() => navigation.navigate('EventsList')}
      />
      {volunteering?.volunteer && (
        <ListRow
          size="large"
          icon="user-check"
          tone="blue"
          title="My shifts"
          subtitle="Check in, your hours"
          onPress={() => navigation.navigate('MyShifts')}
        />
      )}
      {volunteering && !volunteering.volunteer && (
        <ListRow
          size="large"
          icon="heart"
          tone="blue"
          title="Volunteer"
          subtitle="Help your party"
          onPress={() => navigation.navigate('VolunteerSignUp')}
        />
      )}
      {isOfficer && (
        <ListRow
          size="large"
          icon="id-card"
          tone="ink"
          title="Accredit"
          subtitle="Scan delegate passes"
          onPress={() => navigation.navigate('DoorList')}
        />
      )}
    </>
  );
}
