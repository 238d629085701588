import {useIsFocused} from '@react-navigation/native';
import {useEffect, useRef} from 'react';
import {StyleSheet, useWindowDimensions, View} from 'react-native';
import {messageOf} from '../core/api/ApiError';
import {now} from '../core/clock';
import {StackPage} from '../core/navigation/StackPage';
import {useParams} from '../core/navigation/useParams';
import {useCachedRemote} from '../core/requests/useCachedRemote';
import {useRefreshOnFocus} from '../core/requests/useRefreshOnFocus';
import {useRetryOnError} from '../core/requests/useRetryWhile';
import {fmtKenyanDayTime, fmtKenyanTime} from '../i18n/dates';
import {comeIntoView} from '../platform/comeIntoView';
import {useScreenOn} from '../platform/useScreenOn';
import {Card, color, FailedState, Figure, PageTitle, Pill, QrCode, SkeletonCard, space, Txt} from '../ui';
import {eventsApi} from './eventsApi';
import {type DelegatePass, hasExpired, readPass} from './records';

const CODE_SIZE = {least: 170, most: 260};
/** The height of the header and the tab bar on a phone held sideways. */
const BARS_HEIGHT = 120;

/** Shows a delegate's pass for the door, also without signal. */
export function EventPassScreen() {
  const {eventId} = useParams('EventPass');
  // A tapped notification can open another pass on this same page. The key then resets the page's state.
  return <PassPage key={eventId} eventId={eventId} />;
}

function PassPage({eventId}: {eventId: string}) {
  const {data, isRefused, cachedAt, error, reload} = useCachedRemote(
    `pass.${eventId}`,
    () => eventsApi.pass(eventId),
    readPass,
  );
  useRefreshOnFocus(reload);
  useRetryOnError(error, reload);
  // A withdrawn pass, and a cached one that has expired, are hidden: no door would accept them.
  const isInvalid = isRefused || (data !== null && cachedAt !== null && hasExpired(data, now()));
  const pass = isInvalid ? null : data;
  useScreenOn(useIsFocused() && pass !== null);

  return (
    <StackPage title="My pass">
      {pass ? (
        <Pass pass={pass} isCached={error != null} />
      ) : error ? (
        <FailedState
          title="Your pass did not load"
          body={messageOf(error, 'Your pass did not load.')}
          onRetry={reload}
        />
      ) : (
        <SkeletonCard />
      )}
    </StackPage>
  );
}

function Pass({pass, isCached}: {pass: DelegatePass; isCached: boolean}) {
  const {token, name, memberNumber, label, doorCode, accreditedAt, eventTitle, startsAt, venue} = pass;
  const details = [memberNumber, label].filter(Boolean).join(' · ');
  // The page may turn sideways as the delegate holds out her phone. Scanners can't read a code that is cut off.
  const {height} = useWindowDimensions();
  const codeSize = Math.max(CODE_SIZE.least, Math.min(CODE_SIZE.most, height - BARS_HEIGHT));
  const code = useRef<View>(null);
  useEffect(() => comeIntoView(code.current), [codeSize]);
  return (
    <>
      <Card tone="strong" style={styles.pass}>
        <View ref={code}>
          <QrCode value={token} size={codeSize} accessibilityLabel="Your pass QR code" />
        </View>
        <Txt variant="displayS" align="center">
          {name}
        </Txt>
        {details !== '' && (
          <Txt variant="bodyL" align="center" color={color.slate}>
            {details}
          </Txt>
        )}
        <Figure size="m" accessibilityLabel={`Door code ${[...doorCode].join(' ')}`} style={styles.code}>
          {doorCode}
        </Figure>
        {accreditedAt ? (
          <Pill tone="ok" icon="check" label={`In at ${fmtKenyanTime(accreditedAt)}`} style={styles.state} />
        ) : (
          <Pill tone="ink" label="Show at the door" style={styles.state} />
        )}
      </Card>
      <PageTitle title={eventTitle} line={[fmtKenyanDayTime(startsAt), venue].filter(Boolean).join(' · ')} />
      <Txt>One pass, one entry. Do not share it.</Txt>
      {isCached && <Txt color={color.slate}>No signal: this is the pass kept on your phone.</Txt>}
    </>
  );
}

const styles = StyleSheet.create({
  pass: {alignItems: 'center', gap: space.m},
  code: {letterSpacing: 3},
  state: {alignSelf: 'center'},
});
