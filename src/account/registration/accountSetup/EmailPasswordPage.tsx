import {StyleSheet, View} from 'react-native';
import {useT} from '../../../i18n';
import {color, space, TextField, Txt} from '../../../ui';
import {EMAIL_INPUT} from '../../kit/inputs';
import {passwordMeetsRule} from '../../rules/accountDraft';
import {passwordStrength} from './passwordStrength';
import type {AccountSetup} from './useAccountSetup';
import {useEmailProblem} from './useEmailProblem';
import '../../texts/signIn';
import '../../texts/accountSetup';

interface EmailPasswordPageProps {
  account: AccountSetup;
  onContinue: () => void;
}

export function EmailPasswordPage({account, onContinue}: EmailPasswordPageProps) {
  const {t} = useT();
  const {email, password, confirmPassword} = account.draft;
  const {problem, onBlur} = useEmailProblem(email);
  const areBothTyped = password !== '' && confirmPassword !== '';
  return (
    <>
      <TextField
        {...EMAIL_INPUT}
        label={t('auth.email')}
        value={email}
        onChangeText={typed => account.update({email: typed})}
        onBlur={onBlur}
        error={problem}
      />
      <View>
        <TextField
          secure
          label={t('auth.password')}
          value={password}
          onChangeText={typed => account.update({password: typed})}
          placeholder={t('auth.reg.atLeast8')}
          autoCapitalize="none"
          autoComplete="new-password"
        />
        {password !== '' && <StrengthMeter password={password} />}
      </View>
      <TextField
        secure
        label={t('auth.reg.confirmPassword')}
        value={confirmPassword}
        onChangeText={typed => account.update({confirmPassword: typed})}
        error={areBothTyped && confirmPassword !== password ? t('auth.passwordsDiffer') : null}
        hint={areBothTyped && confirmPassword === password ? t('auth.reg.passwordsMatch') : null}
        placeholder={t('auth.reg.typeAgain')}
        autoCapitalize="none"
        autoComplete="new-password"
        onSubmitEditing={onContinue}
      />
    </>
  );
}

const WORDS = [
  'auth.reg.pwWeak',
  'auth.reg.pwWeak',
  'auth.reg.pwFair',
  'auth.reg.pwGood',
  'auth.reg.pwStrong',
] as const;

function StrengthMeter({password}: {password: string}) {
  const {t} = useT();
  const strength = passwordStrength(password);
  const isGood = strength >= 3;
  return (
    <View style={styles.meter}>
      <View
        accessible
        accessibilityRole="image"
        accessibilityLabel={t('auth.reg.strengthA11y', {n: strength})}
        style={styles.bars}
      >
        {[1, 2, 3, 4].map(bar => {
          const filled = isGood ? color.brand : color.signal;
          return <View key={bar} style={[styles.bar, bar <= strength && {backgroundColor: filled}]} />;
        })}
      </View>
      <Txt variant="small" color={isGood ? color.brandDeep : color.slate}>
        {t(WORDS[strength]!) + (passwordMeetsRule(password) ? '' : t('auth.reg.pwRule'))}
      </Txt>
    </View>
  );
}

const styles = StyleSheet.create({
  meter: {gap: 6, marginTop: space.s},
  bars: {flexDirection: 'row', gap: 6},
  bar: {flex: 1, height: 6, borderRadius: 3, backgroundColor: color.track},
});
