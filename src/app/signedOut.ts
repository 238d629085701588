/**
 * The lines of the table for who isn't signed in. They stand apart because she doesn't wait for the others, which come
 * with the tabs.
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
