import {StackActions, useIsFocused, useNavigation} from '@react-navigation/native';
import {useEffect, useEffectEvent, useRef, useState, useSyncExternalStore} from 'react';
import {Pressable, ScrollView, StyleSheet, useWindowDimensions, View} from 'react-native';
import {offerSettings} from '../../core/camera/cameraPermission';
import {type HelpTexts, InfoSheet} from '../../core/camera/InfoSheet';
import {useParams} from '../../core/navigation/useParams';
import {useT} from '../../i18n';
import {stepCounter} from '../../identity';
import {Camera, type CameraHandle} from '../../platform/camera';
import {useIsScreenVisible} from '../../platform/useIsScreenVisible';
import {faceEngine} from '../../platform/vision/faceEngine';
import {CameraLayout, LiveChip, space, useIsLandscapePhone, useReducedMotion} from '../../ui';
import {FrontCameraGate} from '../FrontCameraGate';
import {DebugOverlay} from '../guide/DebugOverlay';
import {FaceGuide, LiveGuide} from '../guide/FaceGuide';
import {FaceStatus} from '../guide/instructions';
import {useLive} from '../liveStore';
import {RecordingChip} from '../RecordingChip';
import {LivenessRecorder, VIDEO_FORMAT} from '../recording/LivenessRecorder';
import {CheckPanel} from './CheckPanel';
import {countSkipped, PhoneCheck, type PhoneCheckState} from './PhoneCheck';
import {usePreviewFrames} from './usePreviewFrames';
import '../texts/check';

const LONG_PRESS_MS = 3000;
const HELP: HelpTexts = {
  title: 'liveness.screenTitle',
  rows: [
    {icon: 'face-scan', strong: 'liveness.help.arcs.strong', text: 'liveness.help.arcs.text'},
    {icon: 'mic', strong: 'liveness.help.rec.strong', text: 'liveness.help.rec.text'},
    {icon: 'shield', strong: 'liveness.help.decide.strong', text: 'liveness.help.decide.text'},
  ],
};

interface PhoneCheckScreenProps {
  /** Called if the server has to judge the moves: this phone can't, or the member has chosen it. */
  onVisionUnavailable: () => void;
}

/** The fourth step of the identity check: moves of the head and three words, judged by the phone as they are made. */
export function PhoneCheckScreen(props: PhoneCheckScreenProps) {
  return (
    <FrontCameraGate>
      <PhoneCheckPage {...props} />
    </FrontCameraGate>
  );
}

const DETECTING_PHASES = ['intro', 'preparing', 'active', 'voice'];
/**
 * For a screen reader, phases with the same name are one page: their changes are announced. After a skipped move, the
 * button that was pressed disappears, so `countSkipped` makes the next move a new page, whose heading gets the focus.
 */
const PAGES = {
  intro: 'intro',
  preparing: 'intro',
  active: 'moves',
  voice: 'words',
  finishing: 'words',
  done: 'words',
  error: 'error',
};

function PhoneCheckPage({onVisionUnavailable}: PhoneCheckScreenProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const camera = useRef<CameraHandle>(null);
  const check = useCheck(camera);
  const state = useLive(check.state);
  const engine = useSyncExternalStore(faceEngine.subscribe, faceEngine.get);
  const isVisible = useIsCheckVisible(check);
  const isDetecting = isVisible && engine.status === 'ready' && DETECTING_PHASES.includes(state.phase);
  usePreviewFrames(camera, isDetecting, frame => check.addFrame(frame), onVisionUnavailable);
  const switchToServer = useEffectEvent(onVisionUnavailable);
  useEffect(() => {
    // Not `engine.status`: if an earlier page found the engine unusable, this one has just made it try again.
    if (faceEngine.get().status === 'unusable') switchToServer();
  }, [engine.status]);

  const isLandscape = useIsLandscapePhone();
  const [isHelpOpen, setIsHelpOpen] = useState(false);
  const [isDebugging, setIsDebugging] = useState(false);
  const hasHelp = ['intro', 'error', 'done'].includes(state.phase);
  const title = t('liveness.screenTitle');
  return (
    <CameraLayout
      title={title}
      page={`${PAGES[state.phase]} ${countSkipped(state.progress)}`}
      step={stepCounter(4)}
      onLeft={() => navigation.goBack()}
      onHelp={hasHelp ? () => setIsHelpOpen(true) : undefined}
    >
      <Pressable
        accessible={false}
        delayLongPress={LONG_PRESS_MS}
        onLongPress={() => setIsDebugging(!isDebugging)}
        style={styles.chips}
      >
        <FaceStatus store={check.live} />
        {state.isRecording && <RecordingChip />}
        <CountChip state={state} />
      </Pressable>
      <View style={[styles.page, isLandscape && styles.row]}>
        <GuideArea check={check} camera={camera} state={state} isDebugging={isDebugging} />
        <ScrollView style={isLandscape ? styles.beside : styles.below}>
          <CheckPanel check={check} onServerCheck={onVisionUnavailable} />
        </ScrollView>
      </View>
      <InfoSheet {...HELP} visible={isHelpOpen} onClose={() => setIsHelpOpen(false)} />
    </CameraLayout>
  );
}

/** Returns one check for as long as the screen is open. */
function useCheck(camera: React.RefObject<CameraHandle | null>): PhoneCheck {
  const navigation = useNavigation();
  const {redo} = useParams('Liveness');
  const openNextStep = useEffectEvent(() => {
    if (redo && navigation.canGoBack()) navigation.goBack();
    // With `replace`, going back doesn't lead to a finished check without any buttons.
    else navigation.dispatch(StackActions.replace('FingerprintCapture'));
  });
  const [check] = useState(
    () =>
      new PhoneCheck({
        isMirrored: () => camera.current?.isMirrored ?? true,
        recorder: onError => new LivenessRecorder(() => camera.current, onError),
        onMicrophoneBlocked: () => offerSettings('microphone'),
      }),
  );
  useEffect(() => check.open(() => openNextStep()), [check]);
  return check;
}

/** Returns whether the member sees the screen, and ends a check that she leaves. */
function useIsCheckVisible(check: PhoneCheck): boolean {
  const isFocused = useIsFocused();
  const isSeen = useIsScreenVisible();
  useEffect(() => {
    if (!isFocused) check.onBlur();
    else if (!isSeen) check.onBackground();
  }, [check, isFocused, isSeen]);
  return isSeen;
}

/** Shows the number of the current move, or that the phone is listening. */
function CountChip({state: {phase, words, progress}}: {state: PhoneCheckState}) {
  const {t} = useT();
  if (phase === 'voice' && words?.mode === 'listening') {
    return <LiveChip icon="mic" label={t('liveness.listening')} />;
  }
  const total = progress.challenges.length;
  if ((phase !== 'active' && phase !== 'voice') || progress.stage === 'baseline') return null;
  const n = progress.stage === 'words' ? total : Math.min(progress.index + 1, total);
  const count = t('liveness.count', {n, total});
  return (
    <View accessible accessibilityLabel={t('liveness.count.a11y', {count: count.toLowerCase()})}>
      <LiveChip label={count} />
    </View>
  );
}

interface GuideAreaProps {
  check: PhoneCheck;
  camera: React.RefObject<CameraHandle | null>;
  state: PhoneCheckState;
  isDebugging: boolean;
}

/** The height that the ticks of a small guide need above and below it: they are drawn outside its box. */
const TICKS_BEYOND = 16;
const MODES = {intro: 'intro', preparing: 'intro', active: 'live', voice: 'live'} as const;

function GuideArea({check, camera, state: {phase}, isDebugging}: GuideAreaProps) {
  const {width, height} = useWindowDimensions();
  const reduceMotion = useReducedMotion();
  const [availableHeight, setAvailableHeight] = useState(0);
  const size = Math.round(Math.min(width - 24, 340, height * 0.46));
  const faceR = Math.round(size * 0.34);
  const guide = {size, faceR, reduceMotion};
  const scale = availableHeight ? Math.min(1, availableHeight / (size + TICKS_BEYOND)) : 1;
  return (
    <View
      style={styles.area}
      onLayout={({nativeEvent}) => setAvailableHeight(Math.round(nativeEvent.layout.height))}
    >
      <View style={{width: size, height: size, transform: [{scale}]}}>
        <View aria-hidden style={[styles.preview, {width: 2 * faceR, height: 2 * faceR}]}>
          <Camera
            ref={camera}
            side="front"
            format={VIDEO_FORMAT}
            active={phase !== 'done'}
            onError={() => check.onCameraError()}
          />
        </View>
        <View style={StyleSheet.absoluteFill}>
          {phase in MODES ? (
            <LiveGuide {...guide} store={check.live} mode={MODES[phase as keyof typeof MODES]} />
          ) : (
            <FaceGuide {...guide} view={check.live.get().view} mode="still" />
          )}
        </View>
        {isDebugging && <DebugOverlay store={check.live} />}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  chips: {
    flexDirection: 'row',
    justifyContent: 'center',
    flexWrap: 'wrap',
    gap: space.s,
    paddingTop: space.s,
  },
  page: {flex: 1, minHeight: 0},
  row: {flexDirection: 'row'},
  // Without `flexBasis: 0`, a scaled-down guide would still take its full height and push the panel away.
  area: {flex: 1, flexBasis: 0, minHeight: 150, alignItems: 'center', justifyContent: 'center'},
  preview: {position: 'absolute', margin: 'auto', inset: 0},
  below: {flexGrow: 0},
  beside: {flex: 1},
});
