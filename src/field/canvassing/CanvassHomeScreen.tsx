import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {RefreshControl} from 'react-native';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {RETRY_PACE, useRetryWhile} from '../../core/requests/useRetryWhile';
import {EmptyState, FailedState, ListRow, PageTitle, SkeletonCard, Txt} from '../../ui';
import {isWaiting} from '../sending/jobWords';
import {CanvassScreen} from './CanvassScreen';
import {useCanvassStore} from './canvassStore';
import {progressOf} from './doorRules';
import type {WalkListSummary} from './records';
import {useCanvassJobs, useDoors} from './useDoors';

/** The canvasser's walk lists. */
export function CanvassHomeScreen() {
  const me = useCanvassStore(canvass => canvass.me);
  const failed = useCanvassStore(canvass => canvass.failed);
  const unavailable = useCanvassStore(canvass => canvass.unavailable);
  const lists = useCanvassStore(canvass => canvass.lists);
  const loadMe = useCanvassStore(canvass => canvass.loadMe);
  // Until the server has answered, nobody knows whether there are lists today.
  const [isAnswered, setIsAnswered] = useState(false);
  useRefreshOnFocus(() => loadMe().then(() => setIsAnswered(true)));
  useRetryWhile(failed, loadMe, RETRY_PACE);
  const {refreshing, refresh} = useRefresh(loadMe);

  const saved = Object.values(lists).map(
    ({pkg: {list, campaign, doors}}): WalkListSummary => ({
      ...list,
      campaign,
      doorCount: doors.length,
      attempted: 0,
    }),
  );
  const shown = me ? me.lists : saved;
  return (
    <CanvassScreen
      title="Canvass"
      refreshControl={<RefreshControl refreshing={refreshing} onRefresh={refresh} />}
    >
      <PageTitle title="Your walk lists" line="Door to door, one person at a time." />
      <SendingRow />
      {unavailable ? (
        <EmptyState
          icon="info"
          title="Canvassing is not on"
          body="Your organisation has not switched canvassing on in Quillmere."
        />
      ) : !shown.length && (failed || !isAnswered) ? (
        failed ? (
          <FailedState onRetry={loadMe} />
        ) : (
          <SkeletonCard />
        )
      ) : me && !me.canWalk ? (
        <EmptyState
          icon="map-pin"
          title="Not a canvasser"
          body="Your party adds canvassers. Ask your coordinator."
        />
      ) : shown.length ? (
        shown.map(list => <WalkListRow key={list.id} list={list} />)
      ) : (
        <EmptyState
          icon="list"
          title="No lists yet"
          body="A list shows here when your coordinator gives you one."
        />
      )}
      {failed && shown.length > 0 && (
        <Txt>
          {shown.every(({id}) => lists[id])
            ? 'No signal. These lists are saved on your phone.'
            : 'No signal. Only lists that you have opened are saved on your phone.'}
        </Txt>
      )}
    </CanvassScreen>
  );
}

function WalkListRow({list: {id, name, attempted, doorCount, campaign}}: {list: WalkListSummary}) {
  const navigation = useNavigation();
  const doors = useDoors(id);
  // Show the higher of two counts. The server's lacks the knocks that wait for signal. The phone's may include people
  // whom the office has taken off the list since the canvasser opened it, so subtract them.
  const removedCount = Math.max(0, doors.length - doorCount);
  const done = Math.max(attempted, progressOf(doors).done - removedCount);
  return (
    <ListRow
      size="large"
      icon="map-pin"
      tone="green"
      title={name}
      subtitle={`${done} of ${doorCount} done · ${campaign.name}`}
      onPress={() => navigation.navigate('CanvassList', {listId: id})}
    />
  );
}

/** Leads to the knocks that are still on the phone, if there are any. */
function SendingRow() {
  const navigation = useNavigation();
  const jobs = useCanvassJobs();
  const waitingCount = jobs.filter(isWaiting).length;
  const refusedCount = jobs.filter(({rejected}) => rejected).length;
  if (!waitingCount && !refusedCount) return null;
  return (
    <ListRow
      size="large"
      icon="send"
      tone={refusedCount ? 'coral' : 'amber'}
      title={waitingCount ? `${waitingCount} waiting to send` : `${refusedCount} not accepted`}
      subtitle={waitingCount ? 'They send by themselves when there is signal' : 'Open to see why'}
      onPress={() => navigation.navigate('CanvassSending')}
    />
  );
}
