import {useRef, useState} from 'react';
import {Alert, type TextInput} from 'react-native';
import {messageOf} from '../../core/api/ApiError';
import {apiClient} from '../../core/api/apiClient';
import {useInFront} from '../../core/navigation/useInFront';
import {useRequest} from '../../core/requests/useRequest';
import {type TextKey, useT} from '../../i18n';
import {ActionButton, TextField} from '../../ui';
import {AuthLink} from '../kit/AuthLink';
import {EMAIL_INPUT} from '../kit/inputs';
import {emailProblem} from '../rules/emailAddress';
import {type LeaveSignIn, signInWith} from './signInWith';
import '../texts/signIn';

const MIN_PASSWORD_LENGTH = 6;

function passwordProblem(password: string): TextKey | null {
  if (!password) return 'auth.login.passwordRequired';
  return password.length < MIN_PASSWORD_LENGTH ? 'auth.login.passwordMin' : null;
}

interface EmailSignInProps {
  email: string;
  onEmail: (email: string) => void;
  password: string;
  onPassword: (password: string) => void;
  /** True if the member has just switched to this form. */
  autoFocus: boolean;
  onUsePin: () => void;
  leaveFor: LeaveSignIn;
}

export function EmailSignIn({
  email,
  onEmail,
  password,
  onPassword,
  autoFocus,
  onUsePin,
  leaveFor,
}: EmailSignInProps) {
  const {t} = useT();
  const inFront = useInFront();
  const [emailError, setEmailError] = useState<TextKey | null>(null);
  const [passwordError, setPasswordError] = useState<TextKey | null>(null);
  const passwordField = useRef<TextInput>(null);
  const {busy, send} = useRequest();

  const handleLogin = () => {
    const problems = [emailProblem(email), passwordProblem(password)] as const;
    setEmailError(problems[0]);
    setPasswordError(problems[1]);
    if (problems[0] || problems[1]) return;
    void send(
      () => apiClient.login(email.trim(), password),
      answer => inFront() && signInWith(answer, 'email'),
      failure => {
        if (!inFront()) return;
        Alert.alert(t('auth.login.failedTitle'), messageOf(failure, t('auth.login.failedBody')));
      },
    );
  };

  return (
    <>
      <TextField
        {...EMAIL_INPUT}
        label={t('auth.email')}
        value={email}
        onChangeText={text => {
          onEmail(text);
          setEmailError(null);
        }}
        error={emailError && t(emailError)}
        autoFocus={autoFocus}
        returnKeyType="next"
        onSubmitEditing={() => passwordField.current?.focus()}
      />
      <TextField
        ref={passwordField}
        label={t('auth.password')}
        labelRight={
          <AuthLink
            label={t('auth.login.forgot')}
            onPress={() => leaveFor('ForgotPassword', {email: email.trim() || undefined})}
          />
        }
        value={password}
        onChangeText={text => {
          onPassword(text);
          setPasswordError(null);
        }}
        error={passwordError && t(passwordError)}
        placeholder={t('auth.login.passwordPlaceholder')}
        secure
        autoCapitalize="none"
        autoComplete="current-password"
        onSubmitEditing={handleLogin}
      />
      <ActionButton
        title={t('auth.signIn')}
        variant="green"
        icon="forward"
        loading={busy}
        onPress={handleLogin}
      />
      <AuthLink label={t('pin.login.usePin')} icon="phone" onPress={onUsePin} />
    </>
  );
}
