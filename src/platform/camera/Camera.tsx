import {type Ref, useEffect, useEffectEvent, useImperativeHandle, useRef, useState} from 'react';
import {type StyleProp, StyleSheet, View, type ViewStyle} from 'react-native';
import {Alert} from '../Alert';
import {pageLanguage} from '../pageLanguage';
import {useIsSeen} from '../useIsSeen';
import {useScreenOn} from '../useScreenOn';
import type {CameraError} from './CameraError';
import type {CameraSide, VideoFormat} from './openCamera';
import {type RecordingOptions, type RunningRecording, recordVideo} from './recordVideo';
import {type Picture, takePhoto, takeSnapshot} from './takePicture';
import {facing, useCameraStream} from './useCameraStream';
import {useQrCodes} from './useQrCodes';

export interface CameraHandle {
  /** The preview and its snapshots show the member as a looking glass does. */
  readonly isMirrored: boolean;
  /**
   * A small picture of what the preview shows now. Whoever asked for it deletes it. Quality: 0 to 100; the longer
   * side has `maxSide` pixels at most.
   */
  takeSnapshot(options?: {quality?: number; maxSide?: number}): Promise<Picture>;
  /** A photo as sharp as the camera can take it, without flash. */
  takePhoto(): Promise<Picture>;
  /**
   * Answers once an mp4 recording runs, with the moment of its first picture by the page's own clock. Its end is told to
   * `onFinished` or `onError`.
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
  /** The camera shows a picture, for the first time or again. */
  onReady?: () => void;
  onError?: (error: CameraError) => void;
  /** With it the camera looks for QR codes and tells the texts of all those that it sees at once. */
  onCodes?: (texts: string[]) => void;
  style?: StyleProp<ViewStyle>;
}

const FORMATS: Record<CameraSide, VideoFormat> = {
  front: {width: 1280, height: 720, frameRate: 30},
  // The code lines of a card are small.
  back: {width: 1920, height: 1080, frameRate: 30},
};

const RESTS = {
  en: 'The camera is off to save your battery',
  sw: 'Kamera imezimwa ili kuokoa chaji',
};

/**
 * The preview of one of the phone's cameras, filling its place. Ask for permission first: `useCameraAccess`. The
 * ref is empty until the camera shows a picture, and again when it's switched off.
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
  const isSeen = useIsSeen();
  const preview = useRef<HTMLVideoElement>(null);
  const recording = useRef<Promise<RunningRecording> | null>(null);
  const left = useRef<AbortSignal>(null);
  const isWanted = active && isSeen;
  // Nobody touches the phone while she turns her head or holds up a card. But a preview that plays keeps the screen on by
  // itself: the camera of a phone that has been put down would run, and send what it sees, until the battery is empty.
  const isInHand = useScreenOn(isWanted);
  const stream = useCameraStream(side, isWanted && isInHand, format, onError);
  const isResting = isWanted && !isInHand;
  useEffect(() => {
    // The touch that brings the camera back takes this away, and presses nothing on the page.
    if (isResting) return Alert.alert(RESTS[pageLanguage()]);
  }, [isResting]);
  const [shown, setShown] = useState<MediaStream | null>(null);
  const isReady = stream !== null && shown === stream;
  const isMirrored = side === 'front' && facing(stream) !== 'environment';

  useEffect(() => {
    const video = preview.current!;
    video.srcObject = stream;
    // A preview that is switched off before it plays says so; that's no fault.
    video.play().catch(() => {});
  }, [stream]);

  useEffect(() => {
    const letGo = new AbortController();
    left.current = letGo.signal;
    return () => letGo.abort();
  }, [stream]);

  useImperativeHandle<CameraHandle | null, CameraHandle | null>(ref, () => {
    const video = preview.current;
    if (!isReady || !video) return null;
    return {
      isMirrored,
      takeSnapshot: async ({quality = 80, maxSide} = {}) => takeSnapshot(video, isMirrored, quality, maxSide),
      takePhoto: () => takePhoto(video, stream.getVideoTracks()[0]!),
      async startRecording(options) {
        recording.current = recordVideo(stream, options, left.current!);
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
