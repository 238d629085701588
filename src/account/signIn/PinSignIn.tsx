import {useState} from 'react';
import {Alert, Pressable, StyleSheet, Text} from 'react-native';
import {ApiError, messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useInFront} from '../../core/navigation/useInFront';
import {useStepBack} from '../../core/navigation/useStepBack';
import {toE164} from '../../core/phoneNumber';
import {useRequest} from '../../core/requests/useRequest';
import {type Translate, useT} from '../../i18n';
import {ActionButton, color, font, Icon, space, TextField, type} from '../../ui';
import {AuthLink} from '../kit/AuthLink';
import {PHONE_INPUT} from '../kit/inputs';
import {PinPad} from '../kit/PinPad';
import {pinComplete} from '../rules/pinRules';
import {type LeaveSignIn, signInWith} from './signInWith';
import '../texts/signIn';

interface PinSignInProps {
  phone: string;
  onPhone: (phone: string) => void;
  isAtPin: boolean;
  onAtPin: (isAtPin: boolean) => void;
  /** True if the member has just switched to this form. */
  autoFocus: boolean;
  onUseEmail: () => void;
  leaveFor: LeaveSignIn;
}

/** Asks for the phone number first, then for the PIN. */
export function PinSignIn({
  phone,
  onPhone,
  isAtPin,
  onAtPin,
  autoFocus,
  onUseEmail,
  leaveFor,
}: PinSignInProps) {
  // A member who comes back to this page, such as from "Forgot PIN?", may have no PIN, so e-mail is offered at once.
  const [mayHaveNoPin, setMayHaveNoPin] = useState(isAtPin);
  useStepBack(isAtPin, () => onAtPin(false));
  return isAtPin ? (
    <PinPage
      phone={phone}
      onChangePhone={() => onAtPin(false)}
      mayHaveNoPin={mayHaveNoPin}
      onRefused={() => setMayHaveNoPin(true)}
      onUseEmail={onUseEmail}
      onForgot={() => leaveFor('ForgotPin', {phone: toE164(phone) ?? undefined})}
    />
  ) : (
    <PhonePage
      phone={phone}
      onPhone={onPhone}
      autoFocus={autoFocus}
      onContinue={() => onAtPin(true)}
      onUseEmail={onUseEmail}
    />
  );
}

function PhonePage({
  phone,
  onPhone,
  autoFocus,
  onContinue,
  onUseEmail,
}: Omit<PinSignInProps, 'isAtPin' | 'onAtPin' | 'leaveFor'> & {onContinue: () => void}) {
  const {t} = useT();
  const [isWrong, setIsWrong] = useState(false);
  const handleContinue = () => (toE164(phone) ? onContinue() : setIsWrong(true));
  return (
    <>
      <TextField
        {...PHONE_INPUT}
        label={t('pin.phoneLabel')}
        value={phone}
        onChangeText={text => {
          onPhone(text);
          setIsWrong(false);
        }}
        error={isWrong ? t('pin.phoneInvalid') : null}
        autoFocus={autoFocus}
        onSubmitEditing={handleContinue}
      />
      <ActionButton
        title={t('common.continue')}
        variant="green"
        icon="forward"
        disabled={!phone.trim()}
        onPress={handleContinue}
      />
      <AuthLink label={t('pin.login.useEmail')} icon="message" onPress={onUseEmail} />
    </>
  );
}

const statusOf = (failure: unknown) => (failure instanceof ApiError ? failure.status : 0);

/** Returns the error for the PIN pad. An account that may not sign in (403) gets an alert instead. */
function problemText(t: Translate, failure: unknown) {
  if (statusOf(failure) === 403) return null;
  return statusOf(failure) === 401 ? t('pin.login.wrong') : messageOf(failure, t('pin.notReached'));
}

interface PinPageProps {
  phone: string;
  onChangePhone: () => void;
  mayHaveNoPin: boolean;
  onRefused: () => void;
  onUseEmail: () => void;
  onForgot: () => void;
}

function PinPage({phone, onChangePhone, mayHaveNoPin, onRefused, onUseEmail, onForgot}: PinPageProps) {
  const {t} = useT();
  const inFront = useInFront();
  const [pin, setPin] = useState('');
  const {busy, failure, clearFailure, send} = useRequest();
  const number = toE164(phone);

  const handlePinLogin = () => {
    if (!number || !pinComplete(pin)) return;
    void send(
      () => apiClient.loginWithPin(number, pin),
      answer => inFront() && signInWith(answer, 'pin'),
      failure => {
        setPin('');
        if (statusOf(failure) === 401) onRefused();
        if (statusOf(failure) === 403 && inFront()) {
          Alert.alert(t('pin.login.blockedTitle'), messageOf(failure, t('pin.login.blocked')));
        }
      },
    );
  };

  return (
    <>
      <Pressable
        accessibilityRole="button"
        accessibilityLabel={t('pin.login.phoneA11y', {phone: number})}
        onPress={onChangePhone}
        style={styles.phone}
      >
        <Icon name="phone" size={20} color={color.slate} />
        <Text style={[type.code, styles.number]}>{`${number} `}</Text>
        <Text style={styles.change}>{t('pin.login.changePhone')}</Text>
      </Pressable>
      <Text accessibilityRole="header" style={styles.enter}>
        {t('pin.login.enter')}
      </Text>
      <PinPad
        value={pin}
        onChange={typed => {
          setPin(typed);
          clearFailure();
        }}
        error={failure == null ? null : problemText(t, failure)}
        disabled={busy}
        accessibilityLabel={t('pin.login.enter')}
        onSubmit={handlePinLogin}
      />
      <ActionButton
        title={t('auth.signIn')}
        variant="green"
        icon="forward"
        disabled={!pinComplete(pin)}
        loading={busy}
        onPress={handlePinLogin}
      />
      <AuthLink label={t('pin.forgot')} icon="lock" onPress={onForgot} />
      {mayHaveNoPin && (
        <>
          <Text style={[type.bodyS, {color: color.ink2}]}>{t('pin.login.noPinNote')}</Text>
          <AuthLink label={t('pin.login.useEmail')} icon="message" onPress={onUseEmail} />
        </>
      )}
    </>
  );
}

const styles = StyleSheet.create({
  phone: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: space.m,
    minHeight: 52,
    paddingHorizontal: space.l,
    borderRadius: 18,
    backgroundColor: color.fog,
  },
  number: {flex: 1, color: color.ink},
  change: {fontFamily: font.bold, fontSize: 15, lineHeight: 20, color: color.brandDeep},
  enter: {fontFamily: font.extrabold, fontSize: 20, lineHeight: 26, textAlign: 'center', color: color.ink},
});
