import {useNavigation, usePreventRemove} from '@react-navigation/native';
import {useEffect, useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {discardSnapshot, resizeForUpload} from '../../../core/camera/visionBridge';
import {useWhenFocused} from '../../../core/navigation/useWhenFocused';
import {useRequest} from '../../../core/requests/useRequest';
import {currentOwner, isCurrentOwner, type WorkOwner} from '../../../core/session/WorkOwner';
import {useT} from '../../../i18n';
import type {CameraHandle} from '../../../platform/camera';
import {CameraLayout, color, SegmentSwitch, space, Txt} from '../../../ui';
import {useAgentStore} from '../agentStore';
import {AgentCamera} from '../camera/AgentCamera';
import {Shutter} from '../camera/Shutter';
import type {DraftMedia} from '../jobs';
import '../texts/camera';
import '../texts/frame';

const MAX_VIDEO_SECONDS = 30;
/** Small enough for a weak connection: thirty seconds at 480 lines and 1 Mbit/s are under 4 MB. */
const SMALL_VIDEO = {width: 854, height: 480, frameRate: 24};
const VIDEO_MBITS = 1;

/** Takes one photo or one short video for the report that is being written. */
export function AgentMediaCameraScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const close = useWhenFocused(navigation.goBack);
  const camera = useRef<CameraHandle>(null);
  const [mode, setMode] = useState<'photo' | 'video'>('photo');
  const photoRequest = useRequest();
  /** True while the phone takes a photo, which can last seconds. */
  const [isTaking, setIsTaking] = useState(false);
  const [isReady, setIsReady] = useState(false);
  const [hasRecordingFailed, setHasRecordingFailed] = useState(false);
  /** Null while nothing is recorded. */
  const [seconds, setSeconds] = useState<number | null>(null);
  const isRecording = seconds !== null;
  /** True once the camera really records, which takes a slow phone seconds. Until then, there is nothing to keep. */
  const [hasStarted, setHasStarted] = useState(false);

  useEffect(() => {
    if (!hasStarted) return;
    const timer = setInterval(() => setSeconds(elapsed => (elapsed === null ? null : elapsed + 1)), 1000);
    return () => clearInterval(timer);
  }, [hasStarted]);
  useEffect(() => {
    if (seconds === MAX_VIDEO_SECONDS) void camera.current?.stopRecording();
  }, [seconds]);

  // The agent can't photograph the moment again, so "Close" waits for the photo.
  usePreventRemove(isTaking, () => {});

  const add = (item: DraftMedia, owner: WorkOwner) => {
    if (!isCurrentOwner(owner)) return discardSnapshot(item.uri);
    useAgentStore.getState().addMedia(item);
    close();
  };
  const takePhoto = async () => {
    const owner = currentOwner();
    setIsTaking(true);
    const {path} = await camera.current!.takePhoto().finally(() => setIsTaking(false));
    const {uri, resized} = await resizeForUpload(path, 1600, 82);
    if (resized) discardSnapshot(path);
    add({uri, type: 'image/jpeg', kind: 'PHOTO'}, owner);
  };
  const record = async () => {
    const owner = currentOwner();
    setHasRecordingFailed(false);
    setSeconds(0);
    const end = () => {
      setSeconds(null);
      setHasStarted(false);
    };
    const fail = () => {
      end();
      setHasRecordingFailed(true);
    };
    await camera
      .current!.startRecording({
        videoBitRate: VIDEO_MBITS,
        // Keep a recording that ended because the agent closed the camera, or because of a call or the lock screen: she
        // can't film the moment again.
        keepsPart: true,
        onFinished: ({path}) => {
          end();
          add({uri: path, type: 'video/mp4', kind: 'VIDEO'}, owner);
        },
        onError: fail,
      })
      .then(firstPictureAt => {
        // Rounded up, so that no video gets longer than `MAX_VIDEO_SECONDS`.
        setSeconds(Math.ceil((performance.now() - firstPictureAt) / 1000));
        setHasStarted(true);
      }, fail);
  };
  const press = () => {
    if (!camera.current) return;
    if (isRecording) void camera.current.stopRecording();
    else if (mode === 'video') void record();
    else void photoRequest.send(takePhoto);
  };

  const isVideo = mode === 'video';
  const line = isVideo
    ? hasRecordingFailed
      ? t('agent.media.noVideo')
      : t('agent.media.upTo', {s: MAX_VIDEO_SECONDS})
    : t(photoRequest.failure ? 'agent.media.noPhoto' : 'agent.media.show');
  return (
    <CameraLayout
      title={
        isRecording
          ? t('agent.media.recording', {s: seconds})
          : t(isVideo ? 'agent.media.video' : 'agent.media.photo')
      }
      onLeft={navigation.goBack}
      flashOff
      bottomHeight={220}
      bottom={
        <View style={styles.panel}>
          <SegmentSwitch
            options={[
              {key: 'photo', label: t('agent.media.photo')},
              {key: 'video', label: t('agent.media.video')},
            ]}
            value={mode}
            onChange={key => {
              if (isRecording || key === mode) return;
              // The camera restarts when the mode changes.
              setIsReady(false);
              setMode(key as typeof mode);
            }}
          />
          <Txt align="center" color={color.white} accessibilityLiveRegion="polite">
            {line}
          </Txt>
          <Shutter
            busy={!isReady || photoRequest.busy}
            recording={isRecording}
            label={t(
              isRecording ? 'agent.media.stop' : isVideo ? 'agent.media.record' : 'agent.ui.takePhoto',
            )}
            onPress={press}
          />
        </View>
      }
    >
      <AgentCamera
        ref={camera}
        reason={t('agent.media.neededBody')}
        onReady={() => setIsReady(true)}
        format={isVideo ? SMALL_VIDEO : undefined}
      />
    </CameraLayout>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.m, padding: space.m},
});
