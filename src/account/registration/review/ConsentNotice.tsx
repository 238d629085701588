import {useT} from '../../../i18n';
import {Callout, font, space, Txt} from '../../../ui';
import '../../texts/registration';

export function ConsentNotice() {
  const {t} = useT();
  return (
    <Callout style={{gap: space.s}}>
      <Txt variant="bodyS" style={{fontFamily: font.semibold}}>
        {t('auth.notice.terms')}
      </Txt>
      <Txt variant="bodyS">{t('auth.notice.phoneId')}</Txt>
    </Callout>
  );
}
