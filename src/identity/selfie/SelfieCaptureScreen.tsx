import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {CameraNotice} from '../../core/camera/CameraNotice';
import {allowCamera} from '../../core/camera/cameraPermission';
import {type TextKey, useT} from '../../i18n';
import {CameraChrome, color, type IconName} from '../../ui';
import {InfoSheet} from '../capture/InfoSheet';
import {identityStep} from '../capture/identityStep';
import '../texts/selfie';
import {Looking, LookingPanel} from './Looking';
import {Taken, TakenPanel} from './Taken';
import {useSelfieStep} from './useSelfieStep';

const HELP = [
  ['face-scan', 'liveness.selfie.help.oval.strong', 'liveness.selfie.help.oval.text'],
  ['camera', 'liveness.selfie.help.auto.strong', 'liveness.selfie.help.auto.text'],
  ['shield-check', 'liveness.selfie.help.looks.strong', 'liveness.selfie.help.looks.text'],
] as const satisfies [IconName, TextKey, TextKey][];

/** The third step of the identity check: the member's face with her card beside it. */
export function SelfieCaptureScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const step = useSelfieStep();
  const [isHelpOpen, setIsHelpOpen] = useState(false);
  const title = t('liveness.selfie.title');
  const notice = {screenTitle: title, step: identityStep(3), onBack: () => navigation.goBack()};

  if (step.access === 'checking') return <View style={styles.dark} />;
  if (step.access === 'missing') {
    return (
      <CameraNotice
        {...notice}
        icon="alert"
        title={t('liveness.selfie.noCam.title')}
        body={t('liveness.selfie.noCam.body')}
      />
    );
  }
  if (step.access !== 'allowed') {
    return (
      <CameraNotice
        {...notice}
        title={t('liveness.perm.title')}
        body={t('liveness.selfie.perm.body')}
        actionLabel={t('liveness.perm.action')}
        onAction={() => void allowCamera(step.ask)}
      />
    );
  }
  return (
    <>
      <CameraChrome
        title={title}
        page={step.selfie ? 'taken' : 'looking'}
        step={notice.step}
        onLeft={notice.onBack}
        flashOff
        onHelp={() => setIsHelpOpen(true)}
        bottom={step.selfie ? <TakenPanel step={step} /> : <LookingPanel step={step} />}
      >
        {step.selfie ? <Taken step={step} /> : <Looking step={step} />}
      </CameraChrome>
      <InfoSheet
        visible={isHelpOpen}
        title={title}
        rows={HELP.map(([icon, strong, text]) => ({icon, strong: t(strong), text: t(text)}))}
        onClose={() => setIsHelpOpen(false)}
      />
    </>
  );
}

const styles = StyleSheet.create({dark: {flex: 1, backgroundColor: color.camera}});
