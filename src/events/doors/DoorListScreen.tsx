import {useNavigation} from '@react-navigation/native';
import {StackPage} from '../../core/navigation/StackPage';
import {LastUpdatedNote} from '../../core/requests/LastUpdatedNote';
import {fmtKenyanDayTime} from '../../i18n/dates';
import {EmptyState, FailedState, SkeletonCard, StateRow} from '../../ui';
import {type DoorEvent, useDoorEvents} from './records';

/** The conferences at whose doors this officer lets delegates in. */
export function DoorListScreen() {
  const {data, error, cachedAt, reload} = useDoorEvents();
  // A cached empty list doesn't count: there may be a conference by now.
  const conferences = data?.length || cachedAt === null ? data : null;
  return (
    <StackPage title="Accredit">
      {error != null && <FailedState title="Conferences did not load" onRetry={reload} />}
      {!conferences && !error && <SkeletonCard />}
      {conferences?.length === 0 && (
        <EmptyState icon="id-card" title="No conference today" body="Delegate conferences show here." />
      )}
      {conferences?.map(conference => (
        <ConferenceRow key={conference.id} conference={conference} />
      ))}
      {error != null && <LastUpdatedNote cachedAt={conferences && cachedAt} />}
    </StackPage>
  );
}

function ConferenceRow({conference}: {conference: DoorEvent}) {
  const navigation = useNavigation();
  const {id, title, startsAt, accreditationOpen, accredited, delegates} = conference;
  const line = [fmtKenyanDayTime(startsAt), `${accredited} of ${delegates} in`].filter(Boolean).join(' · ');
  return (
    <StateRow
      state={accreditationOpen ? {label: 'Open', tone: 'ok'} : {label: 'Closed', tone: 'grey'}}
      icon="id-card"
      tone={accreditationOpen ? 'green' : 'grey'}
      title={title}
      subtitle={line}
      onPress={() => navigation.navigate('Door', {eventId: id, title})}
    />
  );
}
