import {useIsFocused, useNavigation} from '@react-navigation/native';
import {useEffect, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {StackPage} from '../../core/navigation/StackPage';
import {useParams} from '../../core/navigation/useParams';
import {useRefreshOnFocus} from '../../core/requests/useRefreshOnFocus';
import {useRemote} from '../../core/requests/useRemote';
import {useRequest} from '../../core/requests/useRequest';
import {useAuthStore} from '../../core/session/session';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import {ActionButton, Button, Card, Figure, PageTitle, Pill, space, TextField, Txt} from '../../ui';
import {normaliseDoorCode} from '../passCodes';
import {markAnswerSeen, type PassAnswer} from './accredit';
import {DoorAnswer} from './DoorAnswer';
import {type DoorStatus, loadDoorStatus} from './records';
import {submitScan, takeAnswer, useScanAnswer} from './submitScan';
import {useSavedScans} from './useSavedScans';

const REFRESH_EVERY_MS = 5000;
const MAX_CODE_LENGTH = 12;

/** Shows one door: how many are in, the answer to the last pass, and the two ways to check a pass. */
export function DoorScreen() {
  const navigation = useNavigation();
  const {eventId, title} = useParams('Door');
  const orgId = useAuthStore(session => session.user?.organizationId ?? '');
  const {status, noSignal, reload} = useDoorStatus(orgId, eventId);
  const [answer, hideAnswer] = useShownAnswer(eventId);

  return (
    <StackPage
      title="Door"
      subtitle={title}
      footer={
        <ActionButton
          title="Scan a pass"
          variant="green"
          leadingIcon="camera"
          height={68}
          onPress={() => navigation.navigate('DoorScan', {eventId, title})}
        />
      }
    >
      <DoorStatusCard status={status} noSignal={noSignal} eventId={eventId} />
      {answer && <DoorAnswer key={answer.number} answer={answer} />}
      <DoorCodeField
        // Otherwise, an officer could take "Let them in" for the last person as the answer to the next code.
        onStart={hideAnswer}
        onCheck={code => submitScan({orgId, eventId, title}, {code}).finally(() => void reload())}
      />
    </StackPage>
  );
}

/** Loads the door's count every few seconds, because other phones let people in too. A sent scan reloads the count. */
function useDoorStatus(orgId: string, eventId: string) {
  const {data: status, error, reload} = useRemote(() => loadDoorStatus(orgId, eventId));
  useRefreshOnFocus(reload, {everyMs: REFRESH_EVERY_MS});
  const {waiting} = useSavedScans(eventId);
  const isVisible = useIsScreenVisible();
  useEffect(() => {
    if (isVisible && status) void reload();
  }, [waiting]);
  return {status, noSignal: error !== null, reload};
}

/**
 * Returns the latest answer, and a function that hides it. An answer that came while another page was in front is shown
 * when the officer returns.
 */
function useShownAnswer(eventId: string) {
  const isFocused = useIsFocused();
  const {latest, checksBegun} = useScanAnswer();
  /** With its number as `key`, each answer is read out and scrolled into view, even if it says the same as the last. */
  const [answer, setAnswer] = useState<(PassAnswer & {number: number}) | null>(null);
  // An officer who leaves the scanner during a check could take the last person's "Let them in" for the new answer.
  useEffect(() => setAnswer(null), [checksBegun]);
  useEffect(() => {
    const taken = isFocused && latest && takeAnswer(eventId);
    if (taken) setAnswer(before => ({...taken, number: (before?.number ?? 0) + 1}));
  }, [isFocused, latest, eventId]);

  // Don't mark the answer as seen while the phone is locked: nobody reads it, and the phone may end the app. After a
  // restart, the same pass then gets the same answer.
  const isVisible = useIsScreenVisible();
  const lastRead = useRef<PassAnswer>(null);
  useEffect(() => {
    if (!answer || !isVisible || lastRead.current === answer) return;
    lastRead.current = answer;
    void markAnswerSeen(eventId, answer);
  }, [answer, isVisible, eventId]);
  return [answer, () => setAnswer(null)] as const;
}

interface DoorStatusCardProps {
  status: DoorStatus | null;
  noSignal: boolean;
  eventId: string;
}

function DoorStatusCard({status, noSignal, eventId}: DoorStatusCardProps) {
  const saved = useSavedScans(eventId);
  const usedTwice = Math.max(saved.conflicts, status?.conflicts ?? 0);
  return (
    <Card tone="strong" style={styles.count}>
      <Figure
        size="xl"
        accessibilityLabel={
          status ? `${status.accredited} of ${status.delegates} delegates in` : 'Reading the count'
        }
      >
        {status ? `${status.accredited} / ${status.delegates}` : '…'}
      </Figure>
      <Txt variant="bodyL">delegates in</Txt>
      <View style={styles.pills}>
        {status?.isClosed && <Pill tone="amber" label="Door closed" />}
        {noSignal && <Pill tone="amber" icon="alert" label="No signal" />}
        {saved.waiting > 0 && <Pill tone="ink" icon="clock" label={`${saved.waiting} saved on phone`} />}
        {usedTwice > 0 && <Pill tone="signal" label={`${usedTwice} used twice`} />}
      </View>
    </Card>
  );
}

/** A field for the door code, for a pass that the camera can't read. */
function DoorCodeField({
  onStart,
  onCheck,
}: {
  /** Called when the officer sends a code, even one that is too short. */
  onStart: () => void;
  onCheck: (code: string) => Promise<PassAnswer>;
}) {
  const [typed, setTyped] = useState('');
  const {busy, send} = useRequest();
  const isCode = normaliseDoorCode(typed) !== null;
  const check = () => {
    if (typed !== '') onStart();
    if (!isCode) return;
    void send(
      () => onCheck(typed),
      // If the check itself has failed, the code stays for another try. A new code typed during the check stays too.
      ({passes}) => passes.length > 0 && setTyped(current => (current === typed ? '' : current)),
    );
  };
  return (
    <>
      <PageTitle title="Or type the door code" />
      <TextField
        label="Door code"
        value={typed}
        onChangeText={text => setTyped(text.slice(0, MAX_CODE_LENGTH))}
        placeholder="7K3M-9QTX"
        mono
        autoCapitalize="characters"
        autoCorrect={false}
        autoComplete="off"
        onSubmitEditing={check}
        right={
          <Button
            size="s"
            variant="ink"
            title="Check"
            full={false}
            disabled={!isCode}
            loading={busy}
            onPress={check}
            style={styles.check}
          />
        }
      />
    </>
  );
}

const styles = StyleSheet.create({
  count: {alignItems: 'center', gap: space.xs},
  pills: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.s, marginTop: space.s},
  check: {alignSelf: 'center', marginRight: space.s},
});
