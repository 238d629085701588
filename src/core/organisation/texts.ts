import {addTexts, type TextsLike} from '../../i18n';

const en = {
  'home.logoOf': '{name} logo',
} as const;

const sw: TextsLike<typeof en> = {
  'home.logoOf': 'Nembo ya {name}',
};

addTexts(en, sw);
type OrganisationTexts = typeof en;
declare global {
  interface AllTexts extends OrganisationTexts {}
}
