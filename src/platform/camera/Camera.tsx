import {type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState} from 'react';
import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {Alert} from '../Alert';
import {pageLanguage} from '../pageLanguage';
import {useIsScreenVisible} from '../useIsScreenVisible';
import {useScreenOn} from '../useScreenOn';
import type {CameraError} from './CameraError';
import type {CameraSide, VideoFormat} from './openCamera';
import {type RecordingOptions, type RunningRecording, recordVideo} from './recordVideo';
import {type Picture, takePhoto, takeSnapshot} from './takePicture';
import {facing, useCameraStream} from './useCameraStream';
import {useQrCodes} from './useQrCodes';

export interface CameraHandle {
  /** True when the preview and its snapshots are mirrored, as the member expects of the front camera. */
  readonly isMirrored: boolean;
  /**
   * Takes a small picture of what the preview shows now. The caller must delete it. Quality: 0 to 100; the longer side
   * has `maxSide` pixels at most.
   */
  takeSnapshot(options?: {quality?: number; maxSide?: number}): Promise<Picture>;
  /** A photo as sharp as the camera can take it, without flash. */
  takePhoto(): Promise<Picture>;
  /**
   * Starts an mp4 recording. Resolves once it runs, with the time of its first picture by `performance.now()`. At its
   * end, `onFinished` or `onError` is called.
   */
  startRecording(options: RecordingOptions): Promise<number>;
  stopRecording(): Promise<void>;
  /** Ends the recording without a file; `onError` is told "capture/recording-cancelled". */
  cancelRecording(): Promise<void>;
}

interface CameraProps {
  ref?: Ref<CameraHandle>;
  side: CameraSide;
  /** False switches the camera off. It's off by itself while its screen isn't in front or the app is hidden. */
  active?: boolean;
  format?: VideoFormat;
  /** Called when the camera shows a picture, for the first time or again. */
  onReady?: () => void;
  onError?: (error: CameraError) => void;
  /** If given, the camera looks for QR codes and passes on the texts of all that are in view. */
  onCodes?: (texts: string[]) => void;
  style?: StyleProp<ViewStyle>;
}

const FORMATS: Record<CameraSide, VideoFormat> = {
  front: {width: 1280, height: 720, frameRate: 30},
  // A card's code lines are small.
  back: {width: 1920, height: 1080, frameRate: 30},
};

const CAMERA_OFF = {
  en: 'The camera is off to save your battery',
  sw: 'Kamera imezimwa ili kuokoa chaji',
};

/**
 * Shows the preview of one of the phone's cameras. Ask for permission first: `useCameraAccess`. The ref is empty until
 * the camera shows a picture, and again when it's switched off.
 */
export function Camera({
  ref,
  side,
  active = true,
  format = FORMATS[side],
  onReady,
  onError,
  onCodes,
  style,
}: CameraProps) {
  const isScreenVisible = useIsScreenVisible();
  const preview = useRef<HTMLVideoElement>(null);
  const recording = useRef<Promise<RunningRecording> | null>(null);
  const released = useRef<AbortSignal>(null);
  const isWanted = active && isScreenVisible;
  // The screen must stay on while the member turns her head or holds up a card without touching the phone. But once she
  // has put the phone down, the camera must stop: it would run, and send pictures, until the battery is empty.
  const isInHand = useScreenOn(isWanted);
  const stream = useCameraStream(side, isWanted && isInHand, format, onError);
  const isPaused = isWanted && !isInHand;
  useEffect(() => {
    // The touch that switches the camera on again also closes this message, and presses nothing on the page.
    if (isPaused) return Alert.alert(CAMERA_OFF[pageLanguage()]);
  }, [isPaused]);
  const [shown, setShown] = useState<MediaStream | null>(null);
  const isReady = stream !== null && shown === stream;
  const isMirrored = side === 'front' && facing(stream) !== 'environment';

  useEffect(() => {
    const video = preview.current!;
    video.srcObject = stream;
    // `play` fails when the preview is switched off before it plays, which is no error.
    video.play().catch(() => {});
  }, [stream]);

  useEffect(() => {
    const releasing = new AbortController();
    released.current = releasing.signal;
    return () => releasing.abort();
  }, [stream]);

  useImperativeHandle<CameraHandle | null, CameraHandle | null>(ref, () => {
    const video = preview.current;
    if (!isReady || !video) return null;
    return {
      isMirrored,
      takeSnapshot: async ({quality = 80, maxSide} = {}) => takeSnapshot(video, isMirrored, quality, maxSide),
      takePhoto: () => takePhoto(video, stream.getVideoTracks()[0]!),
      async startRecording(options) {
        recording.current = recordVideo(stream, options, released.current!);
        return (await recording.current).startedAt;
      },
      stopRecording: async () => (await recording.current)?.stop(),
      cancelRecording: async () => (await recording.current)?.cancel(),
    };
  }, [isReady, stream, isMirrored]);

  const tellReady = useEffectEvent(() => onReady?.());
  useEffect(() => {
    if (isReady) tellReady();
  }, [isReady]);
  useQrCodes(preview, isReady, onCodes);

  return (
    <View style={[styles.camera, style]}>
      <video
        ref={preview}
        muted
        playsInline
        aria-hidden
        onPlaying={() => setShown(stream)}
        style={{...fill, transform: isMirrored ? 'scaleX(-1)' : undefined}}
      />
    </View>
  );
}

const fill = {position: 'absolute', width: '100%', height: '100%', objectFit: 'cover'} as const;
const styles = StyleSheet.create({camera: {flex: 1, overflow: 'hidden'}});
