import {ActionButton, Card, color, GuardedSlot, Pill, space, Txt} from '../../ui';
import type {VolunteerShift} from './records';
import {shiftLine, volunteerStep} from './shiftWords';

interface ShiftCardProps {
  shift: VolunteerShift;
  busy: boolean;
  onCheckIn: () => void;
  onCheckOut: () => void;
}

/** One of the member's shifts, with what she can do about it now. */
export function ShiftCard({shift, busy, onCheckIn, onCheckOut}: ShiftCardProps) {
  const step = volunteerStep(shift);
  return (
    <Card style={{gap: space.m}}>
      <Txt variant="rowTitle">{shift.title}</Txt>
      <Txt color={color.slate}>{shiftLine(shift)}</Txt>
      {/* The lead of her team may check her in just before she does it herself. Her tap mustn't check her out. */}
      <GuardedSlot contentKey={typeof step === 'string' ? step : null}>
        {step === 'checkIn' ? (
          <ActionButton
            title="Check in"
            variant="green"
            leadingIcon="map-pin"
            loading={busy}
            onPress={onCheckIn}
          />
        ) : step === 'checkOut' ? (
          <ActionButton
            title="Check out"
            variant="line"
            leadingIcon="sign-out"
            loading={busy}
            onPress={onCheckOut}
          />
        ) : (
          <Pill
            label={step.label}
            tone={step.isDone ? 'ok' : 'grey'}
            icon={step.isDone ? 'check' : undefined}
            style={{alignSelf: 'flex-start'}}
          />
        )}
      </GuardedSlot>
    </Card>
  );
}
