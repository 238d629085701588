import {useNavigation} from '@react-navigation/native';
import {AccessibilityInfo, StyleSheet, View} from 'react-native';
import {messageOf} from '../core/api/ApiError';
import {StackPage} from '../core/navigation/StackPage';
import {useParams} from '../core/navigation/useParams';
import {LastUpdatedNote} from '../core/requests/LastUpdatedNote';
import {useActionFailure} from '../core/requests/useActionFailure';
import {useRequest} from '../core/requests/useRequest';
import {fmtKenyanFromTo} from '../i18n/dates';
import {
  ActionButton,
  Callout,
  Card,
  color,
  EmptyState,
  ErrorNote,
  FailedState,
  GuardedSlot,
  PageTitle,
  Pill,
  SkeletonCard,
  space,
  Txt,
} from '../ui';
import {EventPill, statusOf} from './EventPill';
import {eventsApi} from './eventsApi';
import {type PartyEvent, readEvent, typeWord} from './records';
import {useEvents} from './useEvents';

/** One event, and the member's reply to it. */
export function EventOneScreen() {
  const {eventId} = useParams('EventOne');
  // A tapped notification can open another event on this same page. The key then resets the page's state.
  return <EventPage key={eventId} eventId={eventId} />;
}

function EventPage({eventId}: {eventId: string}) {
  const {data: events, error, loading, cachedAt, reload, refresh, update} = useEvents();
  const {busy, send} = useRequest();
  const event = events?.find(({id}) => id === eventId);
  const {failure, setFailure} = useActionFailure(event?.myRsvp);

  if (!event) {
    return (
      <StackPage title="Event">
        {error ? (
          <FailedState title="The event did not load" onRetry={reload} />
        ) : loading ? (
          <SkeletonCard />
        ) : (
          <EmptyState icon="clock" title="Not in your list" body="This event is over, or it is for others." />
        )}
      </StackPage>
    );
  }

  const hasButton = !event.isCancelled && (event.delegate !== null || event.myRsvp !== null || event.canRsvp);
  const reply = (going: boolean) => {
    setFailure(null);
    void send(
      () => (going ? eventsApi.rsvp(event.id) : eventsApi.cancelReply(event.id)),
      answer => {
        const changed = readEvent(answer);
        update(shown => shown.map(known => (known.id === changed.id ? changed : known)));
        const announcement = statusOf(changed)?.label ?? (going ? null : 'Your reply is cancelled');
        if (announcement) AccessibilityInfo.announceForAccessibility(announcement);
        void refresh();
      },
      replyError => {
        setFailure(replyError);
        void refresh();
      },
    );
  };
  return (
    <StackPage
      title={typeWord(event)}
      footer={
        hasButton && (
          // "Cancel my reply" appears by itself if the member has replied on another phone, or if the response to her reply
          // was lost. A tap that was meant for "I’m going" mustn't press it.
          <GuardedSlot contentKey={event.myRsvp ? 'cancel' : 'reply'}>
            <EventButton event={event} busy={busy} onReply={reply} />
          </GuardedSlot>
        )
      }
    >
      <PageTitle title={event.title} line={fmtKenyanFromTo(event.startsAt, event.endsAt)} />
      <Card style={styles.place}>
        <Txt variant="bodyXL">{event.venue}</Txt>
        {event.area !== '' && <Txt color={color.slate}>{event.area}</Txt>}
        {event.description !== '' && <Txt>{event.description}</Txt>}
      </Card>
      <View style={styles.pills}>
        <EventPill event={event} />
        <Pill tone="grey" label={`${event.going} going`} />
        {event.placesLeft !== null &&
          (event.placesLeft === 0 ? (
            <Pill tone="amber" label="Full" />
          ) : (
            <Pill tone="grey" label={`${event.placesLeft} places left`} />
          ))}
      </View>
      {event.myRsvp === 'WAITLIST' && !event.isCancelled && !event.delegate && (
        <Callout>You are on the waiting list. If a place opens, it is yours and the app tells you.</Callout>
      )}
      {event.myRsvp === 'GOING' && !event.isCancelled && (
        <Callout>The app reminds you before it starts.</Callout>
      )}
      {event.isCancelled && <Callout tone="signal">This event was cancelled.</Callout>}
      {failure != null && <ErrorNote>{messageOf(failure, 'That did not work. Try again.')}</ErrorNote>}
      {error != null && <LastUpdatedNote cachedAt={cachedAt} />}
    </StackPage>
  );
}

interface EventButtonProps {
  event: PartyEvent;
  busy: boolean;
  onReply: (going: boolean) => void;
}

function EventButton({event, busy, onReply}: EventButtonProps) {
  const navigation = useNavigation();
  if (event.delegate) {
    return (
      <ActionButton
        title="My pass"
        variant="green"
        leadingIcon="id-card"
        onPress={() => navigation.navigate('EventPass', {eventId: event.id})}
      />
    );
  }
  if (event.myRsvp) {
    return (
      <ActionButton title="Cancel my reply" variant="line" loading={busy} onPress={() => onReply(false)} />
    );
  }
  return (
    <ActionButton
      title={event.placesLeft === 0 ? 'Join the waiting list' : 'I’m going'}
      variant="green"
      icon="check"
      loading={busy}
      onPress={() => onReply(true)}
    />
  );
}

const styles = StyleSheet.create({
  place: {gap: space.s},
  pills: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
});
