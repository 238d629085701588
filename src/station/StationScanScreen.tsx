import {useNavigation} from '@react-navigation/native';
import {useRef, useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {useT} from '../i18n';
import {Camera, useCameraAccess} from '../platform/camera';
import {AutoRing, Button, CameraChrome, color, LiveChip, space, Txt} from '../ui';
import {codeFromScan} from './enrolmentCode';
import {useStationStore} from './stationStore';
import './texts';

/** Reads the code by which the organisation approves this tablet; the page before sends it. */
export function StationScanScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {access} = useCameraAccess('back');
  const [sawOther, setSawOther] = useState(false);
  const isRead = useRef(false);

  const handleCodes = (texts: string[]) => {
    if (isRead.current || !texts.length) return;
    const code = texts.map(codeFromScan).find(found => found !== null);
    if (!code) return setSawOther(true);
    isRead.current = true;
    useStationStore.getState().setScannedCode(code);
    navigation.goBack();
  };

  return (
    <CameraChrome
      title={t('station.scan')}
      left="back"
      onLeft={navigation.goBack}
      bottom={
        <View style={styles.panel}>
          <Txt accessibilityLiveRegion="polite" variant="strongS" align="center" color={color.white}>
            {t(sawOther ? 'station.scanOther' : 'station.scanPoint')}
          </Txt>
          <AutoRing progress={0} caption={t('station.scanAuto')} />
        </View>
      }
    >
      {access === 'allowed' || access === 'checking' ? (
        <>
          {access === 'allowed' && <Camera side="back" onCodes={handleCodes} />}
          <View pointerEvents="none" style={styles.chip}>
            <LiveChip label={t('station.qr')} style={{alignSelf: 'center'}} />
          </View>
        </>
      ) : (
        <View style={styles.panel}>
          <Txt align="center" color={color.white}>
            {t('station.scanCamera')}
          </Txt>
          <Button onInk title={t('station.scanType')} onPress={navigation.goBack} />
        </View>
      )}
    </CameraChrome>
  );
}

const styles = StyleSheet.create({
  panel: {flex: 1, justifyContent: 'center', gap: space.m, padding: space.gutter},
  chip: {position: 'absolute', top: space.m, left: space.m, right: space.m},
});
