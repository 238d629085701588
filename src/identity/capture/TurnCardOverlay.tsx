import {useLayoutEffect, useRef} from 'react';
import {StyleSheet, View} from 'react-native';
import {elementOf} from '../../platform/elementOf';
import {makeSiblingsInert} from '../../platform/focus/makeInert';
import {focusHeading} from '../../platform/focus/pageFocus';
import {Button, color, Icon, space, Txt} from '../../ui';
import type {CardCapture} from './useCardCapture';

interface TurnCardOverlayProps {
  card: CardCapture;
  title: string;
  /** Says how many seconds the member has left. */
  countdown: string;
  /** The title of the button that ends the countdown early. */
  buttonTitle: string;
}

/** Covers the camera while the member turns her card over. */
export const TurnCardOverlay = (words: TurnCardOverlayProps) =>
  words.card.secondsToTurn > 0 && <Overlay {...words} />;

function Overlay({card, title, countdown, buttonTitle}: TurnCardOverlayProps) {
  const overlay = useRef<View>(null);
  // Make the buttons behind this overlay inert: a keyboard would still reach them.
  useLayoutEffect(() => {
    const content = elementOf(overlay.current);
    const uncover = makeSiblingsInert(content);
    focusHeading(content);
    return uncover;
  }, []);
  return (
    <View ref={overlay} role="dialog" accessibilityLabel={title} style={styles.overlay}>
      <Icon name="flip" size={40} color={color.mint} />
      <Txt accessibilityRole="header" variant="h1" color={color.white} align="center">
        {title}
      </Txt>
      <Txt variant="chip" color={color.onInk74} align="center">
        {countdown}
      </Txt>
      <Button size="m" full={false} title={buttonTitle} onPress={card.scanBackNow} style={styles.now} />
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
