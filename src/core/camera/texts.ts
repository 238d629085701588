import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'kyc.ui.liveDown':
    'The live check is not answering right now. {what} and take the photo yourself: it is still checked when it is sent.',
  'kyc.ui.liveRefused':
    'The live check does not accept your card. {what} and take the photo yourself: it is still checked when it is sent.',
  'kyc.ui.liveSlow':
    'Taking a while? {what} and take the photo yourself: it is still checked when it is sent.',
  'phone.cameraOff': 'The camera is off for Quillmere',
  'phone.cameraOffBody': 'Turn on the camera for Quillmere in your phone settings, then come back.',
  'phone.cameraTaken': 'The camera does not open. Close other apps that use it.',
  'phone.microphoneOff': 'The microphone is off for Quillmere',
  'phone.microphoneOffBody': 'Turn on the microphone for Quillmere in your phone settings, then come back.',
  'phone.openSettings': 'Open settings',
  'phone.mayBeFull': 'The phone may be full.',
  'kyc.ui.takePhoto': 'Take the photo',
  'kyc.ui.gotIt': 'Got it',
  'liveness.loading': 'Loading the check · {left} MB left',
  'liveness.loading.retry': 'The connection is weak. Loading goes on by itself · {left} MB left',
  'liveness.preparing': 'Getting ready…',
} as const;

const sw: TranslationOf<typeof en> = {
  'kyc.ui.liveDown':
    'Ukaguzi wa moja kwa moja haujibu kwa sasa. {what} kisha upige picha mwenyewe: bado inakaguliwa ikitumwa.',
  'kyc.ui.liveRefused':
    'Ukaguzi wa moja kwa moja haukubali kadi yako. {what} kisha upige picha mwenyewe: bado inakaguliwa ikitumwa.',
  'kyc.ui.liveSlow': 'Inachukua muda? {what} kisha upige picha mwenyewe: bado inakaguliwa ikitumwa.',
  'phone.cameraOff': 'Kamera imezimwa kwa Quillmere',
  'phone.cameraOffBody': 'Washa kamera kwa Quillmere kwenye mipangilio ya simu yako, kisha urudi.',
  'phone.cameraTaken': 'Kamera haifunguki. Funga programu nyingine zinazoitumia.',
  'phone.microphoneOff': 'Maikrofoni imezimwa kwa Quillmere',
  'phone.microphoneOffBody': 'Washa maikrofoni kwa Quillmere kwenye mipangilio ya simu yako, kisha urudi.',
  'phone.openSettings': 'Fungua mipangilio',
  'phone.mayBeFull': 'Huenda simu imejaa.',
  'kyc.ui.takePhoto': 'Piga picha',
  'kyc.ui.gotIt': 'Nimeelewa',
  'liveness.loading': 'Inapakia ukaguzi · MB {left} zimebaki',
  'liveness.loading.retry': 'Mtandao ni dhaifu. Inaendelea kupakia yenyewe · MB {left} zimebaki',
  'liveness.preparing': 'Inajiandaa…',
};

addTexts(en, sw);
type CameraTexts = typeof en;
declare global {
  interface AllTexts extends CameraTexts {}
}
