import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'chat.people.searchFailed': 'Could not search.',
  'chat.people.placeholder': 'Name or phone',
  'chat.people.find': 'Find people',
  'chat.people.nobody': 'Nobody found.',
} as const;

const sw: TranslationOf<typeof en> = {
  'chat.people.searchFailed': 'Haikuweza kutafuta.',
  'chat.people.placeholder': 'Jina au simu',
  'chat.people.find': 'Tafuta watu',
  'chat.people.nobody': 'Hakuna aliyepatikana.',
};

addTexts(en, sw);
type PeopleTexts = typeof en;
declare global {
  interface AllTexts extends PeopleTexts {}
}
