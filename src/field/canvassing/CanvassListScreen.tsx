import {useNavigation} from '@react-navigation/native';
import {memo, useCallback, useEffect} from 'react';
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
  useTopFirst,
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
  const pkg = useCanvassStore(canvass => canvass.lists[listId]?.pkg);
  const refusal = useCanvassStore(canvass => canvass.refused[listId]);
  const isOffline = useCanvassStore(canvass => canvass.offline[listId] === true);
  const openList = useCanvassStore(canvass => canvass.openList);
  const doors = useDoors(listId);
  const toDoor = useCallback(
    (doorId: string) => navigation.navigate('CanvassDoor', {listId, doorId}),
    [navigation, listId],
  );
  const open = () => openList(listId);
  useRefreshOnFocus(open);
  useRetryWhile(isOffline, open, RETRY_PACE);
  const {refreshing, refresh} = useRefresh(open);
  useEffect(() => {
    // Load the door's page early: a phone without room to cache the app couldn't load it offline.
    import('./CanvassDoorScreen').catch(() => {});
  }, []);

  const refreshControl = <RefreshControl refreshing={refreshing} onRefresh={refresh} />;
  if (!pkg) {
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
  const {list, campaign} = pkg;
  const {done, total} = progressOf(doors);
  const next = nextDoor(doors);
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
      <Doors doors={doors} toDoor={toDoor} />
    </CanvassScreen>
  );
}

/** As many rows as the screen of a large phone has room for. */
const FIRST_ROWS = 9;

interface DoorsProps {
  doors: WalkListDoor[];
  toDoor: (doorId: string) => void;
}

function Doors({doors, toDoor}: DoorsProps) {
  const rows = groupDoors(doors).flatMap(group => [
    <SectionHeader key={group.key} variant="title" title={group.title} />,
    ...group.doors.map(door => <DoorRow key={door.id} door={door} toDoor={toDoor} />),
  ]);
  // The whole list stays drawn: if rows came and went while the canvasser scrolls, she could open the neighbour's door.
  return useTopFirst(rows, FIRST_ROWS);
}

function DoorRow({door, toDoor}: {door: WalkListDoor; toDoor: DoorsProps['toDoor']}) {
  // "No signal" above the doors moves them, and so does a change by the office. A tap on another row would open the
  // neighbour's door, and the knock could be recorded there.
  const row = useMoveGuard();
  return (
    <View ref={row}>
      <DoorButton
        doorId={door.id}
        name={door.name}
        lastKnock={lastKnockLine(door)}
        isDone={door.lastOutcome !== ''}
        toDoor={toDoor}
      />
    </View>
  );
}

interface DoorButtonProps {
  doorId: string;
  name: string;
  lastKnock: string;
  isDone: boolean;
  toDoor: DoorsProps['toDoor'];
}

/** The content of a door's row. After a knock, only the row of that door renders it again. */
const DoorButton = memo(({doorId, name, lastKnock, isDone, toDoor}: DoorButtonProps) => (
  <ListRow
    size="large"
    showsFullText
    icon={isDone ? 'check' : 'user'}
    tone={isDone ? 'green' : 'grey'}
    title={name}
    subtitle={lastKnock}
    onPress={() => toDoor(doorId)}
  />
));
