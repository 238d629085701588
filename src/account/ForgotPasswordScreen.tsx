import {useNavigation} from '@react-navigation/native';
import {useState} from 'react';
import {StyleSheet, Text, View} from 'react-native';
import {isUnanswered, messageOf} from '../core/api/ApiError';
import {apiClient} from '../core/api/apiClient';
import {useParams} from '../core/navigation/useParams';
import {useIdempotencyKey} from '../core/requests/useIdempotencyKey';
import {useRequest} from '../core/requests/useRequest';
import {type TextKey, useT} from '../i18n';
import {ActionButton, color, ErrorNote, IconBadge, radius, space, TextField, Txt, type} from '../ui';
import {AuthPage, AuthSheet, SHEET_TITLE} from './kit/AuthPage';
import {EMAIL_INPUT} from './kit/inputs';
import {RecoveryHero} from './kit/RecoveryHero';
import {emailProblem} from './rules/emailAddress';
import {openSignIn} from './signIn/openSignIn';
import './texts/recovery';
import './texts/signIn';

/** Lets the member request a link by e-mail, with which she chooses a new password outside the app. */
export function ForgotPasswordScreen() {
  const {t} = useT();
  const navigation = useNavigation();
  const params = useParams('ForgotPassword');
  const [email, setEmail] = useState(params.email ?? '');
  const [sentTo, setSentTo] = useState<string | null>(null);
  return (
    <AuthPage page={sentTo ? 'sent' : 'email'}>
      <RecoveryHero
        title={t('auth.forgot.title')}
        subtitle={t('auth.forgot.lede')}
        backLabel={t('auth.forgot.backToSignIn')}
        onBack={navigation.goBack}
      />
      <AuthSheet>
        {sentTo ? (
          <SentPanel
            email={sentTo}
            onSignIn={() => openSignIn(navigation, {method: 'email', email: sentTo})}
            onDifferentEmail={() => setSentTo(null)}
          />
        ) : (
          <RequestForm email={email} onEmail={setEmail} onSent={setSentTo} onBack={navigation.goBack} />
        )}
      </AuthSheet>
    </AuthPage>
  );
}

interface RequestFormProps {
  email: string;
  onEmail: (email: string) => void;
  onSent: (email: string) => void;
  onBack: () => void;
}

function RequestForm({email, onEmail, onSent, onBack}: RequestFormProps) {
  const {t} = useT();
  const [problem, setProblem] = useState<TextKey | null>(null);
  const {busy, failure, clearFailure, send} = useRequest();
  const idempotencyKey = useIdempotencyKey();
  const handleSend = () => {
    const address = email.trim();
    setProblem(emailProblem(address));
    if (emailProblem(address)) return;
    void send(
      () => apiClient.forgotPassword(address, idempotencyKey),
      () => onSent(address),
    );
  };
  return (
    <>
      <Text accessibilityRole="header" style={SHEET_TITLE}>
        {t('auth.forgot.yourEmail')}
      </Text>
      <TextField
        {...EMAIL_INPUT}
        label={t('auth.email')}
        value={email}
        onChangeText={text => {
          onEmail(text);
          setProblem(null);
          // After a lost response, the link may be on its way. That warning stays while the member types.
          if (!isUnanswered(failure)) clearFailure();
        }}
        error={problem && t(problem)}
        onSubmitEditing={handleSend}
      />
      {failure != null && (
        <ErrorNote>
          <Txt variant="strongS">
            {t(isUnanswered(failure) ? 'common.noAnswerTitle' : 'auth.forgot.notSent')}
          </Txt>
          <Txt variant="bodyS">{messageOf(failure, t('auth.forgot.notReached'))}</Txt>
        </ErrorNote>
      )}
      <ActionButton
        title={t(failure == null ? 'auth.forgot.send' : 'common.retry')}
        variant="green"
        icon="forward"
        loading={busy}
        onPress={handleSend}
      />
      <ActionButton title={t('auth.forgot.backToSignIn')} variant="line" onPress={onBack} />
      <Txt variant="small" color={color.slate}>
        {t('auth.forgot.privacy')}
      </Txt>
    </>
  );
}

interface SentPanelProps {
  email: string;
  onSignIn: () => void;
  onDifferentEmail: () => void;
}

/** Says the same for every address, so that nobody can find out who has an account. */
function SentPanel({email, onSignIn, onDifferentEmail}: SentPanelProps) {
  const {t} = useT();
  return (
    <View accessibilityRole="alert" accessibilityLiveRegion="polite" style={styles.sent}>
      <IconBadge icon="message" tone="green" />
      <Text accessibilityRole="header" style={SHEET_TITLE}>
        {t('auth.forgot.checkEmail')}
      </Text>
      <Txt variant="bodyL">{t('auth.forgot.neutral')}</Txt>
      <Text style={styles.address}>{email}</Text>
      <Txt variant="bodyS" color={color.slate}>
        {t('auth.forgot.linkNote')}
      </Txt>
      <ActionButton title={t('auth.forgot.backToSignIn')} variant="green" onPress={onSignIn} />
      <ActionButton title={t('auth.forgot.differentEmail')} variant="line" onPress={onDifferentEmail} />
    </View>
  );
}

const styles = StyleSheet.create({
  sent: {gap: 14},
  address: {
    ...type.code,
    padding: space.m,
    borderRadius: radius.m,
    backgroundColor: color.fog,
    color: color.ink,
  },
});
