import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'chat.mute.8h': '8 hours',
  'chat.mute.week': '1 week',
  'chat.mute.year': '1 year',
  'chat.removeNameQ': 'Remove {name}?',
  'chat.removeBody': 'They will no longer see new messages here.',
  'chat.removeNameA11y': 'Remove {name}',
  'chat.loadThisFailed': "Couldn't load this",
  'chat.muted': 'Muted',
  'chat.alertsOn': 'Alerts on',
  'chat.unmuteHint': 'Tap to turn alerts back on',
  'chat.muteHint': 'Tap to mute',
  'chat.pinned': 'Pinned',
  'chat.nameYou': '{name} (you)',
  'chat.andMore': 'and {count} more',
  'chat.addN': 'Add {count}',
  'chat.add': 'Add',
  'chat.addPeople': 'Add people',
  'chat.resume': 'Resume (paused until {time})',
  'chat.pause24': 'Pause for 24 hours',
  'chat.reopen': 'Reopen',
  'chat.close': 'Close',
  'chat.muteFor': 'Mute for',
} as const;

const sw: TranslationOf<typeof en> = {
  'chat.mute.8h': 'Saa 8',
  'chat.mute.week': 'Wiki 1',
  'chat.mute.year': 'Mwaka 1',
  'chat.removeNameQ': 'Unataka kumwondoa {name}?',
  'chat.removeBody': 'Hataona tena ujumbe mpya hapa.',
  'chat.removeNameA11y': 'Mwondoe {name}',
  'chat.loadThisFailed': 'Hii haikupakia',
  'chat.muted': 'Imenyamazishwa',
  'chat.alertsOn': 'Arifa zimewashwa',
  'chat.unmuteHint': 'Gusa ili uwashe arifa tena',
  'chat.muteHint': 'Gusa ili unyamazishe',
  'chat.pinned': 'Zilizobandikwa',
  'chat.nameYou': '{name} (wewe)',
  'chat.andMore': 'na {count} zaidi',
  'chat.addN': 'Ongeza {count}',
  'chat.add': 'Ongeza',
  'chat.addPeople': 'Ongeza watu',
  'chat.resume': 'Endelea (imesitishwa hadi {time})',
  'chat.pause24': 'Sitisha kwa saa 24',
  'chat.reopen': 'Fungua tena',
  'chat.close': 'Funga',
  'chat.muteFor': 'Nyamazisha kwa muda wa',
};

addTexts(en, sw);
type DetailsTexts = typeof en;
declare global {
  interface AllTexts extends DetailsTexts {}
}
