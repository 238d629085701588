/**
 * The screens for people who aren't signed in. They aren't in `screens.ts`, so that the sign-in page doesn't wait for
 * that table, which loads with the tabs.
 */
export const signedOutScreens = {
  Login: (_?: {method?: 'pin' | 'email'; isAtPin?: boolean; phone?: string; email?: string}) =>
    import('../account/LoginScreen').then(account => account.LoginScreen),
  Register: () => import('../account/registration/RegisterScreen').then(account => account.RegisterScreen),
  ForgotPassword: (_?: {email?: string}) =>
    import('../account/ForgotPasswordScreen').then(account => account.ForgotPasswordScreen),
  ForgotPin: (_?: {phone?: string}) =>
    import('../account/ForgotPinScreen').then(account => account.ForgotPinScreen),
};
