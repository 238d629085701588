import {type RefObject, useState} from 'react';
import {Alert, StyleSheet, View} from 'react-native';
import {ManualPhotoFallback} from '../../core/camera/ManualPhotoFallback';
import {Preview} from '../../core/camera/Preview';
import {type TextKey, useT} from '../../i18n';
import type {CameraHandle} from '../../platform/camera';
import {
  AutoRing,
  CameraLayout,
  color,
  FaceOval,
  HIDDEN_WHEN_ENLARGED,
  LiveChip,
  Pill,
  size,
  space,
  Txt,
} from '../../ui';
import {CHECK_WORDS, CHECKS, currentCheck, tagOf} from './checks';
import type {FaceHint} from './faceHint';
import {useFaceCapture} from './useFaceCapture';
import type {Recheck} from './useRecheck';
import '../texts/recheck';

const HINTS: Record<FaceHint, {text: TextKey; progress: number}> = {
  none: {text: 'liveness.rv.hint.none', progress: 0.08},
  many: {text: 'liveness.rv.hint.many', progress: 0.3},
  far: {text: 'liveness.rv.hint.far', progress: 0.3},
  turn: {text: 'liveness.rv.hint.turn', progress: 0.3},
  eyes: {text: 'liveness.rv.hint.eyes', progress: 0.3},
  ok: {text: 'liveness.rv.hint.ok', progress: 0.55},
};
const MANUAL_PANEL_HEIGHT = 330;

interface FaceCameraProps {
  cameraRef: RefObject<CameraHandle | null>;
  recheck: Recheck;
}

/** The front camera, which takes the photo by itself once the face is steady. */
export function FaceCamera({cameraRef, recheck}: FaceCameraProps) {
  const {t} = useT();
  const {takeFace, cancelFace, states} = recheck;
  const isTaking = states.face === 'checking';
  const [isHelpOpen, setIsHelpOpen] = useState(false);
  const {hint, countdown, manualPhotoReason} = useFaceCapture({
    cameraRef,
    active: !isTaking && !isHelpOpen,
    onSteady: takeFace,
  });
  const isCapturing = isTaking || countdown !== null;
  const status = !isCapturing
    ? t(HINTS[hint].text)
    : countdown
      ? t('liveness.rv.capturingIn', {n: countdown})
      : t('liveness.rv.capturing');

  const showHelp = () => {
    setIsHelpOpen(true);
    Alert.alert(t('liveness.rv.title'), t('liveness.rv.help'), [{onPress: () => setIsHelpOpen(false)}]);
  };

  return (
    <CameraLayout
      title={t('liveness.rv.beforeBallot')}
      left="back"
      leftLabel={t('liveness.rv.cancelLabel')}
      onLeft={cancelFace}
      onHelp={showHelp}
      bottomHeight={manualPhotoReason ? MANUAL_PANEL_HEIGHT : size.cameraPanel}
      bottom={
        <View style={styles.panel}>
          <CheckPills recheck={recheck} />
          {manualPhotoReason ? (
            <ManualPhotoFallback
              why={manualPhotoReason}
              what={t('liveness.rv.keepInOval')}
              onCapture={takeFace}
            />
          ) : (
            <>
              <Txt variant="strongS" align="center" color={color.white}>
                {t('liveness.rv.keepInOval')}
              </Txt>
              <AutoRing
                progress={isCapturing ? 0.9 : HINTS[hint].progress}
                label={countdown ? String(countdown) : t('liveness.rv.auto')}
                caption={null}
              />
            </>
          )}
        </View>
      }
    >
      <Preview ref={cameraRef} side="front" />
      <FaceOval found={hint === 'ok'} />
      <View {...HIDDEN_WHEN_ENLARGED} pointerEvents="none" style={[styles.chip, {top: space.m}]}>
        <LiveChip tone="hint" label={t('liveness.rv.stepChip')} style={styles.centred} />
      </View>
      <View pointerEvents="none" accessibilityLiveRegion="polite" style={[styles.chip, {bottom: space.m}]}>
        <LiveChip label={status} passed={hint === 'ok' || isCapturing} style={styles.centred} />
      </View>
    </CameraLayout>
  );
}

function CheckPills({recheck: {states}}: {recheck: Recheck}) {
  const {t} = useT();
  const current = currentCheck(states);
  return (
    <View
      {...HIDDEN_WHEN_ENLARGED}
      role="group"
      accessibilityLabel={t('liveness.rv.pills.a11y')}
      style={styles.pills}
    >
      {CHECKS.map((check, index) => {
        const isDone = states[check] === 'passed' || states[check] === 'skipped';
        const {short, pillIcon} = CHECK_WORDS[check];
        return (
          <Pill
            key={check}
            label={t(short)}
            icon={isDone ? 'check' : pillIcon}
            tone={check === current ? 'brand' : 'mintOnInk'}
            accessibilityLabel={`${index + 1}, ${t(short)}, ${t(tagOf(check, states).spoken)}`}
          />
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.m, paddingHorizontal: space.gutter},
  pills: {flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'center', gap: space.s},
  chip: {position: 'absolute', left: space.m, right: space.m},
  centred: {alignSelf: 'center'},
});
