import type {NavigationProp} from '@react-navigation/native';
import type {SignInMethod} from './signInWith';

interface Used {
  method: SignInMethod;
  phone?: string;
  email?: string;
}

/** Starts the sign-in screen anew, with the phone number or the e-mail address that was just used in its field. */
export const openSignIn = (
  navigation: Pick<NavigationProp<ReactNavigation.RootParamList>, 'reset'>,
  used: Used,
) => navigation.reset({index: 0, routes: [{name: 'Login', params: used}]});
