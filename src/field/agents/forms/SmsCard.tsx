import {Alert, Linking} from 'react-native';
import {useT} from '../../../i18n';
import {ActionButton, Card, color, Txt} from '../../../ui';
import '../texts/forms';
import {smsUrl} from './formRules';

interface Sms {
  shortCode: string;
  /** Null until every number is typed. */
  text: string | null;
}

/** Shows the figures as an SMS, for a station without mobile data. */
export function SmsCard({shortCode, text, onBack}: Sms & {onBack: () => void}) {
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

/** Opens the phone's own SMS app with the text. */
export function OpenSms({shortCode, text}: Sms) {
  const {t} = useT();
  const open = async () => {
    try {
      if (text) await Linking.openURL(smsUrl(shortCode, text));
    } catch {
      Alert.alert(t('agent.form.noSmsApp'), t('agent.form.noSmsAppBody'));
    }
  };
  return (
    <ActionButton
      variant="green"
      leadingIcon="message"
      title={t('agent.form.openSms')}
      disabled={!text}
      onPress={() => void open()}
    />
  );
}
