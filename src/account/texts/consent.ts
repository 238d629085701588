import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'auth.consent.title': 'What you agree to',
  'auth.consent.gateTitle': 'Please check these',
  'auth.consent.gateLede': 'Tick each one you agree to. The first three are needed.',
  'auth.consent.agree': 'I agree',
  'auth.consent.agreeNotReady': 'I agree. Tick the three that are needed first',
  'auth.consent.notNow': 'Not now',
  'auth.consent.saveFailed': "Couldn't save. Check your connection and try again.",
  'auth.consent.needed': 'Needed',
  'auth.consent.choice': 'Your choice',
  'auth.consent.orgUses':
    '{org} uses these only for what each line says. Messages are your choice; you can change it later.',
  'auth.consent.yourOrg': 'Your organisation',

  'auth.consent.membership_register.label': 'Membership register',
  'auth.consent.membership_register.line': 'Keep my name on the members list.',
  'auth.consent.identity_verification.label': 'Identity verification',
  'auth.consent.identity_verification.line': 'Check my ID card and my face.',
  'auth.consent.elections_and_receipts.label': 'Elections & receipts',
  'auth.consent.elections_and_receipts.line': 'Record that I voted, never how. Keep my receipts.',
  'auth.consent.organisation_messages.label': 'Messages from the organisation',
  'auth.consent.organisation_messages.line': 'News and alerts. I can stop them any time.',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.consent.title': 'Unachokubali',
  'auth.consent.gateTitle': 'Tafadhali angalia haya',
  'auth.consent.gateLede': 'Weka alama kwenye kila unachokubali. Vitatu vya kwanza vinahitajika.',
  'auth.consent.agree': 'Nakubali',
  'auth.consent.agreeNotReady': 'Nakubali. Weka alama kwenye zile tatu zinazohitajika kwanza',
  'auth.consent.notNow': 'Si sasa',
  'auth.consent.saveFailed': 'Haikuhifadhiwa. Angalia mtandao wako kisha ujaribu tena.',
  'auth.consent.needed': 'Inahitajika',
  'auth.consent.choice': 'Chaguo lako',
  'auth.consent.orgUses':
    '{org} hutumia haya kwa kile tu kila mstari unasema. Ujumbe ni chaguo lako; unaweza kubadilisha baadaye.',
  'auth.consent.yourOrg': 'Shirika lako',

  'auth.consent.membership_register.label': 'Orodha ya wanachama',
  'auth.consent.membership_register.line': 'Weka jina langu kwenye orodha ya wanachama.',
  'auth.consent.identity_verification.label': 'Kuthibitisha utambulisho',
  'auth.consent.identity_verification.line': 'Kagua kitambulisho changu na uso wangu.',
  'auth.consent.elections_and_receipts.label': 'Chaguzi na risiti',
  'auth.consent.elections_and_receipts.line':
    'Rekodi kwamba nilipiga kura, kamwe si nilivyopiga. Hifadhi risiti zangu.',
  'auth.consent.organisation_messages.label': 'Ujumbe kutoka kwa shirika',
  'auth.consent.organisation_messages.line': 'Habari na arifa. Ninaweza kuzisimamisha wakati wowote.',
};

addTexts(en, sw);
type ConsentTexts = typeof en;
declare global {
  interface AllTexts extends ConsentTexts {}
}
