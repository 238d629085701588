import {useNavigation} from '@react-navigation/native';

/** Opens how far the identity check has come, with the identity steps beneath it. */
export function useOpenIdentity() {
  const navigation = useNavigation();
  return () => navigation.navigate('Identity', {screen: 'VerificationStatus', initial: false});
}
