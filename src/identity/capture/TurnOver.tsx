import {StyleSheet, View} from 'react-native';
import {Button, color, Icon, space, Txt} from '../../ui';
import type {CardCapture} from './useCardCapture';

interface TurnOverProps {
  card: CardCapture;
  title: string;
  /** How long the member still has. */
  countdown: string;
  /** The words on the button for those who are faster. */
  now: string;
}

/** Lies over the camera for the seconds in which the card is turned over. */
export function TurnOver({card, title, countdown, now}: TurnOverProps) {
  if (card.secondsToTurn === 0) return null;
  return (
    <View role="dialog" accessibilityLabel={title} style={styles.overlay}>
      <Icon name="flip" size={40} color={color.mint} />
      <Txt accessibilityRole="header" variant="h1" color={color.white} align="center">
        {title}
      </Txt>
      <Txt variant="chip" color={color.onInk74} align="center">
        {countdown}
      </Txt>
      <Button size="m" full={false} title={now} onPress={card.scanBackNow} style={styles.now} />
    </View>
  );
}

const styles = StyleSheet.create({
  overlay: {
    ...StyleSheet.absoluteFill,
    alignItems: 'center',
    justifyContent: 'center',
    gap: space.s,
    padding: space.l,
    backgroundColor: color.cameraNote,
  },
  now: {alignSelf: 'center'},
});
