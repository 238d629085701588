import {StyleSheet, View} from 'react-native';
import {color, Icon, type IconName, Monogram} from '../../ui';

const TONES = {
  ink: {face: color.ink, mark: color.white},
  deep: {face: color.org, mark: color.white},
  green: {face: color.tileGreen, mark: color.okInk},
  amber: {face: color.tileAmber, mark: color.amberInk},
  grey: {face: color.tileGrey, mark: color.greyInk},
  blue: {face: color.tileBlue, mark: color.pos},
};

export type MarkTone = keyof typeof TONES;

interface PersonMarkProps {
  name?: string;
  /** Shown instead of initials. */
  icon?: IconName;
  tone?: MarkTone;
  size?: number;
}

/** The round mark beside a name. Screen readers skip it. */
export function PersonMark({name = '', icon, tone = 'ink', size = 52}: PersonMarkProps) {
  const {face, mark} = TONES[tone];
  if (!icon) return <Monogram name={name || '··'} shape="round" size={size} background={face} color={mark} />;
  const round = {width: size, height: size, borderRadius: size / 2, backgroundColor: face};
  return (
    <View aria-hidden style={[styles.round, round]}>
      <Icon name={icon} size={Math.round(size * 0.46)} color={mark} />
    </View>
  );
}

const styles = StyleSheet.create({round: {alignItems: 'center', justifyContent: 'center'}});
