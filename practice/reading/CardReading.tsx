import {useRef, useState} from 'react';
import {View} from 'react-native';
import {discardSnapshot, recognizeText} from '../../src/core/camera/visionBridge';
import {type MrzRead, readMrz} from '../../src/identity/cardRead/readMrz';
import {Camera, type CameraHandle} from '../../src/platform/camera';
import {Button, CardFrame, color, DetailRow, LiveChip, space, Txt} from '../../src/ui';
import {styles} from './styles';
import {useReadings} from './useReadings';

const CHECKS = {
  document_number: 'Card number',
  date_of_birth: 'Date of birth',
  date_of_expiry: 'Expiry',
  overall: 'All together',
} as const;

/** Reads a card's code lines as fast as it can, and all its print when asked. */
export function CardReading() {
  const camera = useRef<CameraHandle>(null);
  const reading = useReadings(camera, path => recognizeText(path, 1600, 'codeLines'));
  const read = reading && readMrz(reading.result.lines);
  const [problem, setProblem] = useState('');
  return (
    <>
      <View style={styles.preview}>
        <Camera
          ref={camera}
          side="back"
          onReady={() => setProblem('')}
          onError={error => setProblem(error.message)}
        />
        <CardFrame found={read !== null} dim={false} mrz />
      </View>
      <View style={styles.panel}>
        {reading && (
          <Txt variant="bodyS" color={color.onInk74}>
            {`${Math.round(reading.ms)} ms a look · ${reading.perSecond.toFixed(1)} looks a second`}
          </Txt>
        )}
        {read ? (
          <CodeLines read={read} />
        ) : (
          <Txt color={color.white}>{problem || 'No code lines in view. Hold up the back of a card.'}</Txt>
        )}
        <Print camera={camera} />
      </View>
    </>
  );
}

function CodeLines({read}: {read: MrzRead}) {
  return (
    <>
      <View style={styles.row}>
        {Object.entries(CHECKS).map(([check, label]) => (
          <LiveChip
            key={check}
            label={label}
            passed={read.mrz_check_digits[check as keyof typeof CHECKS].valid}
          />
        ))}
      </View>
      <DetailRow onInk label="How sure" value={`${Math.round(read.confidence * 100)} %`} />
      <DetailRow onInk label="Name" value={read.full_name} />
      <DetailRow onInk mono label="Number" value={read.id_number} />
      <DetailRow onInk mono label="Born" value={read.date_of_birth} />
      <DetailRow onInk mono label="Expires" value={read.date_of_expiry} />
      {read.raw_lines.map(line => (
        <Txt key={line} variant="code" color={color.mint} numberOfLines={1} adjustsFontSizeToFit>
          {line}
        </Txt>
      ))}
    </>
  );
}

function Print({camera}: {camera: React.RefObject<CameraHandle | null>}) {
  const [isReading, setIsReading] = useState(false);
  const [print, setPrint] = useState<{lines: string[]; ms: number} | null>(null);
  const readAll = async () => {
    const photo = await camera.current?.takePhoto();
    if (!photo) return;
    setIsReading(true);
    const startedAt = performance.now();
    const text = await recognizeText(photo.path);
    discardSnapshot(photo.path);
    setPrint({lines: text?.lines.map(line => line.text) ?? [], ms: performance.now() - startedAt});
    setIsReading(false);
  };
  return (
    <View style={{gap: space.s}}>
      <Button variant="quiet" title="Read all print" loading={isReading} onPress={readAll} />
      {print && (
        <Txt variant="bodyS" color={color.white}>
          {`${print.lines.length} lines in ${Math.round(print.ms)} ms: ${print.lines.join(' · ')}`}
        </Txt>
      )}
    </View>
  );
}
