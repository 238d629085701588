import {addTexts, type TranslationOf} from '../../i18n';

/** A candidate's public profile. */
const en = {
  'elections.profile.close': 'Close profile',
  'elections.profile.status.APPROVED': 'Approved',
  'elections.profile.status.GAZETTED': 'Gazetted',
  'elections.profile.manifesto': 'Manifesto',
  'elections.profile.education': 'Education',
  'elections.profile.present': 'Present',
  'elections.profile.work': 'Work experience',
  'elections.profile.specialisation': 'Specialisation',
  'elections.profile.certifications': 'Certifications',
  'elections.profile.nomination': 'Nomination support',
  'elections.profile.proposer': 'Proposer · {name}',
  'elections.profile.seconder': 'Seconder · {name}',
  'elections.profile.memberId': 'Member ID {id} · {date}',
  'elections.profile.supportRule':
    'Proposer and seconder must be registered, verified voters in the organisation.',
  'elections.profile.qualifications': 'Qualifications',
  'elections.profile.educationValue': 'Education: {value}',
  'elections.profile.experienceValue': 'Experience: {value}',
  'elections.profile.none': 'This candidate has not published a profile.',
} as const;

const sw: TranslationOf<typeof en> = {
  'elections.profile.close': 'Funga wasifu',
  'elections.profile.status.APPROVED': 'Ameidhinishwa',
  'elections.profile.status.GAZETTED': 'Ametangazwa rasmi',
  'elections.profile.manifesto': 'Manifesto yake',
  'elections.profile.education': 'Elimu',
  'elections.profile.present': 'Sasa',
  'elections.profile.work': 'Kazi',
  'elections.profile.specialisation': 'Ubobezi',
  'elections.profile.certifications': 'Vyeti',
  'elections.profile.nomination': 'Waliomteua',
  'elections.profile.proposer': 'Aliyependekeza · {name}',
  'elections.profile.seconder': 'Aliyeunga mkono · {name}',
  'elections.profile.memberId': 'Nambari ya uanachama {id} · {date}',
  'elections.profile.supportRule':
    'Aliyependekeza na aliyeunga mkono lazima wawe wapiga kura waliosajiliwa na kuthibitishwa katika shirika.',
  'elections.profile.qualifications': 'Sifa',
  'elections.profile.educationValue': 'Elimu: {value}',
  'elections.profile.experienceValue': 'Uzoefu: {value}',
  'elections.profile.none': 'Mgombea huyu hajachapisha wasifu.',
};

addTexts(en, sw);
type CandidateProfileTexts = typeof en;
declare global {
  interface AllTexts extends CandidateProfileTexts {}
}
