import {WEB_ADDRESS} from '../../core/build/config';
import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'profile.del.title': 'Delete account',
  'profile.del.question': 'Delete your account?',
  'profile.del.lead': 'Deleting signs you out at once. Sign in again within {days} days to keep it.',

  'profile.del.details': 'Your details',
  'profile.del.detailsSub': 'Name, email, phone, ID number, birth date, address',
  'profile.del.scans': 'ID scans and selfies',
  'profile.del.scansSub': 'Photos, videos and what was read from them',
  'profile.del.face': 'Face and fingerprints',
  'profile.del.faceSub': 'The records used for checks',
  'profile.del.password': 'Password',
  'profile.del.passwordSub': 'No one can sign in to it again',

  'profile.del.kept': 'Kept',
  'profile.del.ballots': 'Ballots you cast',
  'profile.del.ballotsSub': 'Still counted, with no name on them',
  'profile.del.phone': 'This phone’s record',
  'profile.del.phoneSub': 'A coded record, for 2 years, so it cannot sign up someone else',
  'profile.del.org': 'Your organisation’s records',
  'profile.del.orgSub': 'Messages, tickets and gifts stay with them',
  'profile.del.log': 'Security log',
  'profile.del.logSub': 'What was done on the account, and when',

  'profile.del.read': 'Read the details',
  'profile.del.readA11y': `Read the details on ${WEB_ADDRESS}`,
  'profile.del.typeToConfirm': 'Type {word} to confirm',
  'profile.del.buttonA11y': 'Delete my account. Type {word} first',
  'profile.del.failed': 'Your account was not deleted. Try again.',
  'profile.del.doneTitle': 'Account deleted',
  'profile.del.doneBody': 'You are signed out. Sign in within {days} days if you change your mind.',
  'profile.del.parting': 'Your account may be deleted now. To keep it, sign in again.',
} as const;

const sw: TranslationOf<typeof en> = {
  'profile.del.title': 'Futa akaunti',
  'profile.del.question': 'Unataka kufuta akaunti yako?',
  'profile.del.lead': 'Ukifuta, unatoka mara moja. Ingia tena ndani ya siku {days} ili kuibakiza.',

  'profile.del.details': 'Maelezo yako',
  'profile.del.detailsSub': 'Jina, barua pepe, simu, nambari ya kitambulisho, tarehe ya kuzaliwa, anwani',
  'profile.del.scans': 'Picha za kitambulisho na selfi',
  'profile.del.scansSub': 'Picha, video na kilichosomwa kutoka kwazo',
  'profile.del.face': 'Uso na alama za vidole',
  'profile.del.faceSub': 'Rekodi zinazotumika kwa ukaguzi',
  'profile.del.password': 'Nenosiri',
  'profile.del.passwordSub': 'Hakuna atakayeweza kuingia nayo tena',

  'profile.del.kept': 'Vinavyobaki',
  'profile.del.ballots': 'Kura ulizopiga',
  'profile.del.ballotsSub': 'Bado zinahesabiwa, bila jina lako',
  'profile.del.phone': 'Rekodi ya simu hii',
  'profile.del.phoneSub': 'Rekodi iliyosimbwa, kwa miaka 2, ili simu hii isimsajili mtu mwingine',
  'profile.del.org': 'Rekodi za shirika lako',
  'profile.del.orgSub': 'Ujumbe, maombi ya msaada na michango hubaki kwao',
  'profile.del.log': 'Kumbukumbu za usalama',
  'profile.del.logSub': 'Kilichofanywa kwenye akaunti, na lini',

  'profile.del.read': 'Soma maelezo',
  'profile.del.readA11y': `Soma maelezo kwenye ${WEB_ADDRESS}`,
  'profile.del.typeToConfirm': 'Andika {word} kuthibitisha',
  'profile.del.buttonA11y': 'Futa akaunti yangu. Andika {word} kwanza',
  'profile.del.failed': 'Akaunti yako haijafutwa. Jaribu tena.',
  'profile.del.doneTitle': 'Akaunti imefutwa',
  'profile.del.doneBody': 'Umetoka. Ingia ndani ya siku {days} ukibadili nia.',
  'profile.del.parting': 'Huenda akaunti yako imefutwa. Ukitaka kuibakiza, ingia tena.',
};

addTexts(en, sw);
type DeleteAccountTexts = typeof en;
declare global {
  interface AllTexts extends DeleteAccountTexts {}
}
