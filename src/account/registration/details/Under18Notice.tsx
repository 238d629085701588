import {View} from 'react-native';
import {useT} from '../../../i18n';
import {Callout, Txt} from '../../../ui';
import '../../texts/registration';

export function Under18Notice() {
  const {t} = useT();
  return (
    <View accessibilityLiveRegion="polite">
      <Callout tone="signal">
        <Txt variant="strongS">{t('auth.under18')}</Txt>
      </Callout>
    </View>
  );
}
