import type {NavigationProp} from '@react-navigation/native';
import type {SignInMethod} from './signInWith';

interface SignInDetails {
  method: SignInMethod;
  phone?: string;
  email?: string;
}

/** Opens a new sign-in screen with the phone number or e-mail address that was just used. */
export const openSignIn = (
  navigation: Pick<NavigationProp<ReactNavigation.RootParamList>, 'reset'>,
  details: SignInDetails,
) => navigation.reset({index: 0, routes: [{name: 'Login', params: details}]});
