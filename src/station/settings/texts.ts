import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'profile.officers': 'For officers',
  'profile.stationMode': 'Station mode',
  'profile.stationModeSub': 'Check members on this tablet',
} as const;

const sw: TranslationOf<typeof en> = {
  'profile.officers': 'Kwa maafisa',
  'profile.stationMode': 'Matumizi ya kituoni',
  'profile.stationModeSub': 'Kagua wanachama kwenye tableti hii',
};

addTexts(en, sw);
type OfficersTexts = typeof en;
declare global {
  interface AllTexts extends OfficersTexts {}
}
