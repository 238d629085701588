import {StyleSheet, View} from 'react-native';
import {useClock} from '../../core/useClock';
import {useT} from '../../i18n';
import {useMoveGuard} from '../../platform/letPressesThrough';
import {Callout, color, space, TextLink, Txt, type, useAnnounced} from '../../ui';
import '../texts/ballot';

/** The warning comes this many minutes before the end: enough to finish, or to repeat the checks. */
const WARNING_MINUTES = 3;

interface ChecksEndNoteProps {
  expiresAt: number;
  onRecheck: () => void;
}

/** Warns the voter when the checks that opened this ballot are about to expire. */
export function ChecksEndNote({expiresAt, onRecheck}: ChecksEndNoteProps) {
  const {t} = useT();
  const left = expiresAt - useClock();
  const min = Math.floor(left / 60_000);
  const words =
    left <= 0
      ? t('elections.ballot.checksEnded')
      : min < 1
        ? t('elections.ballot.checksEndNow')
        : t('elections.ballot.checksEnd', {min});
  const isNear = min <= WARNING_MINUTES;
  useAnnounced(isNear ? words : null);
  // The note covers a candidate whom the voter may be about to tap. "Re-check face" would end the checks that still hold.
  const note = useMoveGuard({whenNew: true});
  if (!isNear) return null;
  return (
    <View ref={note}>
      <Callout tone="signal">
        <Txt variant="bodyS">{words}</Txt>
        <TextLink
          label={t('elections.ballot.recheck')}
          onPress={onRecheck}
          textStyle={[type.link, {color: color.ink}]}
          style={styles.link}
        />
      </Callout>
    </View>
  );
}

const styles = StyleSheet.create({link: {alignSelf: 'flex-start', marginVertical: -space.s}});
