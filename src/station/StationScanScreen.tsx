import {useNavigation} from '@react-navigation/native';
import {CodeScanner} from '../core/camera/CodeScanner';
import {useT} from '../i18n';
import {codeFromScan} from './enrolmentCode';
import {useStationStore} from './stationStore';
import './texts';

/** Scans the code with which the organisation approves this tablet. The page before this one then sends the code. */
export function StationScanScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  return (
    <CodeScanner
      title={t('station.scan')}
      label={t('station.qr')}
      read={codeFromScan}
      onRead={code => {
        useStationStore.getState().setScannedCode(code);
        navigation.goBack();
      }}
      lines={{
        point: t('station.scanPoint'),
        sawOther: t('station.scanOther'),
        readsByItself: t('station.scanAuto'),
        cameraNeeded: t('station.scanCamera'),
        typeInstead: t('station.scanType'),
      }}
    />
  );
}
