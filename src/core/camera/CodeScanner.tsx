import {useNavigation} from '@react-navigation/native';
import {useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useT} from '../../i18n';
import {Camera, useCameraAccess} from '../../platform/camera';
import {AutoRing, Button, CameraLayout, color, LiveChip, space, Txt} from '../../ui';
import './texts';

interface CodeScannerProps {
  title: string;
  flashOff?: boolean;
  /** Says what is scanned, such as "Delegate pass". */
  label: string;
  /** Returns what a QR code holds, or null if it is of another kind. */
  read: (text: string) => string | null;
  /** Called once, with the first code that `read` accepts. */
  onRead: (code: string) => void;
  lines: {
    point: string;
    sawOther: string;
    /** Shown while the scanned code is being checked. */
    checking?: string;
    readsByItself: string;
    cameraNeeded: string;
    typeInstead: string;
  };
}

/** A whole page that scans one QR code. The page before it needs a field, for members who must type the code. */
export function CodeScanner({title, flashOff, label, read, onRead, lines}: CodeScannerProps) {
  const {t} = useT();
  const navigation = useNavigation();
  const {access} = useCameraAccess('back');
  const [seen, setSeen] = useState<'nothing' | 'other' | 'code'>('nothing');
  const [hasFailed, setHasFailed] = useState(false);

  // The camera may report the code again before it stops: `onRead` must run only once.
  const isRead = useRef(false);
  const handleCodes = (texts: string[]) => {
    if (isRead.current || !texts.length) return;
    const code = texts.map(read).find(found => found !== null);
    setSeen(code ? 'code' : 'other');
    if (!code) return;
    isRead.current = true;
    onRead(code);
  };
  const messages = {nothing: lines.point, other: lines.sawOther, code: lines.checking ?? lines.point};
  return (
    <CameraLayout
      title={title}
      left="back"
      onLeft={navigation.goBack}
      flashOff={flashOff}
      bottom={
        <View style={styles.panel}>
          <Txt accessibilityLiveRegion="polite" variant="strongS" align="center" color={color.white}>
            {messages[seen]}
          </Txt>
          <AutoRing progress={0} caption={lines.readsByItself} />
        </View>
      }
    >
      {access === 'allowed' && (
        <Camera
          side="back"
          active={seen !== 'code'}
          onCodes={handleCodes}
          onReady={() => setHasFailed(false)}
          onError={() => setHasFailed(true)}
          style={StyleSheet.absoluteFill}
        />
      )}
      {(access === 'allowed' && !hasFailed) || access === 'checking' ? (
        <View pointerEvents="none" style={styles.chip}>
          <LiveChip label={label} style={{alignSelf: 'center'}} />
        </View>
      ) : (
        <View style={styles.panel}>
          <Txt accessibilityRole="alert" align="center" color={color.white}>
            {access === 'allowed' ? t('phone.cameraTaken') : lines.cameraNeeded}
          </Txt>
          <Button onInk title={lines.typeInstead} onPress={navigation.goBack} />
        </View>
      )}
    </CameraLayout>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.m, padding: space.gutter},
  chip: {position: 'absolute', top: space.m, left: space.m, right: space.m},
});
