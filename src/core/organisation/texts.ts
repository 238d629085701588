import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'home.logoOf': '{name} logo',
} as const;

const sw: TranslationOf<typeof en> = {
  'home.logoOf': 'Nembo ya {name}',
};

addTexts(en, sw);
type OrganisationTexts = typeof en;
declare global {
  interface AllTexts extends OrganisationTexts {}
}
