import {StyleSheet, View} from 'react-native';
import {InkNote} from '../../core/camera/InkNote';
import {Preview} from '../../core/camera/Preview';
import '../../core/camera/texts';
import {type TextKey, useT} from '../../i18n';
import {ActionButton, AutoRing, color, LiveChip, space, Txt, useAnnounced} from '../../ui';
import {CheckChips} from '../capture/CheckChips';
import '../texts/selfie';
import {visionAvailable} from '../../core/camera/visionBridge';
import {FRAMING, type Framing} from './framing';
import {SelfieGuides} from './SelfieGuides';
import type {SelfieStep} from './useSelfieStep';

const PILLS: Record<Framing['state'], TextKey> = {
  ready: 'liveness.selfie.pill.ready',
  'face-only': 'liveness.selfie.pill.faceOnly',
  'too-far': 'liveness.selfie.pill.tooFar',
  'extra-face': 'liveness.selfie.pill.extraFace',
  'no-face': 'liveness.face.looking',
};

const ADVICE: Partial<Record<Framing['state'], TextKey>> = {
  'face-only': 'liveness.selfie.frame.faceOnly',
  'too-far': 'liveness.status.tooFar',
  'extra-face': 'liveness.selfie.frame.extraFace',
};

const stateOf = ({latestFrame}: SelfieStep) => latestFrame?.framing.state ?? 'no-face';

/** Returns how much of the needed time face and card have been still, from 0 to 1. */
const steadyShare = ({latestFrame}: SelfieStep) =>
  latestFrame?.framing.state === 'ready' ? Math.min(1, latestFrame.steadyFor / FRAMING.steadyMs) : 0;

/** Shows the preview while the app looks for face and card. */
export function SelfieCamera({step}: {step: SelfieStep}) {
  const {t} = useT();
  const {latestFrame, isTaking, failure, loading} = step;
  const state = stateOf(step);
  const faceFound = state !== 'no-face' && state !== 'too-far';
  const cardFound = state === 'ready';
  const checks: [TextKey, boolean][] = [
    ['liveness.selfie.chip.face', faceFound],
    ['liveness.selfie.chip.card', cardFound],
    ['liveness.selfie.chip.still', steadyShare(step) === 1],
  ];
  const pill = isTaking
    ? 'liveness.selfie.pill.taking'
    : !visionAvailable
      ? 'liveness.selfie.pill.inFrame'
      : loading
        ? 'liveness.preparing'
        : PILLS[state];
  return (
    <>
      <Preview ref={step.cameraRef} side={step.side} />
      <SelfieGuides faceFound={faceFound} cardFound={cardFound} />
      <View accessibilityLiveRegion="polite" style={styles.top}>
        <LiveChip
          size="m"
          tone="hint"
          passed={isTaking || cardFound}
          label={t(pill)}
          accessibilityLabel={t(pill)}
          style={styles.centred}
        />
      </View>
      <View style={styles.below}>
        {failure != null && <InkNote style={styles.note}>{t('liveness.selfie.err.photo')}</InkNote>}
        {latestFrame && <CheckChips label={t('liveness.selfie.chips.a11y')} checks={checks} />}
      </View>
    </>
  );
}

/** Shows how soon the photo will be taken, or a button for it once that takes long. */
export function SelfieCameraPanel({step}: {step: SelfieStep}) {
  const {t} = useT();
  const {side, isTaking, canTakeByHand, loading} = step;
  const manualPhotoNote = t(
    visionAvailable ? 'liveness.selfie.fallback.slow' : 'liveness.selfie.fallback.manual',
  );
  useAnnounced(canTakeByHand ? manualPhotoNote : null);
  const state = stateOf(step);
  const advice = ADVICE[state];
  const line =
    loading ??
    (side === 'back'
      ? t('liveness.selfie.sub.back')
      : advice
        ? `${t(advice)}.`
        : t('liveness.selfie.sub.default'));
  const progress = isTaking
    ? 1
    : state === 'ready'
      ? 0.5 + 0.5 * steadyShare(step)
      : state === 'face-only' || state === 'extra-face'
        ? 0.2
        : 0;
  return (
    <View style={styles.panel}>
      <View style={styles.words}>
        <Txt
          variant="lead"
          color={color.white}
          align="center"
          numberOfLines={1}
          adjustsFontSizeToFit
          minimumFontScale={0.85}
        >
          {t('liveness.selfie.holdCard')}
        </Txt>
        <Txt variant="bodyS" color={color.onInk74} align="center" numberOfLines={2}>
          {line}
        </Txt>
      </View>
      {canTakeByHand && !isTaking ? (
        <>
          <Txt variant="bodyS" color={color.onInk74} align="center">
            {manualPhotoNote}
          </Txt>
          <ActionButton
            variant="green"
            leadingIcon="camera"
            title={t('liveness.selfie.take')}
            onPress={step.takeByHand}
          />
        </>
      ) : (
        <AutoRing progress={progress} caption={t('liveness.selfie.auto')} />
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  top: {position: 'absolute', top: space.m, left: space.s, right: space.s},
  centred: {alignSelf: 'center'},
  below: {position: 'absolute', bottom: space.m, left: space.m, right: space.m, gap: space.s},
  note: {backgroundColor: color.cameraNote},
  panel: {flex: 1, paddingTop: space.m, paddingHorizontal: space.gutter, gap: space.s},
  words: {gap: space.xs},
});
