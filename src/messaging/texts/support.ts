import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'chat.searchMessages': 'Search messages',
  'chat.searchTickets': 'Search tickets',
  'chat.newMessageTo': 'New message to {org}',
  'chat.searchBySubject': 'Search by subject',
  'chat.searchYourConversations': 'Search your conversations',
  'chat.notInOrgBody':
    'Messages and support tickets go to the organisation you are a member of. This account is not a member of one yet.',
  'chat.repliesFrom': 'Replies come from {org}.',
  'chat.repliesFromOrQm': 'Replies come from {org} or Quillmere support.',
  'chat.allCount': 'All · {count}',
  'chat.noConversationsMatch': 'No conversations match',
  'chat.nothingWithSubject': 'Nothing with “{q}” in the subject.',
  'chat.nothingUnread': 'Nothing unread',
  'chat.readEvery': 'You have read every reply.',
  'chat.showMoreN': 'Show more ({count})',
  'chat.mostRecent': 'Your {count} most recent of {total}. Search for an older one by its subject.',
  'chat.lastFromYou': 'Last message from you',
  'chat.fromOrg': 'From {org}',
  'chat.fromStaff': 'From staff',
} as const;

const sw: TranslationOf<typeof en> = {
  'chat.searchMessages': 'Tafuta ujumbe',
  'chat.searchTickets': 'Tafuta maombi ya msaada',
  'chat.newMessageTo': 'Ujumbe mpya kwa {org}',
  'chat.searchBySubject': 'Tafuta kwa mada',
  'chat.searchYourConversations': 'Tafuta mazungumzo yako',
  'chat.notInOrgBody':
    'Ujumbe na maombi ya msaada huenda kwa shirika ambalo wewe ni mwanachama. Akaunti hii bado si mwanachama wa shirika lolote.',
  'chat.repliesFrom': 'Majibu hutoka kwa {org}.',
  'chat.repliesFromOrQm': 'Majibu hutoka kwa {org} au msaada wa Quillmere.',
  'chat.allCount': 'Zote · {count}',
  'chat.noConversationsMatch': 'Hakuna mazungumzo yanayolingana',
  'chat.nothingWithSubject': 'Hakuna yenye “{q}” kwenye mada.',
  'chat.nothingUnread': 'Hakuna ambayo hujasoma',
  'chat.readEvery': 'Umesoma kila jibu.',
  'chat.showMoreN': 'Onyesha zaidi ({count})',
  'chat.mostRecent': 'Mazungumzo yako {count} ya karibuni kati ya {total}. Tafuta ya zamani kwa mada yake.',
  'chat.lastFromYou': 'Ujumbe wa mwisho ni wako',
  'chat.fromOrg': 'Kutoka kwa {org}',
  'chat.fromStaff': 'Kutoka kwa wafanyakazi',
};

addTexts(en, sw);
type SupportTexts = typeof en;
declare global {
  interface AllTexts extends SupportTexts {}
}
