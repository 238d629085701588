import type {ComponentType} from 'react';
import type {WithoutScreen} from './placeholders';
import type {ScreenName} from './routes';

type Load = () => Promise<ComponentType>;

/** The screen behind each route, loaded when it's first opened. */
export const screens: Record<Exclude<ScreenName, WithoutScreen>, Load> = {
  Login: () => import('../account/LoginScreen').then(account => account.LoginScreen),
  ForgotPassword: () =>
    import('../account/ForgotPasswordScreen').then(account => account.ForgotPasswordScreen),
  ForgotPin: () => import('../account/ForgotPinScreen').then(account => account.ForgotPinScreen),
};
