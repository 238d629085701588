import {useRef, useState} from 'react';
import {View} from 'react-native';
import {type DetectedFace, detectFaces} from '../../src/core/camera/visionBridge';
import {Camera, type CameraHandle} from '../../src/platform/camera';
import {Button, color, DetailRow, Txt} from '../../src/ui';
import {styles} from './styles';
import {useReadings} from './useReadings';

const degrees = (angle: number) => `${Math.round(angle)}°`;
const percent = (share: number | null) => (share === null ? '–' : `${Math.round(share * 100)} %`);

/** Follows every face in front of the camera, and shows which way it looks and whether its eyes are open. */
export function FaceReading() {
  const camera = useRef<CameraHandle>(null);
  const reading = useReadings(camera, path => detectFaces(path), 480);
  const detection = reading?.result;
  const [problem, setProblem] = useState('');
  const shareOfWidth = (pixels: number) => `${(pixels / (detection?.imageWidth ?? 1)) * 100}%` as const;
  const [isRecording, setIsRecording] = useState(false);
  const record = async () => {
    const end = () => setIsRecording(false);
    await camera.current?.startRecording({videoBitRate: 1.5, onFinished: end, onError: end});
    setIsRecording(true);
  };
  const shareOfHeight = (pixels: number) => `${(pixels / (detection?.imageHeight ?? 1)) * 100}%` as const;
  return (
    <>
      <View style={styles.preview}>
        <Camera
          ref={camera}
          side="front"
          onReady={() => setProblem('')}
          onError={error => setProblem(error.message)}
        />
        {detection?.faces.map(({trackingId, x, y, width, height}) => (
          <View
            key={trackingId}
            style={[
              styles.face,
              {
                left: shareOfWidth(x),
                top: shareOfHeight(y),
                width: shareOfWidth(width),
                height: shareOfHeight(height),
              },
            ]}
          />
        ))}
      </View>
      <View style={styles.panel}>
        {reading && (
          <Txt variant="bodyS" color={color.onInk74}>
            {`${Math.round(reading.result.ms)} of ${Math.round(reading.ms)} ms a look · `}
            {`${reading.perSecond.toFixed(1)} looks a second`}
          </Txt>
        )}
        <Button
          size="s"
          full={false}
          variant="quiet"
          title={isRecording ? 'Stop recording' : 'Record meanwhile'}
          onPress={() => (isRecording ? camera.current?.stopRecording() : record())}
        />
        {detection?.faces.length ? (
          detection.faces.map(face => <Face key={face.trackingId} face={face} />)
        ) : (
          <Txt color={color.white}>{problem || 'No face in view.'}</Txt>
        )}
      </View>
    </>
  );
}

function Face({face}: {face: DetectedFace}) {
  return (
    <View>
      <Txt variant="lead" color={color.white}>{`Face ${face.trackingId}`}</Txt>
      <DetailRow onInk mono label="Turned to the picture’s right" value={degrees(face.yaw)} />
      <DetailRow onInk mono label="Looks up" value={degrees(face.pitch)} />
      <DetailRow onInk mono label="Leans clockwise" value={degrees(face.roll)} />
      <DetailRow
        onInk
        mono
        label="Left and right eye open"
        value={`${percent(face.leftEyeOpen)} · ${percent(face.rightEyeOpen)}`}
      />
    </View>
  );
}
