import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {StyleSheet, View} from 'react-native';
import {CameraGate} from '../../core/camera/CameraGate';
import {type HelpTexts, InfoSheet} from '../../core/camera/InfoSheet';
import {useParams} from '../../core/navigation/useParams';
import {useT} from '../../i18n';
import {CameraLayout, color} from '../../ui';
import {TurnCardOverlay} from '../capture/TurnCardOverlay';
import {stepCounter} from '../kit/stepLabels';
import '../texts/document';
import '../texts/steps';
import {CardPhotos, PHOTOS_PANEL_HEIGHT, PhotosPanel} from './CardPhotos';
import {Framing, FramingPanel} from './Framing';
import {useDocumentStep} from './useDocumentStep';

const HELP: HelpTexts = {
  title: 'kyc.doc.help.title',
  rows: [
    {icon: 'id-card', strong: 'kyc.doc.help.1s', text: 'kyc.doc.help.1t'},
    {icon: 'flash-off', strong: 'kyc.doc.help.2s', text: 'kyc.doc.help.2t'},
    {icon: 'camera', strong: 'kyc.doc.help.3s', text: 'kyc.doc.help.3t'},
    {icon: 'officer', strong: 'kyc.doc.help.4s', text: 'kyc.doc.help.4t'},
  ],
};

/** The second step of the identity check: the ID card, front and back. */
export function DocumentCaptureScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const {rescan = false} = useParams('DocumentCapture');
  const [isHelpOpen, setIsHelpOpen] = useState(false);
  const step = useDocumentStep(rescan, isHelpOpen);
  const {card} = step;
  const title = t('kyc.step.document_capture.title');
  const counter = stepCounter(2);
  const goBack = () => navigation.goBack();
  const hasPhoto = card.photos[card.side] !== null;
  return (
    <CameraGate
      camera={card}
      screenTitle={title}
      step={counter}
      onBack={goBack}
      missing={{title: t('kyc.doc.noCameraTitle'), body: t('kyc.doc.noCameraBody')}}
      refused={{
        title: t('kyc.doc.allowTitle'),
        body: t('kyc.doc.allowBody'),
        actionLabel: t('kyc.doc.allowAction'),
      }}
    >
      <View style={styles.dark}>
        <CameraLayout
          page={hasPhoto && card.secondsToTurn === 0 ? 'photos' : card.side}
          title={title}
          step={counter}
          left="back"
          onLeft={goBack}
          flashOff
          onHelp={() => setIsHelpOpen(true)}
          bottomHeight={hasPhoto ? PHOTOS_PANEL_HEIGHT : undefined}
          bottom={hasPhoto ? <PhotosPanel step={step} /> : <FramingPanel step={step} />}
        >
          {hasPhoto ? <CardPhotos step={step} /> : <Framing step={step} />}
        </CameraLayout>
        <TurnCardOverlay
          card={card}
          title={t('kyc.doc.turnOver')}
          countdown={t('kyc.doc.scanningIn', {s: card.secondsToTurn})}
          buttonTitle={t('kyc.doc.scanNow')}
        />
        <InfoSheet {...HELP} visible={isHelpOpen} onClose={() => setIsHelpOpen(false)} />
      </View>
    </CameraGate>
  );
}

const styles = StyleSheet.create({dark: {flex: 1, backgroundColor: color.camera}});
