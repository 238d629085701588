import {useNavigation} from '@react-navigation/native';
import {KeptNote} from '../../core/asking/KeptNote';
import {StackPage} from '../../core/ways/StackPage';
import {fmtWhen} from '../../i18n/kenyaTime';
import {EmptyState, FailedState, ListRow, Pill, SkeletonCard} from '../../ui';
import {useWordAbove} from '../EventPill';
import {type DoorEvent, useDoorEvents} from './records';

/** The conferences at whose doors this officer lets delegates in. */
export function DoorListScreen() {
  const {data: conferences, error, keptAt, reload} = useDoorEvents();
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
      {error != null && <KeptNote keptAt={keptAt} />}
    </StackPage>
  );
}

function ConferenceRow({conference}: {conference: DoorEvent}) {
  const navigation = useNavigation();
  const {id, title, startsAt, accreditationOpen, accredited, delegates} = conference;
  const wordAbove = useWordAbove();
  const state = accreditationOpen ? 'Open' : 'Closed';
  const line = [fmtWhen(startsAt), `${accredited} of ${delegates} in`].filter(Boolean).join(' · ');
  return (
    <ListRow
      size="large"
      icon="id-card"
      tone={accreditationOpen ? 'green' : 'grey'}
      eyebrow={wordAbove ? state : undefined}
      title={title}
      subtitle={line}
      accessibilityLabel={[title, line, state].join(', ')}
      trailing={!wordAbove && <Pill tone={accreditationOpen ? 'ok' : 'grey'} label={state} />}
      onPress={() => navigation.navigate('Door', {eventId: id, title})}
    />
  );
}
