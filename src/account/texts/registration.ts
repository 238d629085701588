import {WEB_ADDRESS} from '../../core/build/config';
import {addTexts, type TranslationOf} from '../../i18n';

/** The frame of the registration, joining an organisation, consent and creating the account. */
const en = {
  'auth.createAccount': 'Create account',
  'auth.rescan': 'Rescan your ID card',
  'auth.under18': 'You must be 18 or older to join.',
  'auth.ageTick': 'I am 18 or older',
  'auth.notice.terms':
    "By creating this account, you agree to Quillmere's Terms of Service and Privacy Policy.",
  'auth.notice.phoneId':
    'This app reads an identifier of this phone. Quillmere keeps only a scrambled form of it, used only to stop one phone registering several people.',

  'auth.reg.stepsA11y': 'Registration steps',
  'auth.reg.step.org': 'ORG',
  'auth.reg.step.scan': 'SCAN ID',
  'auth.reg.step.details': 'DETAILS',
  'auth.reg.step.consent': 'CONSENT',
  'auth.reg.step.account': 'ACCOUNT',
  'auth.reg.step.review': 'REVIEW',
  'auth.reg.alreadyMember': 'Already a member?',
  'auth.reg.haveAccountA11y': 'Already have an account? Sign in',
  'auth.reg.footer':
    "Your phone reads your card, then Quillmere reads the photos again. Your organisation's verification officers see what you capture.",

  'auth.reg.leaveTitle': 'Leave without an account?',
  'auth.reg.leaveBody': 'What you entered here will be gone.',
  'auth.reg.stay': 'Stay',
  'auth.reg.leave': 'Leave',

  'auth.reg.s1Title': 'Who are you joining?',
  'auth.reg.s1Body':
    'Choose the organisation you are registering with. Its verification officers review your identity.',
  'auth.reg.searchOrgs': 'Search organisations',
  'auth.reg.orgsFailed': "Couldn't load organisations",
  'auth.reg.noOrgs': 'No organisations found',
  'auth.reg.noOrgsSearch': 'Try a shorter search, or check the spelling.',
  'auth.reg.noOrgsOpen': 'No organisation is open for registration right now.',
  'auth.reg.orgType': 'Organisation',
  'auth.reg.orgType.POLITICAL_PARTY': 'Political party',
  'auth.reg.orgType.ASSOCIATION': 'Association',
  'auth.reg.orgType.SACCO': 'Sacco',

  'auth.reg.s4Body': 'Tick each one you agree to. The first three are needed to join.',
  'auth.reg.ctaAgree': 'I agree, continue',

  'auth.reg.yourCard': 'Your card',
  'auth.reg.cardNotRead': 'Your card has not been read yet. Rescan your ID card in step 2.',
  'auth.reg.ageTitle': '18 or older',
  'auth.reg.tickAge': 'Tick "I am 18 or older" to create the account.',
  'auth.reg.consentMissing': 'Go back to step 4 and tick the three that are needed.',
  'auth.reg.statusCheck': 'Finishing Quillmere’s read of your card…',
  'auth.reg.statusPhotos': 'Sending your card photos…',
  'auth.reg.statusAccount': 'Creating your account…',
  'auth.reg.failedTitle': 'Registration Failed',
  'auth.reg.failedBody': 'Please try again',
  'auth.reg.createdTitle': 'Account created',
  'auth.reg.createdBody':
    'Sign in to continue. Then open Identity to verify yourself. If your organisation approves new members first, you can sign in once it has.',

  'auth.reg.noCameraTitle': 'Camera unavailable',
  'auth.reg.noCamera': `The camera is not available on this device. Please use the web app at ${WEB_ADDRESS} to register by scanning your ID card.`,
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.createAccount': 'Fungua akaunti',
  'auth.rescan': 'Piga picha ya kitambulisho tena',
  'auth.under18': 'Lazima uwe na miaka 18 au zaidi ili ujiunge.',
  'auth.ageTick': 'Nina miaka 18 au zaidi',
  'auth.notice.terms':
    'Kwa kufungua akaunti hii, unakubali Masharti ya Huduma na Sera ya Faragha ya Quillmere.',
  'auth.notice.phoneId':
    'Programu hii inasoma kitambulisho cha simu hii. Quillmere huhifadhi tu muundo wake uliofichwa, unaotumika tu kuzuia simu moja kusajili watu kadhaa.',

  'auth.reg.stepsA11y': 'Hatua za kujisajili',
  'auth.reg.step.org': 'SHIRIKA',
  'auth.reg.step.scan': 'KITAMBULISHO',
  'auth.reg.step.details': 'MAELEZO',
  'auth.reg.step.consent': 'IDHINI',
  'auth.reg.step.account': 'AKAUNTI',
  'auth.reg.step.review': 'HAKIKI',
  'auth.reg.alreadyMember': 'Tayari ni mwanachama?',
  'auth.reg.haveAccountA11y': 'Una akaunti tayari? Ingia',
  'auth.reg.footer':
    'Simu yako inasoma kadi yako, kisha Quillmere inasoma picha tena. Maafisa wa uthibitisho wa shirika lako wanaona unachopiga picha.',

  'auth.reg.leaveTitle': 'Unataka kuondoka bila akaunti?',
  'auth.reg.leaveBody': 'Ulichoweka hapa kitapotea.',
  'auth.reg.stay': 'Baki',
  'auth.reg.leave': 'Ondoka',

  'auth.reg.s1Title': 'Unajiunga na shirika gani?',
  'auth.reg.s1Body':
    'Chagua shirika unalojisajili nalo. Maafisa wake wa uthibitisho wanakagua utambulisho wako.',
  'auth.reg.searchOrgs': 'Tafuta mashirika',
  'auth.reg.orgsFailed': 'Mashirika hayakupakia',
  'auth.reg.noOrgs': 'Hakuna mashirika yaliyopatikana',
  'auth.reg.noOrgsSearch': 'Jaribu utafutaji mfupi zaidi, au angalia tahajia.',
  'auth.reg.noOrgsOpen': 'Hakuna shirika lililo wazi kwa usajili sasa hivi.',
  'auth.reg.orgType': 'Shirika',
  'auth.reg.orgType.POLITICAL_PARTY': 'Chama cha siasa',
  'auth.reg.orgType.ASSOCIATION': 'Chama',
  'auth.reg.orgType.SACCO': 'Sacco',

  'auth.reg.s4Body': 'Weka alama kwenye kila unachokubali. Vitatu vya kwanza vinahitajika ili ujiunge.',
  'auth.reg.ctaAgree': 'Nakubali, endelea',

  'auth.reg.yourCard': 'Kadi yako',
  'auth.reg.cardNotRead': 'Kadi yako bado haijasomwa. Piga picha ya kitambulisho tena katika hatua ya 2.',
  'auth.reg.ageTitle': 'Miaka 18 au zaidi',
  'auth.reg.tickAge': 'Weka alama kwenye "Nina miaka 18 au zaidi" ili ufungue akaunti.',
  'auth.reg.consentMissing': 'Rudi kwenye hatua ya 4 na uweke alama kwenye zile tatu zinazohitajika.',
  'auth.reg.statusCheck': 'Quillmere inamaliza kusoma kadi yako…',
  'auth.reg.statusPhotos': 'Inatuma picha za kadi yako…',
  'auth.reg.statusAccount': 'Inafungua akaunti yako…',
  'auth.reg.failedTitle': 'Usajili haukufaulu',
  'auth.reg.failedBody': 'Tafadhali jaribu tena',
  'auth.reg.createdTitle': 'Akaunti imefunguliwa',
  'auth.reg.createdBody':
    'Ingia ili uendelee. Kisha fungua Utambulisho ili uthibitishe utambulisho wako. Ikiwa shirika lako huidhinisha wanachama wapya kwanza, utaweza kuingia likishaidhinisha.',

  'auth.reg.noCameraTitle': 'Kamera haipatikani',
  'auth.reg.noCamera': `Kamera haipatikani kwenye kifaa hiki. Tafadhali tumia programu ya wavuti kwenye ${WEB_ADDRESS} ili kujisajili kwa kupiga picha ya kitambulisho chako.`,
};

addTexts(en, sw);
type RegistrationTexts = typeof en;
declare global {
  interface AllTexts extends RegistrationTexts {}
}
