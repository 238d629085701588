import {useNavigation} from '@react-navigation/native';
import type {ReactNode} from 'react';
import {View} from 'react-native';
import {CameraNotice} from '../core/camera/CameraNotice';
import {allowCamera} from '../core/camera/cameraPermission';
import {useT} from '../i18n';
import {identityStep} from '../identity';
import '../identity/texts/selfie';
import {useCameraAccess} from '../platform/camera';
import {color} from '../ui';
import './texts/check';

/** Shows the check once the front camera is there and allowed; until then it says what is missing. */
export function CameraGate({children}: {children: ReactNode}) {
  const {t} = useT();
  const navigation = useNavigation();
  const {access, ask} = useCameraAccess('front');
  if (access === 'allowed') return children;
  if (access === 'checking') return <View style={{flex: 1, backgroundColor: color.camera}} />;
  const notice = {
    screenTitle: t('liveness.screenTitle'),
    step: identityStep(4),
    onBack: () => navigation.goBack(),
  };
  if (access === 'missing') {
    return (
      <CameraNotice
        {...notice}
        icon="alert"
        title={t('liveness.noCam.title')}
        body={t('liveness.noCam.body')}
      />
    );
  }
  return (
    <CameraNotice
      {...notice}
      title={t('liveness.perm.title')}
      body={t('liveness.perm.body')}
      actionLabel={t('liveness.perm.action')}
      onAction={() => void allowCamera(ask)}
    />
  );
}
