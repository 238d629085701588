import {addTexts, type TextsLike} from '../../i18n';

const en = {
  'kyc.ui.liveDown':
    'The live check is not answering right now. {what} and take the photo yourself: it is still checked when it is sent.',
  'kyc.ui.liveRefused':
    'The live check does not accept your card. {what} and take the photo yourself: it is still checked when it is sent.',
  'kyc.ui.liveSlow':
    'Taking a while? {what} and take the photo yourself: it is still checked when it is sent.',
  'kyc.ui.takePhoto': 'Take the photo',
  'kyc.ui.takeAnew':
    'Photograph both sides again by daylight, away from lamps, with the card lying flat. If it still cannot be read, ask an officer of your organisation for help.',
  'kyc.ui.takeAnewAction': 'Photograph both sides again',
  'kyc.ui.live': 'LIVE',
  'kyc.ui.finger': 'A fingerprint',
  'kyc.ui.fingerDone': 'A fingerprint with a tick: set up',
  'kyc.ui.gotIt': 'Got it',
} as const;

const sw: TextsLike<typeof en> = {
  'kyc.ui.liveDown':
    'Ukaguzi wa moja kwa moja haujibu kwa sasa. {what} kisha upige picha mwenyewe: bado inakaguliwa ikitumwa.',
  'kyc.ui.liveRefused':
    'Ukaguzi wa moja kwa moja haukubali kadi yako. {what} kisha upige picha mwenyewe: bado inakaguliwa ikitumwa.',
  'kyc.ui.liveSlow': 'Inachukua muda? {what} kisha upige picha mwenyewe: bado inakaguliwa ikitumwa.',
  'kyc.ui.takePhoto': 'Piga picha',
  'kyc.ui.takeAnew':
    'Piga picha za pande zote mbili tena kwa mwanga wa mchana, mbali na taa, kadi ikiwa imelala. Ikiwa bado haisomeki, omba msaada kwa afisa wa shirika lako.',
  'kyc.ui.takeAnewAction': 'Piga picha pande zote mbili tena',
  'kyc.ui.live': 'MUBASHARA',
  'kyc.ui.finger': 'Alama ya kidole',
  'kyc.ui.fingerDone': 'Alama ya kidole yenye tiki: imewekwa',
  'kyc.ui.gotIt': 'Nimeelewa',
};

addTexts(en, sw);
type CaptureTexts = typeof en;
declare global {
  interface AllTexts extends CaptureTexts {}
}
