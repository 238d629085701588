import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {CameraGate} from '../../core/camera/CameraGate';
import {type HelpTexts, InfoSheet} from '../../core/camera/InfoSheet';
import {useT} from '../../i18n';
import {CameraLayout} from '../../ui';
import {stepCounter} from '../kit/stepLabels';
import '../texts/selfie';
import {SelfieCamera, SelfieCameraPanel} from './SelfieCamera';
import {SelfiePhoto, SelfiePhotoPanel} from './SelfiePhoto';
import {useSelfieStep} from './useSelfieStep';

const HELP: HelpTexts = {
  title: 'liveness.selfie.title',
  rows: [
    {icon: 'face-scan', strong: 'liveness.selfie.help.oval.strong', text: 'liveness.selfie.help.oval.text'},
    {icon: 'camera', strong: 'liveness.selfie.help.auto.strong', text: 'liveness.selfie.help.auto.text'},
    {
      icon: 'shield-check',
      strong: 'liveness.selfie.help.looks.strong',
      text: 'liveness.selfie.help.looks.text',
    },
  ],
};

/** The third step of the identity check: the member's face with her card beside it. */
export function SelfieCaptureScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const [isHelpOpen, setIsHelpOpen] = useState(false);
  const step = useSelfieStep(isHelpOpen);
  const title = t('liveness.selfie.title');
  const counter = stepCounter(3);
  const goBack = () => navigation.goBack();
  return (
    <CameraGate
      camera={step}
      screenTitle={title}
      step={counter}
      onBack={goBack}
      missing={{title: t('liveness.selfie.noCam.title'), body: t('liveness.selfie.noCam.body')}}
      refused={{
        title: t('liveness.perm.title'),
        body: t('liveness.selfie.perm.body'),
        actionLabel: t('liveness.perm.action'),
      }}
    >
      <CameraLayout
        title={title}
        page={step.selfie ? 'taken' : 'looking'}
        step={counter}
        onLeft={goBack}
        flashOff
        onHelp={() => setIsHelpOpen(true)}
        bottom={step.selfie ? <SelfiePhotoPanel step={step} /> : <SelfieCameraPanel step={step} />}
      >
        {step.selfie ? <SelfiePhoto step={step} /> : <SelfieCamera step={step} />}
      </CameraLayout>
      <InfoSheet {...HELP} visible={isHelpOpen} onClose={() => setIsHelpOpen(false)} />
    </CameraGate>
  );
}
