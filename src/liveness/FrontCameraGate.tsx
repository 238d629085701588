import {useNavigation} from '@react-navigation/native';
import type {ReactNode} from 'react';
import {CameraGate} from '../core/camera/CameraGate';
import {useT} from '../i18n';
import {stepCounter} from '../identity';
import '../identity/texts/selfie';
import {useCameraAccess} from '../platform/camera';
import './texts/check';

/** Shows its children once the front camera may be used. */
export function FrontCameraGate({children}: {children: ReactNode}) {
  const {t} = useT();
  const navigation = useNavigation();
  return (
    <CameraGate
      camera={useCameraAccess('front')}
      screenTitle={t('liveness.screenTitle')}
      step={stepCounter(4)}
      onBack={() => navigation.goBack()}
      missing={{title: t('liveness.noCam.title'), body: t('liveness.noCam.body')}}
      refused={{
        title: t('liveness.perm.title'),
        body: t('liveness.perm.body'),
        actionLabel: t('liveness.perm.action'),
      }}
    >
      {children}
    </CameraGate>
  );
}
