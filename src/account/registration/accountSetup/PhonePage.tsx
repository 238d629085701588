import {StyleSheet, Text, useWindowDimensions, View} from 'react-native';
import {toE164} from '../../../core/phoneNumber';
import {useT} from '../../../i18n';
import {
  Button,
  Callout,
  Card,
  Chip,
  CodeInput,
  color,
  font,
  Icon,
  isCodeComplete,
  space,
  TextField,
  Txt,
  useAnnounced,
} from '../../../ui';
import {AuthLink} from '../../kit/AuthLink';
import {PHONE_INPUT} from '../../kit/inputs';
import type {AccountSetup} from './useAccountSetup';
import type {PhoneCode} from './usePhoneCode';
import {useWasLeft} from './useWasLeft';
import '../../texts/accountSetup';
import '../../texts/newPin';

/** Asks for the member's phone number and, if it must be confirmed, for the code sent to it. */
export function PhonePage({account}: {account: AccountSetup}) {
  const {t} = useT();
  const {phoneCode, needsCode, signsInByEmail} = account;
  const {phone, codeSentTo, message} = phoneCode;
  const isConfirmed = needsCode && phoneCode.token !== '';
  const waitsForCode = needsCode && !isConfirmed && codeSentTo !== null;
  const canRequestCode = needsCode && !isConfirmed && codeSentTo === null;
  useAnnounced(isConfirmed ? t('auth.reg.phoneConfirmed') : null);
  const {wasLeft, onBlur} = useWasLeft(phone);
  // With an invalid number the buttons are disabled, so the field says why.
  const isInvalid = wasLeft && phone.trim() !== '' && !toE164(phone);
  return (
    <>
      <TextField
        {...PHONE_INPUT}
        label={t('auth.reg.phoneNumber')}
        value={phone}
        onChangeText={phoneCode.setPhone}
        editable={!phoneCode.isChecking}
        onBlur={onBlur}
        error={(canRequestCode && message) || (isInvalid ? t('auth.reg.phoneFormat') : null)}
        hint={canRequestCode ? t('pin.reg.phoneHint') : null}
        onSubmitEditing={() => needsCode && !isConfirmed && !codeSentTo && phoneCode.handleSendOtp()}
        right={isConfirmed ? <Confirmed /> : needsCode && <SendButton phoneCode={phoneCode} />}
      />
      {waitsForCode && <CodeBox phoneCode={phoneCode} sentTo={codeSentTo} />}
      {isConfirmed && <Callout>{t('auth.reg.phoneConfirmed')}</Callout>}
      <AuthLink
        label={t(signsInByEmail ? 'pin.reg.usePin' : 'pin.reg.useEmailPassword')}
        icon={signsInByEmail ? 'lock' : 'message'}
        onPress={account.switchMethod}
      />
    </>
  );
}

/** On the narrowest phones the word "Confirmed" would cover the number, so only a tick is shown. */
function Confirmed() {
  const {t} = useT();
  const isNarrow = useWindowDimensions().width < 360;
  const label = t('auth.reg.confirmed');
  return isNarrow ? (
    <View style={styles.insideField}>
      <Icon name="check" strokeWidth={3} color={color.brandDeep} accessibilityLabel={label} />
    </View>
  ) : (
    <Chip tone="ok" icon="check" label={label} style={styles.insideField} />
  );
}

function SendButton({phoneCode}: {phoneCode: PhoneCode}) {
  const {t} = useT();
  const {phone, codeSentTo, secondsToResend: n, isSending, isChecking} = phoneCode;
  const [title, spoken] = n
    ? [t('auth.reg.seconds', {n}), t('auth.reg.resendIn', {n})]
    : codeSentTo
      ? [t('auth.reg.resend'), t('auth.reg.resendCode')]
      : [t('auth.reg.sendCode'), t('auth.reg.sendCode')];
  return (
    <Button
      size="s"
      variant="ink"
      full={false}
      title={title}
      accessibilityLabel={spoken}
      loading={isSending}
      disabled={isChecking || n > 0 || !toE164(phone)}
      onPress={phoneCode.handleSendOtp}
      style={styles.insideField}
    />
  );
}

function CodeBox({phoneCode, sentTo}: {phoneCode: PhoneCode; sentTo: string}) {
  const {t} = useT();
  const {code, message, isRefused, isSending, isChecking, isSendConfirmed} = phoneCode;
  useAnnounced(isSendConfirmed ? null : t('pin.codeMayCome'));
  return (
    <Card style={styles.codeBox}>
      <Txt variant="strong">{t('auth.reg.enterCode')}</Txt>
      <Txt variant="bodyS" color={color.ink2}>
        {isSendConfirmed ? t('auth.reg.codeSentTo', {phone: sentTo}) : t('pin.codeMayCome')}
      </Txt>
      <View style={styles.codeRow}>
        <View style={styles.code}>
          <CodeInput
            value={code}
            onChange={phoneCode.setCode}
            isWrong={isRefused}
            onSubmit={phoneCode.handleVerifyOtp}
          />
        </View>
        <Button
          full={false}
          title={t('auth.reg.confirm')}
          disabled={isSending || !isCodeComplete(code)}
          loading={isChecking}
          onPress={phoneCode.handleVerifyOtp}
          style={styles.confirm}
        />
      </View>
      <View accessibilityLiveRegion="polite">
        {message !== '' && <Text style={styles.problem}>{message}</Text>}
      </View>
    </Card>
  );
}

const styles = StyleSheet.create({
  insideField: {alignSelf: 'center', marginRight: space.s},
  codeBox: {gap: space.m},
  // If the six digits and the button don't fit side by side, the button wraps below.
  codeRow: {flexDirection: 'row', flexWrap: 'wrap', gap: space.s},
  code: {flexGrow: 100, flexShrink: 1, flexBasis: 172},
  confirm: {alignSelf: 'center', flexGrow: 1},
  problem: {fontFamily: font.semibold, fontSize: 14.5, lineHeight: 19, color: color.signalDeep},
});
