import {type ComponentType, useState} from 'react';
import {ScrollView, View} from 'react-native';
import {SafeAreaProvider} from 'react-native-safe-area-context';
import {Camera} from '../../src/platform/camera';
import {color, SegmentSwitch, Txt} from '../../src/ui';
import {CardPicker} from './CardPicker';
import {CardReading} from './CardReading';
import {FaceReading} from './FaceReading';
import {HeadControls} from './HeadControls';
import {styles} from './styles';

const SUBJECTS = [
  {key: 'card', label: 'A card'},
  {key: 'face', label: 'A face'},
];
const SOURCES = [
  {key: 'camera', label: 'My camera'},
  {key: 'specimen', label: 'A specimen'},
];
/** Shows only the camera's preview, so that a benchmark measures nothing else. */
const Preview = () => (
  <View style={styles.preview}>
    <Camera side="back" />
  </View>
);
const READINGS: Record<string, ComponentType> = {card: CardReading, face: FaceReading, preview: Preview};
const query = new URLSearchParams(location.search);

/**
 * Shows what the app reads in front of a camera, how sure it is and how long that takes. The address may ask for
 * ?show=face&source=specimen.
 */
export function ReadingPage() {
  const [shown, setShown] = useState(query.get('show') ?? 'card');
  const [source, setSource] = useState(query.get('source') ?? 'camera');
  /** Counts how often the camera was replaced, since each new camera needs a new preview. */
  const [cameras, setCameras] = useState(0);
  const renew = () => setCameras(count => count + 1);
  const Reading = READINGS[shown] ?? CardReading;
  const Specimen = shown === 'card' ? CardPicker : HeadControls;
  return (
    <SafeAreaProvider style={{flex: 1, backgroundColor: color.cameraInk}}>
      <ScrollView contentContainerStyle={styles.page}>
        <Txt accessibilityRole="header" variant="h1" color={color.white}>
          What Quillmere reads
        </Txt>
        <View style={styles.row}>
          <SegmentSwitch options={SUBJECTS} value={shown} onChange={setShown} />
          <SegmentSwitch options={SOURCES} value={source} onChange={setSource} />
        </View>
        {source === 'specimen' && <Specimen onReady={renew} />}
        <Reading key={`${source} ${cameras}`} />
      </ScrollView>
    </SafeAreaProvider>
  );
}
