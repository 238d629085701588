import {useNavigation} from '@react-navigation/native';
import {CodeScanner} from '../../core/camera/CodeScanner';
import {useAuthStore} from '../../core/session/session';
import {useLeadOn} from '../../core/ways/useLeadOn';
import {useParams} from '../../core/ways/useParams';
import {passFromScan} from '../passCodes';
import {judge} from './handBack';

/** Scans one pass. The door's page shows the answer. */
export function DoorScanScreen() {
  const navigation = useNavigation();
  const params = useParams('DoorScan');
  const orgId = useAuthStore(session => session.user?.organizationId ?? '');
  const end = useLeadOn(navigation.goBack);
  const check = async (token: string) => {
    await judge({orgId, ...params}, {token});
    end();
  };
  return (
    <CodeScanner
      title="Scan the pass"
      flashOff
      label="Delegate pass"
      read={passFromScan}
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
