import {useNavigation} from '@react-navigation/native';
import {RefreshControl} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {StackPage} from '../../core/navigation/StackPage';
import {
  ActionButton,
  Card,
  EmptyState,
  ErrorNote,
  FailedState,
  Figure,
  SkeletonCard,
  space,
  Txt,
} from '../../ui';
import type {VolunteerRecord} from './records';
import {ShiftCard} from './ShiftCard';
import {hoursText} from './shiftWords';
import {useRowActions} from './useRowActions';
import {useVolunteering} from './useVolunteering';
import {volunteerApi} from './volunteerApi';

const MAX_THANKS = 5;

/** A volunteer's shifts: she checks in when she comes and out when she leaves. */
export function MyShiftsScreen() {
  const navigation = useNavigation();
  const {data: me, error, loading, reload, refresh} = useVolunteering();
  return (
    <StackPage
      title="My shifts"
      refreshControl={<RefreshControl refreshing={loading && me !== null} onRefresh={reload} />}
    >
      {me?.volunteer ? (
        <Shifts me={me} minutes={me.volunteer.minutesTotal} reload={refresh} />
      ) : error ? (
        <FailedState title="Your shifts did not load" onRetry={reload} />
      ) : loading ? (
        // Until the answer has come, the page can't say "Not a volunteer yet": the member may have just signed up.
        <SkeletonCard />
      ) : (
        <EmptyState
          icon="heart"
          title="Not a volunteer yet"
          body="Sign up to help your party."
          actionLabel="Volunteer"
          onAction={() => navigation.navigate('VolunteerSignUp')}
        />
      )}
    </StackPage>
  );
}

interface ShiftsProps {
  me: VolunteerRecord;
  minutes: number;
  reload: () => Promise<void>;
}

function Shifts({me, minutes, reload}: ShiftsProps) {
  const {shifts, recognitions, isLead} = me;
  const navigation = useNavigation();
  // Watch only her check-ins and check-outs: if her lead changes a shift, the message of a failed check-in must stay.
  const attendance = shifts.flatMap(({checkInAt, checkOutAt}) => [checkInAt, checkOutAt]).filter(Boolean);
  const {run, failure, isBusy} = useRowActions(attendance, reload);
  return (
    <>
      <Card tone="strong" style={{alignItems: 'center', gap: space.xs}}>
        <Figure size="l">{hoursText(minutes)}</Figure>
        <Txt variant="bodyL">given so far</Txt>
      </Card>
      {failure != null && <ErrorNote>{messageOf(failure, 'That did not work.')}</ErrorNote>}
      {shifts.length === 0 && (
        <EmptyState icon="clock" title="No shifts yet" body="Your team lead adds you to shifts." />
      )}
      {shifts.map(shift => (
        <ShiftCard
          key={shift.id}
          shift={shift}
          busy={isBusy(shift.id)}
          onCheckIn={() => run(shift.id, volunteerApi.checkIn, 'Checked in')}
          onCheckOut={() => run(shift.id, volunteerApi.checkOut, 'Checked out')}
        />
      ))}
      {recognitions.length > 0 && (
        <Card tone="mint" style={{gap: space.xs}}>
          <Txt variant="strong">Thank you</Txt>
          {recognitions.slice(0, MAX_THANKS).map(({id, title}) => (
            <Txt key={id}>{title}</Txt>
          ))}
        </Card>
      )}
      {isLead && (
        <ActionButton
          title="My team’s shifts"
          variant="line"
          leadingIcon="user-check"
          onPress={() => navigation.navigate('TeamShifts')}
        />
      )}
    </>
  );
}
