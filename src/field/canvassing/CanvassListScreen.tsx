import {useNavigation} from '@react-navigation/native';
import {Fragment, useEffect} from 'react';
import {RefreshControl, View} from 'react-native';
import {useParams} from '../../core/navigation/useParams';
import {useRefresh} from '../../core/requests/useRefresh';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {RETRY_PACE, useRetryWhile} from '../../core/requests/useRetryWhile';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {
  ActionButton,
  Callout,
  EmptyState,
  FailedState,
  ListRow,
  PageTitle,
  Pill,
  ProgressBar,
  SectionHeader,
  SkeletonCard,
} from '../../ui';
import {CanvassScreen} from './CanvassScreen';
import {useCanvassStore} from './canvassStore';
import {groupDoors, lastKnockLine, nextDoor, progressOf} from './doorRules';
import type {WalkListDoor} from './records';
import {useDoors} from './useDoors';

/** One walk list: its doors by area, and the next one to knock at. */
export function CanvassListScreen() {
  const navigation = useNavigation();
  const {listId} = useParams('CanvassList');
  const saved = useCanvassStore(canvass => canvass.lists[listId]);
  const refusal = useCanvassStore(canvass => canvass.refused[listId]);
  const isOffline = useCanvassStore(canvass => canvass.offline[listId] === true);
  const openList = useCanvassStore(canvass => canvass.openList);
  const doors = useDoors(listId);
  const open = () => openList(listId);
  useRefreshOnFocus(open);
  useRetryWhile(isOffline, open, RETRY_PACE);
  const {refreshing, refresh} = useRefresh(open);
  useEffect(() => {
    // Load the door's page early: a phone without room to cache the app couldn't load it offline.
    import('./CanvassDoorScreen').catch(() => {});
  }, []);

  const refreshControl = <RefreshControl refreshing={refreshing} onRefresh={refresh} />;
  if (!saved) {
    return (
      <CanvassScreen title="Walk list" refreshControl={refreshControl}>
        {refusal ? (
          <EmptyState icon="info" title="Not your list now" body={refusal} />
        ) : isOffline ? (
          <FailedState body="No signal, and this list is not on the phone yet." onRetry={open} />
        ) : (
          <SkeletonCard />
        )}
      </CanvassScreen>
    );
  }
  const {list, campaign} = saved.pkg;
  const {done, total} = progressOf(doors);
  const next = nextDoor(doors);
  const toDoor = (doorId: string) => navigation.navigate('CanvassDoor', {listId, doorId});
  return (
    <CanvassScreen
      title="Walk list"
      refreshControl={refreshControl}
      footer={
        next && (
          <ActionButton variant="green" icon="forward" title="Next door" onPress={() => toDoor(next.id)} />
        )
      }
    >
      <PageTitle title={list.name} line={`${done} of ${total} done`} />
      <ProgressBar
        height={10}
        value={total ? done / total : 0}
        accessibilityLabel={`${done} of ${total} doors done`}
      />
      {campaign.purpose !== '' && <Callout tone="line">{campaign.purpose}</Callout>}
      {isOffline && <Pill tone="amber" icon="download" label="No signal · saved on phone" />}
      {!next && total > 0 && <Pill tone="ok" icon="check" label="Every door done" />}
      {total === 0 && (
        <EmptyState icon="list" title="No doors" body="Nobody on this list can be visited now." />
      )}
      {groupDoors(doors).map(group => (
        <Fragment key={group.key}>
          <SectionHeader variant="title" title={group.title} />
          {group.doors.map(door => (
            <DoorRow key={door.id} door={door} onPress={() => toDoor(door.id)} />
          ))}
        </Fragment>
      ))}
    </CanvassScreen>
  );
}

function DoorRow({door, onPress}: {door: WalkListDoor; onPress: () => void}) {
  // "No signal" above the doors moves them, and so does a change by the office. A tap on another row would open the
  // neighbour's door, and the knock could be recorded there.
  const row = useMoveGuard();
  return (
    <View ref={row}>
      <ListRow
        size="large"
        showsFullText
        icon={door.lastOutcome ? 'check' : 'user'}
        tone={door.lastOutcome ? 'green' : 'grey'}
        title={door.name}
        subtitle={lastKnockLine(door)}
        onPress={onPress}
      />
    </View>
  );
}
