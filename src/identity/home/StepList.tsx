import {Pressable, StyleSheet, View} from 'react-native';
import type {UserProfile} from '../../core/session/UserProfile';
import {useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {Card, color, Icon, Pill, space, Txt} from '../../ui';
import {stepTitle} from '../kit/stepLabels';
import '../texts/home';
import type {IdentityStepKey} from '../identitySteps';
import type {StepRow} from '../verification/summariseSteps';
import type {IdentityStatus} from './identityStatus';
import {RegistrationDetails} from './RegistrationDetails';
import {StepGlyph} from './StepGlyph';
import {stepLine, stepPill} from './stepWords';

/** What a press on a step does: opens the step, shows the details from registration or the result, or nothing. */
export type StepAction = 'take' | 'details' | 'result' | null;

export function stepAction(row: StepRow, {verified, sent, changesRequested}: IdentityStatus): StepAction {
  if (verified) return row.step.number <= 2 ? 'details' : null;
  if (row.fromRegistration && row.done && !changesRequested) return 'details';
  if (sent) return row.step.key === 'review_submit' ? 'result' : null;
  return row.state !== 'later' || row.needsRescan ? 'take' : null;
}

interface StepListProps {
  status: IdentityStatus;
  user: UserProfile | null;
  /** The number of the step whose details are open. */
  expandedStep: number | null;
  /** The step that was pressed and waits for the server. */
  waitingStep: IdentityStepKey | null;
  onPress: (row: StepRow) => void;
}

export function StepList({status, user, expandedStep, waitingStep, onPress}: StepListProps) {
  const list = useMoveGuard();
  return (
    <View ref={list}>
      <Card padding={0}>
        {status.summary.rows.map((row, index) => (
          <View key={row.step.key} style={index > 0 && styles.divided}>
            <StepButton
              row={row}
              status={status}
              isExpanded={expandedStep === row.step.number}
              isWaiting={waitingStep === row.step.key}
              onPress={() => onPress(row)}
            />
            {expandedStep === row.step.number && <RegistrationDetails step={row.step.key} user={user} />}
          </View>
        ))}
      </Card>
    </View>
  );
}

interface StepButtonProps {
  row: StepRow;
  status: IdentityStatus;
  isExpanded: boolean;
  isWaiting: boolean;
  onPress: () => void;
}

function StepButton({row, status, isExpanded, isWaiting, onPress}: StepButtonProps) {
  const {t} = useT();
  const action = stepAction(row, status);
  const title = stepTitle(t, row.step);
  const pill = stepPill(t, row, status.sent);
  const line = isWaiting ? t('kyc.home.progressChecking') : stepLine(t, row, status);
  const isTrouble = !status.verified && (row.needsRescan || row.state === 'notSent');
  const isLater = row.state === 'later' && !row.needsRescan;
  return (
    <Pressable
      accessibilityRole="button"
      accessibilityLabel={t('kyc.home.rowA11y', {
        n: row.step.number,
        title,
        state: pill.label.toLowerCase(),
        sub: line,
      })}
      accessibilityState={{disabled: !action, expanded: action === 'details' ? isExpanded : undefined}}
      disabled={!action}
      onPress={onPress}
      style={({pressed}) => [styles.row, isLater && styles.later, pressed && styles.pressed]}
    >
      <StepGlyph row={row} />
      <View style={styles.words}>
        <Txt variant="strong">{`${row.step.number}. ${title}`}</Txt>
        <Txt variant="small" color={isTrouble ? color.signalDeep : color.slate}>
          {line}
        </Txt>
      </View>
      <Pill {...pill} style={styles.pill} />
      {action === 'details' && (
        <View style={isExpanded && styles.turned}>
          <Icon name="chevron-down" size={18} color={color.ink3} />
        </View>
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  divided: {borderTopWidth: 1, borderTopColor: color.divider},
  row: {
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    paddingVertical: space.m,
    paddingHorizontal: 14,
  },
  later: {opacity: 0.75},
  pressed: {opacity: 0.7},
  words: {flex: 1, minWidth: 0, gap: 1},
  pill: {alignSelf: 'center'},
  turned: {transform: [{rotate: '180deg'}]},
});
