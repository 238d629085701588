import {Pressable, StyleSheet, View} from 'react-native';
import {type TextKey, useT} from '../../../i18n';
import {fmtKenyanTime} from '../../../i18n/dates';
import {useMoveGuard} from '../../../platform/letPressesThrough';
import {color, Icon, IconBadge, type IconName, OWN_LINE_WHEN_ENLARGED, Pill, space, Txt} from '../../../ui';
import '../texts/day';

interface CheckInButtonProps {
  label: TextKey;
  line: TextKey;
  icon: IconName;
  /** Highlights the check-in that comes next. Each can be sent at any time. */
  isNext: boolean;
  sentAt: string | null;
  /** True while a check-in is being saved. The button stays enabled: otherwise a screen reader would lose its place. */
  busy: boolean;
  onPress: () => void;
}

export function CheckInButton({label, line, icon, isNext, sentAt, busy, onPress}: CheckInButtonProps) {
  const {t} = useT();
  const button = useMoveGuard({whenNew: true});
  const time = fmtKenyanTime(sentAt);
  const spoken = [t(label), t(line), time && t('agent.checkin.sentAt', {time})].filter(Boolean);
  return (
    <Pressable
      ref={button}
      accessibilityRole="button"
      accessibilityLabel={spoken.join('. ')}
      onPress={onPress}
      style={({pressed}) => [styles.button, isNext && styles.next, (pressed || busy) && {opacity: 0.8}]}
    >
      <IconBadge icon={icon} tone={isNext ? 'ink' : 'blue'} />
      <View {...OWN_LINE_WHEN_ENLARGED} style={styles.texts}>
        <Txt variant="rowTitle">{t(label)}</Txt>
        <Txt variant="rowSub" color={isNext ? color.ink : color.slate}>
          {t(line)}
        </Txt>
      </View>
      {time ? (
        <Pill icon="check" label={time} tone={isNext ? 'white' : 'ok'} style={{alignSelf: 'center'}} />
      ) : (
        isNext && <Icon name="forward" color={color.ink} />
      )}
    </Pressable>
  );
}

const styles = StyleSheet.create({
  button: {
    minHeight: 88,
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    padding: space.m,
    borderRadius: 22,
    borderWidth: 1,
    borderColor: color.cardLine,
    backgroundColor: color.white,
  },
  next: {backgroundColor: color.brand, borderColor: color.brand},
  texts: {flex: 1, minWidth: 0},
});
