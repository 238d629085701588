import {useNavigation} from '@react-navigation/native';
import {useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useAuthStore} from '../../core/session/session';
import {useInFront} from '../../core/ways/useInFront';
import {useParams} from '../../core/ways/useParams';
import {Camera, useCameraAccess} from '../../platform/camera';
import {AutoRing, Button, CameraChrome, color, LiveChip, space, Txt} from '../../ui';
import {passFromScan} from '../passCodes';
import {judge} from './handBack';

/** Reads one pass. The door's page shows what is said to it. */
export function DoorScanScreen() {
  const navigation = useNavigation();
  const params = useParams('DoorScan');
  const orgId = useAuthStore(session => session.user?.organizationId ?? '');
  const inFront = useInFront();
  const {access} = useCameraAccess('back');
  const [isChecking, setIsChecking] = useState(false);
  const [sawOther, setSawOther] = useState(false);
  const isTaken = useRef(false);

  const handleCodes = async (texts: string[]) => {
    if (isTaken.current || !texts.length) return;
    const token = texts.map(passFromScan).find(found => found !== null);
    if (!token) return setSawOther(true);
    isTaken.current = true;
    setIsChecking(true);
    await judge({orgId, ...params}, {token});
    // An officer who has gone elsewhere meanwhile stays there.
    if (inFront()) navigation.goBack();
  };

  const line = isChecking
    ? 'Checking…'
    : sawOther
      ? 'That is not a delegate pass.'
      : 'Point at the QR code on the pass.';
  return (
    <CameraChrome
      title="Scan the pass"
      left="back"
      onLeft={navigation.goBack}
      flashOff
      bottom={
        <View style={styles.panel}>
          <Txt accessibilityLiveRegion="polite" variant="strongS" align="center" color={color.white}>
            {line}
          </Txt>
          <AutoRing progress={0} caption="It reads by itself" />
        </View>
      }
    >
      {access === 'allowed' || access === 'checking' ? (
        <>
          {access === 'allowed' && <Camera side="back" active={!isChecking} onCodes={handleCodes} />}
          <View pointerEvents="none" style={styles.chip}>
            <LiveChip label="Delegate pass" style={{alignSelf: 'center'}} />
          </View>
        </>
      ) : (
        <View style={styles.panel}>
          <Txt align="center" color={color.white}>
            Quillmere needs the camera to read the pass.
          </Txt>
          <Button onInk title="Type the code instead" onPress={navigation.goBack} />
        </View>
      )}
    </CameraChrome>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.m, padding: space.gutter},
  chip: {position: 'absolute', top: space.m, left: space.m, right: space.m},
});
