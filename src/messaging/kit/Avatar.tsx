import {StyleSheet, View} from 'react-native';
import {color, Icon, type IconName, Monogram} from '../../ui';

const TONES = {
  ink: {background: color.ink, foreground: color.white},
  deep: {background: color.org, foreground: color.white},
  green: {background: color.tileGreen, foreground: color.okInk},
  amber: {background: color.tileAmber, foreground: color.amberInk},
  grey: {background: color.tileGrey, foreground: color.greyInk},
  blue: {background: color.tileBlue, foreground: color.pos},
};

export type AvatarTone = keyof typeof TONES;

interface AvatarProps {
  name?: string;
  /** Shown instead of initials. */
  icon?: IconName;
  tone?: AvatarTone;
  size?: number;
}

/** A round picture beside a name or title, with initials or an icon. Screen readers skip it. */
export function Avatar({name = '', icon, tone = 'ink', size = 52}: AvatarProps) {
  const {background, foreground} = TONES[tone];
  if (!icon)
    return (
      <Monogram name={name || '··'} shape="round" size={size} background={background} color={foreground} />
    );
  const round = {width: size, height: size, borderRadius: size / 2, backgroundColor: background};
  return (
    <View aria-hidden style={[styles.round, round]}>
      <Icon name={icon} size={Math.round(size * 0.46)} color={foreground} />
    </View>
  );
}

const styles = StyleSheet.create({round: {alignItems: 'center', justifyContent: 'center'}});
