import {Text, View} from 'react-native';
import {IconButton} from '../../ui';
import {AUTH_HEADLINE, AUTH_SUBTITLE, AuthHero} from './AuthPage';

interface RecoveryHeroProps {
  title: string;
  subtitle: string;
  backLabel: string;
  /** Without it, there is no back button. */
  onBack?: () => void;
}

/** The top of the pages for a forgotten password or PIN: title, explanation and back button. */
export function RecoveryHero({title, subtitle, backLabel, onBack}: RecoveryHeroProps) {
  return (
    <AuthHero>
      <View style={{minHeight: 44, alignItems: 'flex-start'}}>
        {onBack && <IconButton onInk icon="back" accessibilityLabel={backLabel} onPress={onBack} />}
      </View>
      <Text accessibilityRole="header" style={AUTH_HEADLINE}>
        {title}
      </Text>
      <Text style={AUTH_SUBTITLE}>{subtitle}</Text>
    </AuthHero>
  );
}
