import {Text, View} from 'react-native';
import {IconButton} from '../../ui';
import {AUTH_HEADLINE, AUTH_LEDE, AuthHero} from './AuthPage';

interface RecoveryHeroProps {
  title: string;
  lede: string;
  backLabel: string;
  /** Left out where there is no way back. */
  onBack?: () => void;
}

/** The top of the pages for a forgotten password or PIN: title, explanation and back button. */
export function RecoveryHero({title, lede, backLabel, onBack}: RecoveryHeroProps) {
  return (
    <AuthHero>
      <View style={{minHeight: 44, alignItems: 'flex-start'}}>
        {onBack && <IconButton onInk icon="back" accessibilityLabel={backLabel} onPress={onBack} />}
      </View>
      <Text accessibilityRole="header" style={AUTH_HEADLINE}>
        {title}
      </Text>
      <Text style={AUTH_LEDE}>{lede}</Text>
    </AuthHero>
  );
}
