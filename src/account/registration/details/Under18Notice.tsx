import {useT} from '../../../i18n';
import {Callout, Txt, useAnnounced} from '../../../ui';
import '../../texts/registration';

export function Under18Notice() {
  const {t} = useT();
  useAnnounced(t('auth.under18'));
  return (
    <Callout tone="signal">
      <Txt variant="strongS">{t('auth.under18')}</Txt>
    </Callout>
  );
}
