import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'profile.header.a11y': '{name}, {status}. Open your profile',
  'profile.header.yourProfile': 'Your profile',
  'profile.header.yourAccount': 'Your account',

  'profile.voterNo': 'Voter no.',
  'profile.noOrgBody':
    'When an organisation adds you as a member, it appears here with your membership number.',

  'profile.things': 'Your things',
  'profile.receipts': 'Your receipts',
  'profile.receipts.codes': 'Codes for the ballots you cast',
  'profile.receipts.cast.one': '{count} ballot cast',
  'profile.receipts.cast.other': '{count} ballots cast',
  'profile.id.verifiedOnSteps': 'Verified {date} · your steps',
  'profile.id.verifiedSteps': 'Verified · your steps',
  'profile.id.sentOnSteps': 'Sent {date} · your steps',
  'profile.id.inReviewSteps': 'In review · your steps',
  'profile.id.notAcceptedRedo': 'Not accepted · do it again',
  'profile.id.notVerifiedNeeded': 'Not verified yet · needed to vote',
  'profile.messages': 'Messages and support',
  'profile.messagesSub': 'Conversations and tickets',
  'profile.messagesNew': '{count} new',
  'profile.personalSub': 'Name, ID, date of birth',

  'profile.notifications': 'Notifications',
  'profile.notif.ballots': 'Ballots opening and closing',
  'profile.notif.ballotsSub': 'Every election you are on the roll for',
  'profile.notif.messages': 'Messages from my organisation',
  'profile.notif.messagesSub': 'Replies to your messages and tickets',
  'profile.notif.receipt': 'Receipt counted',
  'profile.notif.receiptSub': 'When a ballot you cast is counted',
  'profile.notif.sms': 'SMS notices',
  'profile.notif.smsSub': 'Sign-in codes and polling-day reminders',
  'profile.notif.note':
    'This app cannot save these choices yet. SMS carries codes and notices only, never a ballot.',

  'profile.security': 'Security',
  'profile.changePassword': 'Change password',
  'profile.changePasswordSub': 'You need your current password',
  'profile.thisPhone': 'This phone',
  'profile.appVersion': 'App {version}',
  'profile.thisPhoneA11y': 'this phone. App {version}',
  'profile.others.title': 'Sign out other devices',
  'profile.others.sub': 'Ends every other session',
  'profile.others.body':
    'Ends every saved session for your account. Other phones and browsers must sign in again. This phone stays signed in until its current session runs out, then asks you to sign in again too.',
  'profile.others.confirm': 'Sign out others',
  'profile.others.doneTitle': 'Done',
  'profile.others.done': 'Other sessions have been signed out.',
  'profile.others.notDone': 'Not done',
  'profile.others.failed': 'Failed to sign out other sessions',

  'profile.thisApp': 'This app',
  'profile.version': 'Version {version}',
  'profile.versionA11y': 'App version {version}, build {code}. Check for updates',
  'profile.checkUpdates': 'Check for updates',
  'profile.updatesFromPlay': 'Updates come from Google Play',
  'profile.buildLine': '{checked} · build {code}',
  'profile.checked.last': 'Last checked {when} {time}',
  'profile.checked.today': 'today',
  'profile.checked.never': 'Not checked yet',
  'profile.updates.title': 'Updates',
  'profile.updates.fromPlay': 'Quillmere updates come from Google Play.',
  'profile.updates.couldNotCheck': 'Could not check',
  'profile.updates.couldNotReach':
    'We could not reach the update server. Check your connection and try again.',
  'profile.updates.upToDate': 'Up to date',
  'profile.updates.latest': "You're on the latest version.",

  'profile.yourAccount': 'Your account',
  'profile.del.button': 'Delete my account',
  'profile.del.erasedAfter': 'Erased after {days} days',
  'profile.independent': 'Quillmere is independent of the IEBC and the ORPP.',

  'profile.pw.current': 'Current password',
  'profile.pw.new': 'New password',
  'profile.pw.min': 'At least 8 characters.',
  'profile.pw.confirm': 'Confirm new password',
  'profile.pw.mismatch': 'The two new passwords do not match.',
  'profile.pw.failed': 'Could not change your password.',
  'profile.pw.changed': 'Password changed',
  'profile.pw.changedBody':
    'Use your new password the next time you sign in. We are also sending you an email about the change.',
} as const;

const sw: TranslationOf<typeof en> = {
  'profile.header.a11y': '{name}, {status}. Fungua wasifu wako',
  'profile.header.yourProfile': 'Wasifu wako',
  'profile.header.yourAccount': 'Akaunti yako',

  'profile.voterNo': 'Nambari ya mpiga kura',
  'profile.noOrgBody':
    'Shirika likikuongeza kama mwanachama, litaonekana hapa pamoja na nambari yako ya uanachama.',

  'profile.things': 'Vitu vyako',
  'profile.receipts': 'Risiti zako',
  'profile.receipts.codes': 'Misimbo ya kura ulizopiga',
  'profile.receipts.cast.one': 'Kura {count} imepigwa',
  'profile.receipts.cast.other': 'Kura {count} zimepigwa',
  'profile.id.verifiedOnSteps': 'Imethibitishwa {date} · hatua zako',
  'profile.id.verifiedSteps': 'Imethibitishwa · hatua zako',
  'profile.id.sentOnSteps': 'Imetumwa {date} · hatua zako',
  'profile.id.inReviewSteps': 'Inakaguliwa · hatua zako',
  'profile.id.notAcceptedRedo': 'Haikukubaliwa · fanya tena',
  'profile.id.notVerifiedNeeded': 'Bado haijathibitishwa · inahitajika ili upige kura',
  'profile.messages': 'Ujumbe na msaada',
  'profile.messagesSub': 'Mazungumzo na maombi ya msaada',
  'profile.messagesNew': 'Mpya {count}',
  'profile.personalSub': 'Jina, kitambulisho, tarehe ya kuzaliwa',

  'profile.notifications': 'Arifa',
  'profile.notif.ballots': 'Kura kufunguliwa na kufungwa',
  'profile.notif.ballotsSub': 'Kila uchaguzi ambao umo kwenye orodha yake',
  'profile.notif.messages': 'Ujumbe kutoka kwa shirika langu',
  'profile.notif.messagesSub': 'Majibu ya ujumbe na maombi yako ya msaada',
  'profile.notif.receipt': 'Risiti imehesabiwa',
  'profile.notif.receiptSub': 'Kura uliyopiga ikihesabiwa',
  'profile.notif.sms': 'Taarifa za SMS',
  'profile.notif.smsSub': 'Nambari za kuingia na vikumbusho vya siku ya kura',
  'profile.notif.note':
    'Programu hii bado haiwezi kuhifadhi chaguo hizi. SMS hubeba nambari na taarifa tu, kamwe si kura.',

  'profile.security': 'Usalama',
  'profile.changePassword': 'Badilisha nenosiri',
  'profile.changePasswordSub': 'Unahitaji nenosiri lako la sasa',
  'profile.thisPhone': 'Simu hii',
  'profile.appVersion': 'Programu {version}',
  'profile.thisPhoneA11y': 'simu hii. Programu {version}',
  'profile.others.title': 'Toka kwenye vifaa vingine',
  'profile.others.sub': 'Vifaa vingine vitahitaji kuingia tena',
  'profile.others.body':
    'Inamaliza kila kipindi kilichohifadhiwa cha akaunti yako. Simu na vivinjari vingine vitalazimika kuingia tena. Simu hii itabaki imeingia hadi kipindi chake cha sasa kiishe, kisha itakuomba uingie tena pia.',
  'profile.others.confirm': 'Toka kwenye vingine',
  'profile.others.doneTitle': 'Imekamilika',
  'profile.others.done': 'Vipindi vingine vimefungwa.',
  'profile.others.notDone': 'Haijafanyika',
  'profile.others.failed': 'Imeshindwa kufunga vipindi vingine',

  'profile.thisApp': 'Programu hii',
  'profile.version': 'Toleo {version}',
  'profile.versionA11y': 'Toleo la programu {version}, nambari {code}. Angalia masasisho',
  'profile.checkUpdates': 'Angalia masasisho',
  'profile.updatesFromPlay': 'Masasisho yanatoka Google Play',
  'profile.buildLine': '{checked} · nambari ya toleo {code}',
  'profile.checked.last': 'Iliangaliwa mwisho {when} {time}',
  'profile.checked.today': 'leo',
  'profile.checked.never': 'Bado haijaangaliwa',
  'profile.updates.title': 'Masasisho',
  'profile.updates.fromPlay': 'Masasisho ya Quillmere yanatoka Google Play.',
  'profile.updates.couldNotCheck': 'Imeshindwa kuangalia',
  'profile.updates.couldNotReach':
    'Hatukuweza kufikia seva ya masasisho. Angalia mtandao wako kisha ujaribu tena.',
  'profile.updates.upToDate': 'Hakuna sasisho jipya',
  'profile.updates.latest': 'Unatumia toleo jipya zaidi.',

  'profile.yourAccount': 'Akaunti yako',
  'profile.del.button': 'Futa akaunti yangu',
  'profile.del.erasedAfter': 'Inafutwa baada ya siku {days}',
  'profile.independent': 'Quillmere ni huru, haihusiani na IEBC wala ORPP.',

  'profile.pw.current': 'Nenosiri la sasa',
  'profile.pw.new': 'Nenosiri jipya',
  'profile.pw.min': 'Angalau herufi 8.',
  'profile.pw.confirm': 'Thibitisha nenosiri jipya',
  'profile.pw.mismatch': 'Manenosiri mawili mapya hayalingani.',
  'profile.pw.failed': 'Imeshindwa kubadilisha nenosiri lako.',
  'profile.pw.changed': 'Nenosiri limebadilishwa',
  'profile.pw.changedBody':
    'Tumia nenosiri lako jipya utakapoingia tena. Pia tunakutumia barua pepe kuhusu mabadiliko haya.',
};

addTexts(en, sw);
type SettingsTexts = typeof en;
declare global {
  interface AllTexts extends SettingsTexts {}
}
