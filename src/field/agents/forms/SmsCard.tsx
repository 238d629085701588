import {useT} from '../../../i18n';
import {ActionButton, Card, color, Txt} from '../../../ui';
import '../texts/forms';

interface SmsCardProps {
  shortCode: string;
  /** Null until every number is there. */
  text: string | null;
  onBack: () => void;
}

/** The figures as an SMS, for a station without data signal. */
export function SmsCard({shortCode, text, onBack}: SmsCardProps) {
  const {t} = useT();
  return (
    <>
      {text ? (
        <Card>
          <Txt color={color.slate}>{t('agent.form.smsTo', {code: shortCode})}</Txt>
          <Txt variant="code" selectable style={{fontSize: 18, lineHeight: 26}}>
            {text}
          </Txt>
        </Card>
      ) : (
        <Txt>{t('agent.form.fillEvery')}</Txt>
      )}
      <Txt>{t('agent.form.smsOpens')}</Txt>
      <ActionButton variant="line" title={t('agent.form.backToPhoto')} onPress={onBack} />
    </>
  );
}
