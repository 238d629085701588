import {EXAMPLE_PHONE} from '../../core/phoneNumber';
import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'auth.signIn': 'Sign in',
  'auth.email': 'Email',
  'auth.email.required': 'Email is required',
  'auth.email.invalid': 'Enter a valid email',
  'auth.password': 'Password',

  // These two form one line. The second half has another colour.
  'auth.login.headline': 'Your organisation’s elections, ',
  'auth.login.headlineMint': 'on your phone.',
  'auth.login.lede': 'Verify yourself once. Vote when your board opens the ballot.',
  'auth.login.android': 'Android · direct install',
  'auth.login.passwordPlaceholder': 'Your password',
  'auth.login.passwordRequired': 'Password is required',
  'auth.login.passwordMin': 'Min 6 characters',
  'auth.login.forgot': 'Forgot password?',
  'auth.login.failedTitle': 'Sign-in failed',
  'auth.login.failedBody': 'Check your email and password and try again.',
  'auth.login.newMember': 'New member?',
  'auth.login.createAnAccount': 'Create an account',
  'auth.login.newMemberA11y': 'New member? Create an account',
  'auth.login.sharedPhone': 'On a shared phone, sign out from Profile when you finish.',

  'auth.ui.memberApp': 'Member app',

  'pin.phoneLabel': 'Phone number',
  'pin.phoneInvalid': `Enter your phone number, like ${EXAMPLE_PHONE}`,
  'pin.forgot': 'Forgot PIN?',
  'pin.notReached': 'Could not reach Quillmere. Try again.',
  'pin.pad.typedA11y': 'PIN, {n} of {max} numbers typed',
  'pin.login.enter': 'Enter your PIN',
  'pin.login.changePhone': 'Change',
  'pin.login.phoneA11y': 'Phone {phone}. Change',
  'pin.login.wrong': 'Wrong phone number or PIN. After 5 tries, wait a while or use Forgot PIN.',
  'pin.login.blockedTitle': 'Sign-in',
  'pin.login.blocked': 'You cannot sign in right now.',
  'pin.login.useEmail': 'Use email instead',
  'pin.login.usePin': 'Use phone and PIN instead',
  'pin.login.noPinNote':
    'If you made this account with an email address and a password, it has no PIN. Sign in with your email instead.',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.signIn': 'Ingia',
  'auth.email': 'Barua pepe',
  'auth.email.required': 'Barua pepe inahitajika',
  'auth.email.invalid': 'Weka barua pepe sahihi',
  'auth.password': 'Nenosiri',

  'auth.login.headline': 'Chaguzi za shirika lako, ',
  'auth.login.headlineMint': 'kwenye simu yako.',
  'auth.login.lede': 'Thibitisha utambulisho mara moja tu. Piga kura bodi yako ikifungua uchaguzi.',
  'auth.login.android': 'Android · sakinisha moja kwa moja',
  'auth.login.passwordPlaceholder': 'Nenosiri lako',
  'auth.login.passwordRequired': 'Nenosiri linahitajika',
  'auth.login.passwordMin': 'Angalau herufi 6',
  'auth.login.forgot': 'Umesahau nenosiri?',
  'auth.login.failedTitle': 'Imeshindwa kuingia',
  'auth.login.failedBody': 'Angalia barua pepe na nenosiri lako kisha ujaribu tena.',
  'auth.login.newMember': 'Mwanachama mpya?',
  'auth.login.createAnAccount': 'Fungua akaunti',
  'auth.login.newMemberA11y': 'Mwanachama mpya? Fungua akaunti',
  'auth.login.sharedPhone': 'Kwenye simu ya pamoja, toka kwenye akaunti kupitia Wasifu ukimaliza.',

  'auth.ui.memberApp': 'Ya wanachama',

  'pin.phoneLabel': 'Nambari ya simu',
  'pin.phoneInvalid': `Weka nambari yako ya simu, kama ${EXAMPLE_PHONE}`,
  'pin.forgot': 'Umesahau PIN?',
  'pin.notReached': 'Hatukuweza kufikia Quillmere. Jaribu tena.',
  'pin.pad.typedA11y': 'PIN, nambari {n} kati ya {max} zimeandikwa',
  'pin.login.enter': 'Weka PIN yako',
  'pin.login.changePhone': 'Badilisha',
  'pin.login.phoneA11y': 'Simu {phone}. Badilisha',
  'pin.login.wrong':
    'Nambari ya simu au PIN si sahihi. Baada ya majaribio 5, subiri kwa muda au tumia Umesahau PIN.',
  'pin.login.blockedTitle': 'Kuingia',
  'pin.login.blocked': 'Huwezi kuingia kwa sasa.',
  'pin.login.useEmail': 'Tumia barua pepe badala yake',
  'pin.login.usePin': 'Tumia simu na PIN badala yake',
  'pin.login.noPinNote':
    'Ikiwa ulifungua akaunti hii kwa barua pepe na nenosiri, haina PIN. Ingia kwa barua pepe yako badala yake.',
};

addTexts(en, sw);
type SignInTexts = typeof en;
declare global {
  interface AllTexts extends SignInTexts {}
}
