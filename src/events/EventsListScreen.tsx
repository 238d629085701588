import {useNavigation} from '@react-navigation/native';
import {RefreshControl} from 'react-native';
import {StackPage} from '../core/navigation/StackPage';
import {LastUpdatedNote} from '../core/requests/LastUpdatedNote';
import {LoadFailure} from '../core/requests/LoadFailure';
import {fmtKenyanDayTime} from '../i18n/dates';
import {EmptyState, ListRow, SkeletonCard, useIsNarrow} from '../ui';
import {EventPill, statusOf} from './EventPill';
import {type PartyEvent, typeWord} from './records';
import {useEvents} from './useEvents';

/** Everything to which the organisation invites the member. */
export function EventsListScreen() {
  const {data, error, loading, cachedAt, reload} = useEvents();
  // A cached empty list doesn't count: there may be events by now.
  const events = data?.length || cachedAt === null ? data : null;
  return (
    <StackPage
      title="Events"
      refreshControl={<RefreshControl refreshing={loading && events !== null} onRefresh={reload} />}
    >
      {!events &&
        (error ? (
          <LoadFailure error={error} title="Events did not load" onRetry={reload} />
        ) : (
          <SkeletonCard />
        ))}
      {events?.length === 0 && (
        <EmptyState icon="clock" title="No events yet" body="Your party’s events show here." />
      )}
      {events?.map(event => (
        <EventRow key={event.id} event={event} />
      ))}
      {error != null && <LastUpdatedNote cachedAt={events && cachedAt} />}
    </StackPage>
  );
}

function EventRow({event}: {event: PartyEvent}) {
  const navigation = useNavigation();
  const {id, title, startsAt, venue, delegate} = event;
  const isNarrow = useIsNarrow();
  const status = statusOf(event)?.label;
  const whenAndWhere = [fmtKenyanDayTime(startsAt), venue].filter(Boolean).join(' · ');
  return (
    <ListRow
      size="large"
      icon={delegate ? 'id-card' : 'clock'}
      tone={delegate ? 'ink' : 'green'}
      eyebrow={[typeWord(event), isNarrow && status !== 'Delegate' && status].filter(Boolean).join(' · ')}
      title={title}
      subtitle={whenAndWhere}
      accessibilityLabel={[typeWord(event), title, whenAndWhere, status].filter(Boolean).join(', ')}
      trailing={!isNarrow && <EventPill event={event} />}
      onPress={() => navigation.navigate('EventOne', {eventId: id})}
    />
  );
}
