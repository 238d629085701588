import {addTexts, type TranslationOf} from '../../i18n';

/** Texts for picking where a member lives and votes. */
const en = {
  'auth.place.county': 'County',
  'auth.place.constituency': 'Constituency',
  'auth.place.ward': 'Ward',
  'auth.place.subCounty': 'Sub-county',
  'auth.place.location': 'Location',
  'auth.place.subLocation': 'Sub-location',
  'auth.place.yourCounty': 'Your county',
  'auth.place.yourConstituency': 'Your constituency',
  'auth.place.yourWard': 'Your ward',
  'auth.place.chooseCounty': 'Choose your county',
  'auth.place.chooseConstituency': 'Choose your constituency',
  'auth.place.chooseWard': 'Choose your ward',
  'auth.place.countyFirst': 'Choose the county first',
  'auth.place.constituencyFirst': 'Choose the constituency first',
  'auth.place.search': 'Search by name',
  'auth.place.noMatch': 'Nothing with that name. Check the spelling.',

  'auth.pick.loading': 'Loading the list',
  'auth.pick.failed': "Couldn't load the list. Check your connection.",
  'auth.pick.empty': 'No list here yet.',
  'auth.pick.typeInstead': 'Type it instead',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.place.county': 'Kaunti',
  'auth.place.constituency': 'Eneo bunge',
  'auth.place.ward': 'Wadi',
  'auth.place.subCounty': 'Kaunti ndogo',
  'auth.place.location': 'Lokesheni',
  'auth.place.subLocation': 'Lokesheni ndogo',
  'auth.place.yourCounty': 'Kaunti yako',
  'auth.place.yourConstituency': 'Eneo bunge lako',
  'auth.place.yourWard': 'Wadi yako',
  'auth.place.chooseCounty': 'Chagua kaunti yako',
  'auth.place.chooseConstituency': 'Chagua eneo bunge lako',
  'auth.place.chooseWard': 'Chagua wadi yako',
  'auth.place.countyFirst': 'Chagua kaunti kwanza',
  'auth.place.constituencyFirst': 'Chagua eneo bunge kwanza',
  'auth.place.search': 'Tafuta kwa jina',
  'auth.place.noMatch': 'Hakuna kitu chenye jina hilo. Angalia tahajia.',

  'auth.pick.loading': 'Orodha inapakia',
  'auth.pick.failed': 'Orodha haikupakia. Angalia mtandao wako.',
  'auth.pick.empty': 'Bado hakuna orodha hapa.',
  'auth.pick.typeInstead': 'Andika badala yake',
};

addTexts(en, sw);
type PlaceTexts = typeof en;
declare global {
  interface AllTexts extends PlaceTexts {}
}
