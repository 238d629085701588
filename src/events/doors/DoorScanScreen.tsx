import {useNavigation} from '@react-navigation/native';
import {CodeScanner} from '../../core/camera/CodeScanner';
import {useParams} from '../../core/navigation/useParams';
import {useWhenFocused} from '../../core/navigation/useWhenFocused';
import {useAuthStore} from '../../core/session/session';
import {tokenFromScan} from '../passCodes';
import {submitScan} from './submitScan';

/** Scans one pass. The door's page shows the answer. */
export function DoorScanScreen() {
  const navigation = useNavigation();
  const params = useParams('DoorScan');
  const orgId = useAuthStore(session => session.user?.organizationId ?? '');
  const goBack = useWhenFocused(navigation.goBack);
  const check = async (token: string) => {
    await submitScan({orgId, ...params}, {token});
    goBack();
  };
  return (
    <CodeScanner
      title="Scan the pass"
      flashOff
      label="Delegate pass"
      read={tokenFromScan}
      onRead={check}
      lines={{
        point: 'Point at the QR code on the pass.',
        sawOther: 'That is not a delegate pass.',
        checking: 'Checking…',
        readsByItself: 'It reads by itself',
        cameraNeeded: 'Quillmere needs the camera to read the pass.',
        typeInstead: 'Type the code instead',
      }}
    />
  );
}
