import {EXAMPLE_PHONE, EXAMPLE_PHONE_ABROAD} from '../../core/phoneNumber';
import {addTexts, type TranslationOf} from '../../i18n';
import {EXAMPLE_EMAIL} from '../rules/emailAddress';

/** How a new member will sign in: confirming the phone, then a PIN or a password. */
const en = {
  'auth.passwordsDiffer': 'Passwords do not match',
  'auth.reg.s5Body': 'You sign in with this email and password, here and on the web.',
  'auth.reg.ctaReview': 'Continue to review',

  'auth.reg.phoneNumber': 'Phone number',
  'auth.reg.phoneFormat': `Enter your phone number, e.g. ${EXAMPLE_PHONE} or ${EXAMPLE_PHONE_ABROAD}`,
  'auth.reg.confirmed': 'Confirmed',
  'auth.reg.sendCode': 'Send code',
  'auth.reg.resend': 'Resend',
  'auth.reg.resendCode': 'Resend code',
  'auth.reg.seconds': '{n}s',
  'auth.reg.resendIn': 'Resend code in {n} seconds',
  'auth.reg.otpSendFailed': 'Failed to send OTP',
  'auth.reg.codeSendFailed': 'Failed to send verification code',
  'auth.reg.enterCode': 'Enter the code we texted',
  'auth.reg.codeSentTo': 'A six-digit code was sent to {phone}.',
  'auth.reg.enterSixDigits': 'Please enter the 6-digit code',
  'auth.reg.confirm': 'Confirm',
  'auth.reg.verifyFailed': 'Verification failed',
  'auth.reg.phoneConfirmed': 'Phone number confirmed with the code we texted.',

  'auth.reg.emailLike': `Enter an email like ${EXAMPLE_EMAIL}`,
  'auth.reg.atLeast8': 'At least 8 characters',
  'auth.reg.strengthA11y': 'Password strength {n} of 4',
  'auth.reg.pwStrong': 'Strong password',
  'auth.reg.pwGood': 'Good password',
  'auth.reg.pwFair': 'Fair password',
  'auth.reg.pwWeak': 'Weak password',
  // Shown after one of the four texts above.
  'auth.reg.pwRule': ' · needs 8+ characters with a capital letter, a small letter and a number',
  'auth.reg.confirmPassword': 'Confirm password',
  'auth.reg.typeAgain': 'Type it again',
  'auth.reg.passwordsMatch': 'Passwords match',

  'pin.reg.phoneTitle': 'Your phone number',
  'pin.reg.phoneBody': 'You sign in with it. We text you a code.',
  'pin.reg.phoneBodyEmail': 'We may text you a code to confirm it.',
  'pin.reg.phoneHint': 'We text you a six-digit code.',
  'pin.reg.useEmailPassword': 'Use email and password instead',
  'pin.reg.usePin': 'Use a PIN instead',
  'pin.reg.pinTitle': 'Choose a PIN',
  'pin.reg.pinBody': '4 to 6 numbers. You sign in with your phone and this PIN.',
  'pin.reg.againTitle': 'Type your PIN again',
  'pin.reg.againBody': 'To be sure it is right.',
  'pin.reg.againHint': 'The same PIN again.',
  'pin.reg.notSame': 'Not the same PIN. Try again.',
  'pin.reg.addEmail': 'Add email (optional)',
  'pin.reg.emailBody': 'You can skip this.',
  'pin.reg.emailHint': 'For receipts and messages. You sign in with your phone and PIN.',
  'pin.reg.skipToReview': 'Skip, go to review',

  'pin.reg.signInWith': 'Sign in with',
  'pin.reg.withEmail': 'Email and password',
  'pin.reg.withPin': 'Phone and PIN',
  'pin.reg.yourAccount': 'Your account',
  'pin.reg.notSameAlert': 'The two PINs are not the same.',
  'pin.reg.checkStep5': 'Go back to step 5 and check your sign-in.',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.passwordsDiffer': 'Manenosiri hayalingani',
  'auth.reg.s5Body': 'Unaingia kwa barua pepe na nenosiri hili, hapa na kwenye wavuti.',
  'auth.reg.ctaReview': 'Endelea kuhakiki',

  'auth.reg.phoneNumber': 'Nambari ya simu',
  'auth.reg.phoneFormat': `Weka nambari yako ya simu, k.m. ${EXAMPLE_PHONE} au ${EXAMPLE_PHONE_ABROAD}`,
  'auth.reg.confirmed': 'Imethibitishwa',
  'auth.reg.sendCode': 'Tuma nambari',
  'auth.reg.resend': 'Tuma tena',
  'auth.reg.resendCode': 'Tuma nambari tena',
  'auth.reg.seconds': '{n}s',
  'auth.reg.resendIn': 'Tuma nambari tena baada ya sekunde {n}',
  'auth.reg.otpSendFailed': 'Imeshindwa kutuma nambari',
  'auth.reg.codeSendFailed': 'Imeshindwa kutuma nambari ya uthibitisho',
  'auth.reg.enterCode': 'Weka nambari tuliyokutumia kwa SMS',
  'auth.reg.codeSentTo': 'Nambari ya tarakimu sita imetumwa kwa {phone}.',
  'auth.reg.enterSixDigits': 'Tafadhali weka nambari ya tarakimu 6',
  'auth.reg.confirm': 'Thibitisha',
  'auth.reg.verifyFailed': 'Uthibitisho haukufaulu',
  'auth.reg.phoneConfirmed': 'Nambari ya simu imethibitishwa kwa nambari tuliyokutumia.',

  'auth.reg.emailLike': `Weka barua pepe kama ${EXAMPLE_EMAIL}`,
  'auth.reg.atLeast8': 'Angalau herufi 8',
  'auth.reg.strengthA11y': 'Nguvu ya nenosiri {n} kati ya 4',
  'auth.reg.pwStrong': 'Nenosiri imara',
  'auth.reg.pwGood': 'Nenosiri zuri',
  'auth.reg.pwFair': 'Nenosiri la wastani',
  'auth.reg.pwWeak': 'Nenosiri dhaifu',
  'auth.reg.pwRule': ' · linahitaji herufi 8 au zaidi zenye herufi kubwa, herufi ndogo na tarakimu',
  'auth.reg.confirmPassword': 'Thibitisha nenosiri',
  'auth.reg.typeAgain': 'Liandike tena',
  'auth.reg.passwordsMatch': 'Manenosiri yanalingana',

  'pin.reg.phoneTitle': 'Nambari yako ya simu',
  'pin.reg.phoneBody': 'Unaingia nayo. Tunakutumia nambari kwa SMS.',
  'pin.reg.phoneBodyEmail': 'Huenda tukakutumia nambari kwa SMS ili kuithibitisha.',
  'pin.reg.phoneHint': 'Tunakutumia nambari ya tarakimu sita kwa SMS.',
  'pin.reg.useEmailPassword': 'Tumia barua pepe na nenosiri badala yake',
  'pin.reg.usePin': 'Tumia PIN badala yake',
  'pin.reg.pinTitle': 'Chagua PIN',
  'pin.reg.pinBody': 'Nambari 4 hadi 6. Unaingia kwa simu yako na PIN hii.',
  'pin.reg.againTitle': 'Andika PIN yako tena',
  'pin.reg.againBody': 'Ili kuhakikisha ni sahihi.',
  'pin.reg.againHint': 'PIN ileile tena.',
  'pin.reg.notSame': 'Si PIN ileile. Jaribu tena.',
  'pin.reg.addEmail': 'Ongeza barua pepe (si lazima)',
  'pin.reg.emailBody': 'Unaweza kuruka hatua hii.',
  'pin.reg.emailHint': 'Kwa risiti na ujumbe. Unaingia kwa simu yako na PIN.',
  'pin.reg.skipToReview': 'Ruka, nenda kuhakiki',

  'pin.reg.signInWith': 'Unaingia kwa',
  'pin.reg.withEmail': 'Barua pepe na nenosiri',
  'pin.reg.withPin': 'Simu na PIN',
  'pin.reg.yourAccount': 'Akaunti yako',
  'pin.reg.notSameAlert': 'PIN hizo mbili hazilingani.',
  'pin.reg.checkStep5': 'Rudi hatua ya 5 uangalie njia yako ya kuingia.',
};

addTexts(en, sw);
type AccountSetupTexts = typeof en;
declare global {
  interface AllTexts extends AccountSetupTexts {}
}
