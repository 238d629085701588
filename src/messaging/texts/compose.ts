import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'chat.compose.GROUP': 'New group',
  'chat.compose.DIRECT': 'Message one person',
  'chat.compose.ANNOUNCEMENT': 'Announcement',
  'chat.area.COUNTY': 'County',
  'chat.area.CONSTITUENCY': 'Constituency',
  'chat.area.WARD': 'Ward',
  'chat.area.CENTRE': 'Centre',
  'chat.area.STATION': 'Station',
  'chat.createGroup': 'Create group',
  'chat.sendEveryone': 'Send to everyone',
  'chat.sendAreas.one': 'Send to {count} area',
  'chat.sendAreas.other': 'Send to {count} areas',
  'chat.name': 'Name',
  'chat.title': 'Title',
  'chat.groupPlaceholder': 'e.g. Kilimani agents',
  'chat.titlePlaceholder': 'e.g. Rally on Saturday',
  'chat.to': 'To',
  'chat.everyone': 'Everyone',
  'chat.noAreas': 'You have no areas yet. Ask an admin.',
  'chat.firstMessage': 'First message',
  'chat.writeYourMessage': 'Write your message…',
  'chat.announceHint': 'Members can read it and reply privately.',
  'chat.toOrgPrivate': 'To {org} · private to you',
  'chat.onlyYouAndStaff': 'Only you and their staff see it.',
  'chat.subject': 'Subject',
  'chat.subjectPlaceholder': 'e.g. The AGM',
  'chat.neverWrite': 'Never write your password, a receipt code or how you voted.',
  'chat.appProblem': 'A problem with the app? Ask for help',
} as const;

const sw: TranslationOf<typeof en> = {
  'chat.compose.GROUP': 'Kikundi kipya',
  'chat.compose.DIRECT': 'Andikia mtu mmoja',
  'chat.compose.ANNOUNCEMENT': 'Tangazo',
  'chat.area.COUNTY': 'Kaunti',
  'chat.area.CONSTITUENCY': 'Eneo bunge',
  'chat.area.WARD': 'Wadi',
  'chat.area.CENTRE': 'Kituo',
  'chat.area.STATION': 'Kituo cha kura',
  'chat.createGroup': 'Unda kikundi',
  'chat.sendEveryone': 'Tuma kwa wote',
  'chat.sendAreas.one': 'Tuma kwa eneo {count}',
  'chat.sendAreas.other': 'Tuma kwa maeneo {count}',
  'chat.name': 'Jina',
  'chat.title': 'Kichwa',
  'chat.groupPlaceholder': 'k.m. Mawakala wa Kilimani',
  'chat.titlePlaceholder': 'k.m. Mkutano wa Jumamosi',
  'chat.to': 'Kwa',
  'chat.everyone': 'Kila mtu',
  'chat.noAreas': 'Bado huna maeneo. Muulize msimamizi.',
  'chat.firstMessage': 'Ujumbe wa kwanza',
  'chat.writeYourMessage': 'Andika ujumbe wako…',
  'chat.announceHint': 'Wanachama wanaweza kulisoma na kujibu kwa faragha.',
  'chat.toOrgPrivate': 'Kwa {org} · ni siri yako',
  'chat.onlyYouAndStaff': 'Ni wewe na wafanyakazi wao pekee mnaouona.',
  'chat.subject': 'Mada',
  'chat.subjectPlaceholder': 'k.m. Mkutano mkuu',
  'chat.neverWrite': 'Usiandike kamwe nenosiri lako, msimbo wa risiti au ulivyopiga kura.',
  'chat.appProblem': 'Tatizo la programu? Omba msaada',
};

addTexts(en, sw);
type ComposeTexts = typeof en;
declare global {
  interface AllTexts extends ComposeTexts {}
}
