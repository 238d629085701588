import {View} from 'react-native';
import {useT} from '../i18n';
import {LiveChip} from '../ui';
import './texts/check';

/** Says that the camera and the microphone record. */
export function RecordingChip() {
  const {t} = useT();
  return (
    <View accessible accessibilityLabel={t('liveness.rec.a11y')}>
      <LiveChip tone="rec" label={t('liveness.rec')} />
    </View>
  );
}
