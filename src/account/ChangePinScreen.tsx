import {useFocusEffect, useNavigation, usePreventRemove} from '@react-navigation/native';
import {useCallback, useEffect, useState} from 'react';
import {Alert, StyleSheet, View} from 'react-native';
import {isUnanswered, messageOf} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useIdempotencyKey} from '../core/requests/useIdempotencyKey';
import {useRequest} from '../core/requests/useRequest';
import {useAuthStore} from '../core/session/session';
import {type TextKey, tr, useT} from '../i18n';
import {ActionButton, IconBadge, Screen, TextField, TopBar, Txt, useShortWindow} from '../ui';
import {PinPad} from './kit/PinPad';
import {useNewPin} from './kit/useNewPin';
import {pinComplete} from './rules/pinRules';
import {readPinStatus} from './rules/pinStatus';
import './texts/changePin';
import './texts/newPin';
import './texts/signIn';

/** Below this height the heading would push the keys out of view. */
const HEADING_FITS_FROM = 760;

type Step = 'loading' | 'current' | 'new' | 'again' | 'saved';

/** Returns the step at which the member can correct what was refused. Only the error message says what that is. */
export function stepAfterRefusal(message: string): Step {
  if (/current|password|wrong/i.test(message)) return 'current';
  return /pin/i.test(message) ? 'new' : 'again';
}

const readStatus = async () => readPinStatus(await apiClient.getPinStatus());

/** Asks for the current PIN or the password, then twice for the new PIN. */
export function ChangePinScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const user = useAuthStore(session => session.user);
  const [step, setStep] = useState<Step>('loading');
  // Nearly every member has a PIN, so the page assumes one until the server has answered.
  const [hasPin, setHasPin] = useState(true);
  const [current, setCurrent] = useState('');
  const isShort = useShortWindow(HEADING_FITS_FROM);
  const newPin = useNewPin({dateOfBirth: user?.dateOfBirth, phone: user?.phone});
  const {busy, failure, clearFailure, send} = useRequest();
  const idempotencyKey = useIdempotencyKey();

  /** True after a lost response: the new PIN may be saved already. */
  const [mayBeSaved, setMayBeSaved] = useState(false);
  const problem = failure == null ? null : messageOf(failure, t('pin.changePage.notSaved'));
  const error = problem && step === 'current' && mayBeSaved ? t('pin.changePage.mayBeNew') : problem;
  const clearingFailure = (set: (text: string) => void) => (text: string) => {
    set(text);
    clearFailure();
  };

  /** The message with which the page closes. A member on another tab reads it when she comes back. */
  const [closingMessage, setClosingMessage] = useState<[title: string, text: string] | null>(null);
  useFocusEffect(
    useCallback(() => {
      if (!closingMessage) return;
      Alert.alert(...closingMessage);
      navigation.goBack();
    }, [closingMessage, navigation]),
  );

  useEffect(() => {
    let isMounted = true;
    const closeWith = (message: string) => setClosingMessage([tr('pin.label'), message]);
    readStatus().then(
      status => {
        if (!isMounted) return;
        if (!status.allowed) return closeWith(tr('pin.changePage.staff'));
        setHasPin(status.hasPin);
        setStep('current');
      },
      failure => isMounted && closeWith(messageOf(failure, tr('pin.notReached'))),
    );
    return () => {
      isMounted = false;
    };
  }, []);

  // Runs whenever the member goes back, also with the phone's back button. While the new PIN is being saved, she must
  // stay: otherwise, she wouldn't know which PIN is valid.
  usePreventRemove(step === 'new' || step === 'again', ({data: {action}}) => {
    if (busy) return;
    // A tap on the Profile tab closes the whole page, not only this step.
    if (action.type === 'POP_TO_TOP') return navigation.dispatch(action);
    clearFailure();
    if (step === 'again') {
      newPin.setPinAgain('');
      setStep('new');
    } else {
      newPin.clear();
      setStep('current');
    }
  });

  const isCurrentTyped = hasPin ? pinComplete(current) : current !== '';
  const goToNew = () => {
    if (!isCurrentTyped) return;
    clearFailure();
    newPin.clear();
    setStep('new');
  };
  const goToAgain = () => {
    if (!newPin.isGood) return;
    clearFailure();
    newPin.setPinAgain('');
    setStep('again');
  };
  const save = () => {
    if (!newPin.isTypedTwice) return;
    void send(
      async () => {
        if (!newPin.isSame) throw new Error(t('pin.notSameRetry'));
        const proof = hasPin ? {currentPin: current} : {currentPassword: current};
        await apiClient.setPin({pin: newPin.pin, ...proof}, idempotencyKey);
      },
      () => {
        setStep('saved');
        setClosingMessage(
          hasPin
            ? [t('pin.changed'), t('pin.othersSignedOut')]
            : [t('pin.changePage.setTitle'), t('pin.changePage.setBody')],
        );
      },
      failure => {
        if (!newPin.isSame) return newPin.setPinAgain('');
        // A retry that was refused after a lost response counts as unanswered, too. Its message says what to correct, so
        // the member must still go to that step.
        if (isUnanswered(failure)) setMayBeSaved(true);
        const nextStep = stepAfterRefusal(messageOf(failure, t('pin.changePage.notSaved')));
        if (nextStep === 'again') return;
        if (nextStep === 'current') {
          setCurrent('');
          readStatus()
            .then(status => setHasPin(status.hasPin))
            .catch(() => {});
        }
        newPin.clear();
        setStep(nextStep);
      },
    );
  };

  const headings: Record<Step, TextKey> = {
    loading: 'pin.label',
    current: hasPin ? 'pin.changePage.current' : 'pin.changePage.password',
    new: 'pin.chooseNew',
    again: 'pin.typeAgain',
    saved: 'pin.label',
  };
  const buttons = {
    current: <ContinueButton isReady={isCurrentTyped} onPress={goToNew} />,
    new: <ContinueButton isReady={newPin.isGood} onPress={goToAgain} />,
    again: (
      <ActionButton
        title={t('pin.changePage.save')}
        variant="green"
        leadingIcon="lock"
        disabled={!newPin.isTypedTwice}
        loading={busy}
        onPress={save}
      />
    ),
    loading: undefined,
    saved: undefined,
  };
  const pageTitle = t(hasPin ? 'pin.change' : 'pin.set');
  return (
    <Screen
      page={step}
      header={
        <TopBar
          variant="stack"
          title={isShort ? t(headings[step]) : pageTitle}
          subtitle={isShort ? pageTitle : undefined}
          onBack={navigation.goBack}
        />
      }
      footer={buttons[step]}
      contentContainerStyle={isShort && styles.short}
    >
      {/* On a short phone the heading is in the top bar. */}
      {!isShort && (
        <View style={styles.heading}>
          <IconBadge icon="lock" tone="green" size={64} />
          <Txt accessibilityRole="header" variant="h1" align="center">
            {t(headings[step])}
          </Txt>
        </View>
      )}
      {step === 'loading' && <Txt align="center">{t('common.loading')}</Txt>}
      {step === 'current' && hasPin && (
        <PinPad
          value={current}
          onChange={clearingFailure(setCurrent)}
          error={error}
          accessibilityLabel={t('pin.changePage.current')}
          onSubmit={goToNew}
        />
      )}
      {step === 'current' && !hasPin && (
        <TextField
          label={t('auth.password')}
          value={current}
          onChangeText={clearingFailure(setCurrent)}
          error={error}
          placeholder={t('auth.login.passwordPlaceholder')}
          secure
          autoCapitalize="none"
          autoComplete="current-password"
          onSubmitEditing={goToNew}
        />
      )}
      {step === 'new' && (
        <PinPad
          value={newPin.pin}
          onChange={clearingFailure(newPin.setPin)}
          error={newPin.problem ?? error}
          hint={t('pin.hint')}
          accessibilityLabel={t('pin.chooseNew')}
          onSubmit={goToAgain}
        />
      )}
      {step === 'again' && (
        <PinPad
          value={newPin.pinAgain}
          onChange={clearingFailure(newPin.setPinAgain)}
          error={error}
          disabled={busy}
          accessibilityLabel={t('pin.typeAgain')}
          onSubmit={save}
        />
      )}
    </Screen>
  );
}

function ContinueButton({isReady, onPress}: {isReady: boolean; onPress: () => void}) {
  const {t} = useT();
  return (
    <ActionButton
      title={t('common.continue')}
      variant="green"
      icon="forward"
      disabled={!isReady}
      onPress={onPress}
    />
  );
}

const styles = StyleSheet.create({
  heading: {alignItems: 'center', gap: 12},
  short: {paddingTop: 10, paddingBottom: 6},
});
