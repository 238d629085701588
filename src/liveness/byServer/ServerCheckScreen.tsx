import {StackActions, useNavigation} from '@react-navigation/native';
import {useEffect, useEffectEvent, useRef, useState} from 'react';
import {ActivityIndicator, ScrollView, StyleSheet, useWindowDimensions, View} from 'react-native';
import {offerSettings} from '../../core/camera/cameraPermission';
import {InkNote} from '../../core/camera/InkNote';
import {useT} from '../../i18n';
import {stepCounter} from '../../identity';
import {Camera, type CameraHandle} from '../../platform/camera';
import {
  ActionButton,
  CameraLayout,
  color,
  Icon,
  LiveChip,
  LiveStatus,
  ProgressBar,
  radius,
  space,
  Txt,
  useAnnounced,
  useIsLandscapePhone,
} from '../../ui';
import {FrontCameraGate} from '../FrontCameraGate';
import {BigInstruction, FallbackOption, WordChips} from '../guide/instructions';
import {useLive} from '../liveStore';
import {RecordingChip} from '../RecordingChip';
import {VIDEO_FORMAT} from '../recording/LivenessRecorder';
import '../texts/byServer';
import '../texts/check';
import {DotGuide} from './DotGuide';
import {ServerCheck, type ServerCheckState} from './ServerCheck';
import {countFilled, TICKS_NEEDED} from './tickRing';

/** How full the progress bar is while the member says the words. */
const VOICE_PERCENT = 90;
/** The width of the ring of ticks around the face. */
const RING_WIDTH = 34;

/** The check that the server judges: it follows the member's head, and hears her words. */
export function ServerCheckScreen() {
  return (
    <FrontCameraGate>
      <ServerCheckPage />
    </FrontCameraGate>
  );
}

function ServerCheckPage() {
  const {t} = useT();
  const navigation = useNavigation();
  const camera = useRef<CameraHandle>(null);
  const [check] = useState(
    () =>
      new ServerCheck(
        () => camera.current,
        () => offerSettings('microphone'),
      ),
  );
  const openNextStep = useEffectEvent(() => navigation.dispatch(StackActions.replace('FingerprintCapture')));
  useEffect(() => check.open(() => openNextStep()), [check]);
  const state = useLive(check.state);
  const filled = Math.min(countFilled(state.ring), TICKS_NEEDED);
  const hasFace = state.hasFace && !state.isCutOff;
  const [size, setSize] = useState({width: 0, height: 0});
  const window = useWindowDimensions();
  const isLandscape = useIsLandscapePhone();
  const maxFaceRadius = 0.4 * Math.min(window.width - 24, 340);
  const faceRadius = Math.max(0, Math.min(maxFaceRadius, size.height / 2 - RING_WIDTH));
  // The preview is only as large as the ring. A larger one would enlarge the face, as if the member were too near.
  const previewRadius = faceRadius + RING_WIDTH;
  return (
    <CameraLayout
      title={t('liveness.screenTitle')}
      page={state.stage === 'uploading' ? 'voice' : state.stage}
      step={stepCounter(4)}
      onLeft={() => navigation.goBack()}
    >
      <View style={styles.chips}>
        <LiveChip
          tone="hint"
          passed={hasFace}
          dot={hasFace ? undefined : color.signal}
          label={t(
            state.isCutOff
              ? 'liveness.legacy.noAnswer'
              : hasFace
                ? 'liveness.face.found'
                : 'liveness.legacy.noFace',
          )}
        />
        {state.isRecording && <RecordingChip />}
      </View>
      <View style={[styles.page, isLandscape && styles.row]}>
        <View
          accessible
          accessibilityRole="progressbar"
          accessibilityLabel={t('liveness.legacy.ringA11y', {filled, total: TICKS_NEEDED})}
          aria-valuemin={0}
          aria-valuemax={TICKS_NEEDED}
          aria-valuenow={filled}
          onLayout={({nativeEvent}) => setSize(nativeEvent.layout)}
          style={[
            styles.preview,
            state.voiceError !== null && styles.canShrink,
            !faceRadius && styles.hidden,
          ]}
        >
          <View aria-hidden style={[styles.camera, {width: 2 * previewRadius, height: 2 * previewRadius}]}>
            <Camera ref={camera} side="front" format={VIDEO_FORMAT} active={state.stage !== 'done'} />
          </View>
          <DotGuide ring={state.ring} width={size.width} height={size.height} radius={faceRadius} />
        </View>
        <ScrollView style={isLandscape ? styles.beside : styles.below} contentContainerStyle={styles.panel}>
          <StagePanel check={check} state={state} filled={filled} />
        </ScrollView>
      </View>
    </CameraLayout>
  );
}

function StagePanel({check, state, filled}: {check: ServerCheck; state: ServerCheckState; filled: number}) {
  const {t} = useT();
  const pct = Math.round((filled / TICKS_NEEDED) * 100);
  const cutOff = state.isCutOff ? t('liveness.legacy.cutOff') : null;
  useAnnounced(cutOff);
  switch (state.stage) {
    case 'waiting':
      return (
        <>
          <BigInstruction title={t('liveness.legacy.introTitle')} body={t('liveness.legacy.introBody')} />
          <ActionButton
            variant="green"
            leadingIcon="face-scan"
            title={t('liveness.intro.start')}
            onPress={() => void check.start()}
          />
        </>
      );
    case 'rotation':
      return (
        <>
          <BigInstruction title={t('liveness.legacy.rotTitle')} body={t('liveness.legacy.rotBody')} />
          <LiveStatus
            onInk
            dot={cutOff ? color.signal : undefined}
            label={
              cutOff ??
              t('liveness.legacy.rotStatus', {
                state: t(state.hasFace ? 'liveness.legacy.followDot' : 'liveness.legacy.cantSee'),
                filled,
                total: TICKS_NEEDED,
                pct,
              })
            }
          />
          <ProgressBar value={pct / 100} accessibilityLabel={t('liveness.legacy.headTurnA11y', {pct})} />
          {state.canSkip ? (
            <FallbackOption
              hint={t('liveness.without.hint')}
              title={t('liveness.without')}
              onPress={() => void check.skipStep()}
            />
          ) : (
            <>
              <Note text={t('liveness.legacy.thenWords')} />
              <Note text={t('liveness.legacy.camMicOn')} />
            </>
          )}
        </>
      );
    case 'voice':
      return <Voice check={check} state={state} />;
    case 'uploading':
      return (
        <View accessibilityLiveRegion="polite" style={styles.busy}>
          <ActivityIndicator aria-hidden size="large" color={color.mint} />
          <Txt variant="cameraLine" color={color.white}>
            {t('common.sending')}
          </Txt>
        </View>
      );
    case 'done':
      return (
        <View accessibilityLiveRegion="polite" style={styles.busy}>
          <View style={styles.disc}>
            <Icon name="check" size={34} strokeWidth={3} color={color.ink} />
          </View>
          <BigInstruction title={t('liveness.done.title')} />
        </View>
      );
    case 'error':
      return (
        <>
          <InkNote>{state.error}</InkNote>
          <ActionButton
            variant="green"
            leadingIcon="start-over"
            title={t('liveness.startAgain')}
            onPress={() => check.retry()}
          />
        </>
      );
  }
}

function Voice({check, state}: {check: ServerCheck; state: ServerCheckState}) {
  const {t} = useT();
  const {isChecking, isSpeaking, voiceError, words, heard} = state;
  useAnnounced(words.join(', '));
  const title = isChecking
    ? 'liveness.legacy.checking'
    : isSpeaking
      ? 'liveness.legacy.sayNow'
      : 'liveness.legacy.getReady';
  return (
    <>
      <BigInstruction title={t(title)} body={t('liveness.legacy.sayBody')} />
      <WordChips words={words} heard={heard} />
      {isSpeaking && <LiveStatus onInk dot={color.rec} label={t('liveness.legacy.recSayAll')} />}
      {isChecking && <ActivityIndicator aria-hidden color={color.mint} />}
      {voiceError && !isSpeaking && !isChecking ? (
        <>
          <InkNote>{voiceError}</InkNote>
          <ActionButton variant="green" title={t('common.retry')} onPress={() => void check.retryWords()} />
          {state.canSkip && state.unheardRecording && (
            <FallbackOption
              hint={t('liveness.legacy.unheard.hint')}
              title={t('liveness.legacy.unheard')}
              onPress={() => void check.skipStep()}
            />
          )}
        </>
      ) : (
        <>
          <ProgressBar value={VOICE_PERCENT / 100} accessibilityLabel={t('liveness.legacy.ninetyA11y')} />
          <Note text={t('liveness.legacy.camMicOn')} />
        </>
      )}
    </>
  );
}

const Note = ({text}: {text: string}) => (
  <Txt variant="chip" align="center" color={color.onInk64}>
    {text}
  </Txt>
);

const styles = StyleSheet.create({
  chips: {flexDirection: 'row', justifyContent: 'center', gap: space.s, paddingVertical: space.s},
  page: {flex: 1, minHeight: 0},
  row: {flexDirection: 'row'},
  preview: {flex: 1, minHeight: 150},
  // The preview may shrink while the member reads what went wrong.
  canShrink: {minHeight: 0},
  hidden: {opacity: 0},
  camera: {position: 'absolute', margin: 'auto', inset: 0},
  below: {flexGrow: 0},
  beside: {flex: 1},
  panel: {gap: space.m, paddingHorizontal: space.gutter, paddingTop: space.m, paddingBottom: space.l},
  busy: {alignItems: 'center', gap: space.m},
  disc: {
    width: 64,
    height: 64,
    borderRadius: radius.full,
    alignItems: 'center',
    justifyContent: 'center',
    backgroundColor: color.brand,
  },
});
