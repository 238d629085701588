import {useEffect, useRef} from 'react';
import {Image, StyleSheet, View, type ViewStyle} from 'react-native';
import {useT} from '../../../i18n';
import {CardCamera, TurnCardOverlay} from '../../../identity';
import {comeIntoView} from '../../../platform/comeIntoView';
import {
  Button,
  Chip,
  color,
  radius,
  space,
  useIsEnlarged,
  useShortWideWindow,
  WHOLE_IN_VIEW,
} from '../../../ui';
import {CardGuide} from './CardGuide';
import {LiveTag} from './LiveTag';
import type {CardScan} from './useCardScan';
import '../../texts/idScan';

/** The camera's picture with the outline of a card, or the photo that it took. */
export function Viewfinder({scan}: {scan: CardScan}) {
  const {t} = useT();
  const {side, photos, secondsToTurn} = scan;
  const photo = photos[side];
  const isFront = side === 'front';
  const needsTallFrame = useIsEnlarged() && secondsToTurn > 0;
  // To aim, the member must see the whole frame, which on a short phone is below the heading.
  const frame = useRef<View>(null);
  const isShortAndWide = useShortWideWindow();
  useEffect(() => comeIntoView(frame.current), [side, isShortAndWide]);
  return (
    <View ref={frame} style={[styles.viewfinder, needsTallFrame && styles.tall]}>
      {photo ? (
        <>
          <Image
            accessibilityLabel={t('auth.reg.thumbA11y', {
              label: t(isFront ? 'auth.reg.thumbFront' : 'auth.reg.thumbBack'),
            })}
            source={{uri: photo}}
            resizeMode="cover"
            style={StyleSheet.absoluteFill}
          />
          {secondsToTurn === 0 && (
            <>
              <Chip
                tone="brand"
                icon="check"
                label={t(isFront ? 'auth.reg.frontCaptured' : 'auth.reg.backCaptured')}
                style={styles.captured}
              />
              <Button
                variant="secondary"
                size="m"
                full={false}
                leadingIcon="retry"
                title={t('auth.reg.retake')}
                onPress={() => scan.retake(side)}
                style={styles.retake}
              />
            </>
          )}
        </>
      ) : (
        <LivePicture scan={scan} />
      )}
      <TurnCardOverlay
        card={scan}
        title={t('auth.reg.turnOver')}
        countdown={t('auth.reg.scanningBackIn', {n: secondsToTurn})}
        buttonTitle={t('auth.reg.scanNow')}
      />
    </View>
  );
}

function LivePicture({scan}: {scan: CardScan}) {
  const {t} = useT();
  const {side, frameCheck, isCapturing, probeStatus} = scan;
  const isFound = frameCheck?.document_detected || probeStatus === 'found';
  return (
    <>
      <CardCamera card={scan} />
      <View style={[StyleSheet.absoluteFill, styles.dim]} />
      <CardGuide
        state={isCapturing ? 'capturing' : isFound ? 'found' : 'waiting'}
        label={t(side === 'front' ? 'auth.reg.thumbFront' : 'auth.reg.thumbBack')}
      />
      <LiveTag />
      {isCapturing && <View style={[StyleSheet.absoluteFill, styles.capturing]} />}
    </>
  );
}

const styles = StyleSheet.create({
  viewfinder: {
    ...WHOLE_IN_VIEW,
    aspectRatio: 4 / 3,
    overflow: 'hidden',
    borderRadius: radius.card,
    backgroundColor: color.camera,
    // Leaves room for the results of the live check below the picture.
    scrollMarginBottom: 132,
  } as ViewStyle,
  // On an enlarged page, the note to turn the card over needs more room than the card.
  tall: {aspectRatio: 'auto', height: 272},
  dim: {backgroundColor: color.cameraShade},
  capturing: {backgroundColor: color.cameraTaking},
  captured: {position: 'absolute', top: space.m, left: space.m},
  retake: {position: 'absolute', right: space.m, bottom: space.m},
});
