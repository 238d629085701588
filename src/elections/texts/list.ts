import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'elections.list.subtitleOrg': '{org} · the elections it holds',
  'elections.list.subtitle': 'Held by the organisations you belong to',
  'elections.list.closeSearch': 'Close search',
  'elections.list.search': 'Search elections',
  'elections.list.clearSearch': 'Clear search',
  'elections.list.loadFailed': "Couldn't load elections",
  'elections.list.empty': 'No elections yet',
  'elections.list.emptyBody': 'Elections you can take part in will appear here.',
  'elections.list.noMatch': 'No elections match your search',
  'elections.list.waiting.one': '{count} is waiting for your ballot',
  'elections.list.waiting.other': '{count} are waiting for your ballot',
  'elections.list.coming': 'Coming',
  'elections.list.closed': 'Closed',
  'elections.list.footNote':
    'Closed elections keep their receipts and, once the board certifies, the results.',
  'elections.list.votingOn': 'voting {date}',
  'elections.list.opensElection': 'Opens the election',
  'elections.list.nominationsClose': 'Nominations close {when}',
} as const;

const sw: TranslationOf<typeof en> = {
  'elections.list.subtitleOrg': '{org} · chaguzi zake',
  'elections.list.subtitle': 'Za mashirika ambayo wewe ni mwanachama',
  'elections.list.closeSearch': 'Funga utafutaji',
  'elections.list.search': 'Tafuta uchaguzi',
  'elections.list.clearSearch': 'Futa utafutaji',
  'elections.list.loadFailed': 'Chaguzi hazikupakia',
  'elections.list.empty': 'Bado hakuna chaguzi',
  'elections.list.emptyBody': 'Chaguzi ambazo unaweza kushiriki zitaonekana hapa.',
  'elections.list.noMatch': 'Hakuna uchaguzi unaolingana na utafutaji wako',
  'elections.list.waiting.one': 'Uchaguzi {count} unasubiri kura yako',
  'elections.list.waiting.other': 'Chaguzi {count} zinasubiri kura yako',
  'elections.list.coming': 'Zinazokuja',
  'elections.list.closed': 'Zilizofungwa',
  'elections.list.footNote': 'Chaguzi zilizofungwa huhifadhi risiti zake na, bodi ikiidhinisha, matokeo.',
  'elections.list.votingOn': 'kura {date}',
  'elections.list.opensElection': 'Inafungua uchaguzi',
  'elections.list.nominationsClose': 'Uteuzi unafungwa {when}',
};

addTexts(en, sw);
type ElectionListTexts = typeof en;
declare global {
  interface AllTexts extends ElectionListTexts {}
}
