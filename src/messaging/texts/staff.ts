import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'chat.startNew': 'Start new',
  'chat.show': 'Show',
  'chat.conversations': 'Conversations',
  'chat.reportedTab': 'Reported',
  'chat.nothingHere': 'Nothing here yet.',
  'chat.desk': 'Desk',
  'chat.waiting': 'Waiting',
  'chat.loadReportsFailed': "Couldn't load reports",
  'chat.nothingReported': 'Nothing reported',
  'chat.noReports': 'No messages wait for a moderator.',
  'chat.reportedBy': 'reported by {name}',
  'chat.keep': 'Keep',
} as const;

const sw: TranslationOf<typeof en> = {
  'chat.startNew': 'Anzisha mpya',
  'chat.show': 'Onyesha',
  'chat.conversations': 'Mazungumzo',
  'chat.reportedTab': 'Zilizoripotiwa',
  'chat.nothingHere': 'Bado hakuna kitu hapa.',
  'chat.desk': 'Dawati',
  'chat.waiting': 'Zinazosubiri',
  'chat.loadReportsFailed': 'Ripoti hazikupakia',
  'chat.nothingReported': 'Hakuna kilichoripotiwa',
  'chat.noReports': 'Hakuna ujumbe unaomsubiri msimamizi.',
  'chat.reportedBy': 'imeripotiwa na {name}',
  'chat.keep': 'Bakisha',
};

addTexts(en, sw);
type StaffTexts = typeof en;
declare global {
  interface AllTexts extends StaffTexts {}
}
