import {type ReactNode, useLayoutEffect, useRef} from 'react';
import {StyleSheet, View} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {StackPage} from '../../core/navigation/StackPage';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {elementOf} from '../../platform/elementOf';
import {letPressesThrough} from '../../platform/letPressesThrough';
import {
  ActionButton,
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
} from '../../ui';
import {readTeams, type TeamAssignment, type TeamShift} from './records';
import {leadStep, shiftLine} from './shiftWords';
import {useRowActions} from './useRowActions';
import {volunteerApi} from './volunteerApi';

/** Lets the lead of a team check its people in and out of their shifts. */
export function TeamShiftsScreen() {
  const {data: teams, error, reload} = useRemote(async () => readTeams(await volunteerApi.myTeams()));
  useRefreshOnFocus(reload);
  // When the organisation changes who is on a shift, people move up or down. A tap already under way would check in
  // somebody else.
  const order = JSON.stringify(
    teams?.map(({shifts}) => shifts.map(({id, assignments}) => [id, assignments.map(person => person.id)])),
  );
  return (
    <StackPage title="My team">
      {!teams && !error && <SkeletonCard />}
      {error != null && (
        <AbovePeople>
          <FailedState title="Your team did not load" onRetry={reload} />
        </AbovePeople>
      )}
      {teams?.length === 0 && (
        <EmptyState icon="user-check" title="No team" body="You do not lead a team now." />
      )}
      {teams?.map(({id, name, people, shifts}) => (
        <GuardedSlot key={id} contentKey={order} style={styles.team}>
          <PageTitle title={name} line={`${people} people`} />
          {shifts.length === 0 && <Txt>No shifts.</Txt>}
          {shifts.map(shift => (
            <Shift key={shift.id} shift={shift} reload={reload} />
          ))}
        </GuardedSlot>
      ))}
    </StackPage>
  );
}

interface ShiftProps {
  shift: TeamShift;
  reload: () => Promise<void>;
}

const Shift = ({shift, reload}: ShiftProps) => (
  <Card style={styles.shift}>
    <Txt variant="rowTitle">{shift.title}</Txt>
    <Txt color={color.slate}>{shiftLine(shift)}</Txt>
    {shift.assignments.map(person => (
      <Person key={person.id} person={person} reload={reload} />
    ))}
  </Card>
);

const ACTIONS = {
  checkIn: {title: 'In', variant: 'green', send: volunteerApi.leadCheckIn, done: 'checked in'},
  checkOut: {title: 'Out', variant: 'line', send: volunteerApi.leadCheckOut, done: 'checked out'},
} as const;

interface PersonProps {
  person: TeamAssignment;
  reload: () => Promise<void>;
}

function Person({person, reload}: PersonProps) {
  const {id, name} = person;
  const {run, failure, isBusy} = useRowActions(person, reload);
  const step = leadStep(person);
  const action = typeof step === 'string' ? ACTIONS[step] : null;
  return (
    <>
      <View style={styles.person}>
        <Txt variant="strong" style={styles.name}>
          {name}
        </Txt>
        {typeof step === 'object' && (
          <Pill
            label={step.label}
            tone={step.isDone ? 'ok' : 'grey'}
            icon={step.isDone ? 'check' : undefined}
            style={styles.state}
          />
        )}
        {action && (
          <GuardedSlot contentKey={action.title}>
            <ActionButton
              title={action.title}
              accessibilityLabel={`${action.title}, ${name}`}
              variant={action.variant}
              height={48}
              loading={isBusy(id)}
              onPress={() => run(id, action.send, `${name} ${action.done}`)}
              style={styles.action}
            />
          </GuardedSlot>
        )}
      </View>
      {failure != null && (
        <AbovePeople>
          <ErrorNote>{messageOf(failure, 'That did not work.')}</ErrorNote>
        </AbovePeople>
      )}
    </>
  );
}

/**
 * Holds a message that moves the people below it when it appears or disappears. A tap already under way would check out
 * somebody else, so the page ignores it.
 */
function AbovePeople({children}: {children: ReactNode}) {
  const message = useRef<View>(null);
  useLayoutEffect(() => {
    const page = elementOf(message.current).closest<HTMLElement>('[role=main]')!;
    letPressesThrough(page);
    return () => letPressesThrough(page);
  }, []);
  return <View ref={message}>{children}</View>;
}

const styles = StyleSheet.create({
  team: {gap: space.l},
  shift: {gap: space.s},
  person: {flexDirection: 'row', alignItems: 'center', gap: space.m, minHeight: 52},
  name: {flex: 1, minWidth: 0},
  state: {alignSelf: 'center'},
  action: {width: 96},
});
