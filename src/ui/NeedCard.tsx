import {type StyleProp, StyleSheet, Text, View, type ViewStyle} from 'react-native';
import {Icon, type IconName} from './Icon';
import {Tappable} from './Tappable';
import {color, radius, size, type} from './theme';

const TONES = {
  urgent: {disc: color.ink, icon: color.white, eyebrow: color.signalDeep},
  unread: {disc: color.fog, icon: color.ink, eyebrow: color.signalDeep},
  action: {disc: color.fog, icon: color.ink, eyebrow: color.brandDeep},
  info: {disc: color.mintSoft, icon: color.brandDeep, eyebrow: color.ink3},
};

interface NeedCardProps {
  eyebrow?: string;
  title: string;
  body?: string;
  icon: IconName;
  tone?: keyof typeof TONES;
  onPress?: () => void;
  accessibilityHint?: string;
  style?: StyleProp<ViewStyle>;
}

/** Points the member to something that needs her attention. */
export function NeedCard({
  eyebrow,
  title,
  body,
  icon,
  tone = 'action',
  onPress,
  accessibilityHint,
  style,
}: NeedCardProps) {
  const look = TONES[tone];
  return (
    <Tappable
      accessibilityLabel={[eyebrow, title, body].filter(Boolean).join('. ')}
      accessibilityHint={accessibilityHint}
      onPress={onPress}
      pressedOpacity={0.85}
      style={[styles.card, tone === 'urgent' && styles.urgent, style]}
    >
      <View style={[styles.disc, {backgroundColor: look.disc}]}>
        <Icon name={icon} size={19} color={look.icon} />
        {tone === 'unread' && <View style={styles.dot} />}
      </View>
      <View style={styles.texts}>
        {eyebrow ? <Text style={[type.chip, {color: look.eyebrow}]}>{eyebrow}</Text> : null}
        <Text style={styles.title}>{title}</Text>
        {body ? (
          <Text numberOfLines={2} style={styles.body}>
            {body}
          </Text>
        ) : null}
      </View>
      {onPress && (
        <View style={styles.chevron}>
          <Icon name="chevron" size={18} color={color.ink3} />
        </View>
      )}
    </Tappable>
  );
}

const styles = StyleSheet.create({
  card: {
    flexDirection: 'row',
    alignItems: 'flex-start',
    gap: 12,
    minHeight: size.touch,
    paddingVertical: 14,
    paddingLeft: 14,
    paddingRight: 12,
    backgroundColor: color.white,
    borderWidth: 1,
    borderColor: color.line,
    borderRadius: radius.card,
  },
  urgent: {borderLeftWidth: 4, borderLeftColor: color.signal},
  disc: {width: 40, height: 40, borderRadius: 20, alignItems: 'center', justifyContent: 'center'},
  dot: {
    position: 'absolute',
    top: 1,
    right: 1,
    width: 10,
    height: 10,
    borderRadius: 5,
    borderWidth: 2,
    borderColor: color.white,
    backgroundColor: color.signal,
  },
  texts: {flex: 1, minWidth: 0, gap: 2},
  title: {...type.strong, color: color.ink},
  body: {...type.small, color: color.ink2},
  chevron: {marginTop: 11},
});
