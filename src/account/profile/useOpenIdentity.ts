import {useNavigation} from '@react-navigation/native';

/** Returns a function that opens the status of the identity check. From there, "Back" leads to the identity steps. */
export function useOpenIdentity() {
  const navigation = useNavigation();
  return () => navigation.navigate('Identity', {screen: 'VerificationStatus', initial: false});
}
