import {LoginScreen} from '../account/LoginScreen';
import {AUTH_SCREENS} from './routeGroups';
import {screenFrom} from './ScreenLoader';
import {stackNavigator} from './stackNavigator';

/**
 * The screens of who isn't signed in. The first one comes with the app: a new phone shows it as soon as that is there.
 */
export const signedOutScreens = {
  Login: LoginScreen,
  Register: screenFrom('Register', () =>
    import('../account/registration/RegisterScreen').then(account => account.RegisterScreen),
  ),
  ForgotPassword: screenFrom('ForgotPassword', () =>
    import('../account/ForgotPasswordScreen').then(account => account.ForgotPasswordScreen),
  ),
  ForgotPin: screenFrom('ForgotPin', () =>
    import('../account/ForgotPinScreen').then(account => account.ForgotPinScreen),
  ),
};

export const AuthNavigator = stackNavigator(AUTH_SCREENS, name => signedOutScreens[name]);
