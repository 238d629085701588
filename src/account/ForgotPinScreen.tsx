import {useNavigation, usePreventRemove} from '@react-navigation/native';
import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {ApiError, isUnanswered, messageOf, refusesPart} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useParams} from '../core/navigation/useParams';
import {toE164} from '../core/phoneNumber';
import {asRecord, asText} from '../core/readers';
import {useIdempotencyKey} from '../core/requests/useIdempotencyKey';
import {useRequest} from '../core/requests/useRequest';
import {type TextKey, useT} from '../i18n';
import {
  ActionButton,
  CodeInput,
  color,
  font,
  Icon,
  IconBadge,
  isCodeComplete,
  space,
  TextField,
  Txt,
  type,
  useAnnounced,
} from '../ui';
import {AuthPage, AuthSheet, SHEET_TITLE} from './kit/AuthPage';
import {PHONE_INPUT} from './kit/inputs';
import {PinPad} from './kit/PinPad';
import {RecoveryHero} from './kit/RecoveryHero';
import {useNewPin} from './kit/useNewPin';
import {openSignIn} from './signIn/openSignIn';
import './texts/newPin';
import './texts/recovery';
import './texts/signIn';

const STEPS = {
  phone: {title: 'pin.forgotPage.title', subtitle: 'pin.forgotPage.body'},
  code: {title: 'pin.forgotPage.codeTitle', subtitle: 'pin.forgotPage.codeBody'},
  pin: {title: 'pin.chooseNew', subtitle: 'pin.hintSecret'},
  again: {title: 'pin.typeAgain', subtitle: 'pin.forgotPage.againBody'},
  done: {title: 'pin.changed', subtitle: 'pin.forgotPage.doneBody'},
} as const satisfies Record<string, {title: TextKey; subtitle: TextKey}>;

/** True if the server refuses only this PIN, so that the reset can go on with another one. */
export const refusesThePin = (failure: unknown) =>
  refusesPart(failure, 'PIN') && !/expired|start again/i.test(messageOf(failure, ''));

/** Asks for a code from an SMS and twice for the new PIN. Then the member signs in with it. */
export function ForgotPinScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const params = useParams('ForgotPin');
  const [step, setStep] = useState<keyof typeof STEPS>('phone');
  const [phone, setPhone] = useState(params.phone ?? '');
  const [code, setCode] = useState('');
  const [resetToken, setResetToken] = useState('');
  const {busy, failure, clearFailure, send, cancel} = useRequest();
  const idempotencyKey = useIdempotencyKey();

  const number = toE164(phone);
  const error = failure == null ? null : messageOf(failure, t('pin.notReached'));
  const newPin = useNewPin({phone: number});
  // Some screen readers don't read what gets the focus while the pressed button disappears, so the title is also
  // announced.
  useAnnounced(step === 'phone' || step === 'done' ? null : t(STEPS[step].title));
  const clearingFailure = (set: (text: string) => void) => (text: string) => {
    set(text);
    clearFailure();
  };

  // Runs whenever the member goes back, also with the phone's back button. While the new PIN is being saved, she must
  // stay: otherwise, she wouldn't know which PIN is valid.
  usePreventRemove(step === 'code' || step === 'again', () => {
    if (step === 'again' && busy) return;
    cancel();
    newPin.setPinAgain('');
    setStep(step === 'code' ? 'phone' : 'pin');
  });

  const sendCode = () =>
    send(
      async () => {
        if (!number) throw new Error(t('pin.phoneInvalid'));
        // The SMS may come before the response, or without one.
        setCode('');
        await apiClient.forgotPin(number).catch(error => {
          throw isUnanswered(error) ? new ApiError(t('pin.codeMayCome'), 0, error.code) : error;
        });
      },
      () => setStep('code'),
      failure => {
        // Only the response was lost: the SMS may still arrive.
        if (isUnanswered(failure)) setStep('code');
        // No other code comes, so the typed one may still be right.
        else setCode(typed => typed || code);
      },
    );
  const checkCode = () =>
    isCodeComplete(code) &&
    send(
      () => apiClient.verifyPinResetCode(number!, code, idempotencyKey),
      answer => {
        setResetToken(asText(asRecord(answer).resetToken));
        newPin.clear();
        setStep('pin');
      },
    );
  const confirmNewPin = () => {
    if (!newPin.isGood) return;
    newPin.setPinAgain('');
    setStep('again');
  };
  const savePin = () => {
    if (!newPin.isTypedTwice) return;
    void send(
      async () => {
        if (!newPin.isSame) throw new Error(t('pin.notSameRetry'));
        await apiClient.resetPin(resetToken, newPin.pin, idempotencyKey);
      },
      () => setStep('done'),
      failure => {
        if (!newPin.isSame) newPin.setPinAgain('');
        if (!refusesThePin(failure)) return;
        newPin.clear();
        setStep('pin');
      },
    );
  };

  return (
    <AuthPage page={step}>
      <RecoveryHero
        title={t(STEPS[step].title)}
        subtitle={t(STEPS[step].subtitle)}
        backLabel={t('common.back')}
        onBack={step === 'done' ? undefined : navigation.goBack}
      />
      <AuthSheet>
        {step === 'phone' && (
          <>
            <TextField
              {...PHONE_INPUT}
              label={t('pin.phoneLabel')}
              value={phone}
              onChangeText={text => {
                setPhone(text);
                cancel();
              }}
              error={error}
              onSubmitEditing={sendCode}
            />
            <ActionButton
              title={t('pin.forgotPage.send')}
              variant="green"
              icon="forward"
              disabled={!phone.trim()}
              loading={busy}
              onPress={sendCode}
            />
            <Txt variant="small" color={color.slate}>
              {t('pin.forgotPage.privacy')}
            </Txt>
          </>
        )}
        {step === 'code' && (
          <>
            <View style={styles.phone}>
              <Icon name="message" size={20} color={color.slate} />
              <Text style={[type.code, {color: color.ink}]}>{number}</Text>
            </View>
            <CodeInput
              value={code}
              onChange={clearingFailure(setCode)}
              isWrong={failure != null && !isUnanswered(failure)}
              onSubmit={checkCode}
            />
            <View accessibilityLiveRegion="polite">{error && <Text style={styles.error}>{error}</Text>}</View>
            <ActionButton
              title={t('common.continue')}
              variant="green"
              icon="forward"
              disabled={!isCodeComplete(code)}
              loading={busy}
              onPress={checkCode}
            />
            <ActionButton
              title={t('pin.forgotPage.newCode')}
              variant="line"
              disabled={busy}
              onPress={sendCode}
            />
          </>
        )}
        {step === 'pin' && (
          <>
            <PinPad
              value={newPin.pin}
              onChange={clearingFailure(newPin.setPin)}
              error={newPin.problem ?? error}
              accessibilityLabel={t('pin.chooseNew')}
              onSubmit={confirmNewPin}
            />
            <ActionButton
              title={t('common.continue')}
              variant="green"
              icon="forward"
              disabled={!newPin.isGood}
              onPress={confirmNewPin}
            />
          </>
        )}
        {step === 'again' && (
          <>
            <PinPad
              value={newPin.pinAgain}
              onChange={clearingFailure(newPin.setPinAgain)}
              error={error}
              disabled={busy}
              accessibilityLabel={t('pin.typeAgain')}
              onSubmit={savePin}
            />
            <ActionButton
              title={t('pin.forgotPage.save')}
              variant="green"
              icon="forward"
              disabled={!newPin.isTypedTwice}
              loading={busy}
              onPress={savePin}
            />
          </>
        )}
        {step === 'done' && (
          <View accessibilityRole="alert" accessibilityLiveRegion="polite" style={styles.done}>
            <IconBadge icon="check" tone="green" size={72} radius={36} />
            <Text style={[SHEET_TITLE, styles.centred]}>{t('pin.changed')}</Text>
            <Txt variant="bodyL" align="center">
              {t('pin.othersSignedOut')}
            </Txt>
            <ActionButton
              title={t('auth.signIn')}
              variant="green"
              onPress={() => openSignIn(navigation, {method: 'pin', phone})}
              style={styles.wide}
            />
          </View>
        )}
      </AuthSheet>
    </AuthPage>
  );
}

const styles = StyleSheet.create({
  phone: {flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: space.s},
  error: {fontFamily: font.bold, fontSize: 15, lineHeight: 20, textAlign: 'center', color: color.signalDeep},
  done: {alignItems: 'center', gap: 14, paddingTop: space.xl},
  centred: {textAlign: 'center'},
  wide: {alignSelf: 'stretch'},
});
