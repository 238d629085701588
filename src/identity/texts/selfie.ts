import {addTexts, type TranslationOf} from '../../i18n';

/** Texts for the selfie with the ID card. Other screens whose camera looks for a face use the first four too. */
const en = {
  'liveness.perm.title': 'Allow the camera',
  'liveness.perm.action': 'Allow camera',
  'liveness.face.looking': 'Looking for your face',
  'liveness.status.tooFar': 'Bring the phone a little closer',

  'liveness.selfie.title': 'Selfie with your ID',
  'liveness.selfie.perm.body': 'Quillmere needs the camera for the selfie with your ID card.',
  'liveness.selfie.noCam.title': 'No camera found',
  'liveness.selfie.noCam.body': 'This phone needs a camera for the selfie with your ID.',
  'liveness.selfie.err.photo': 'The photo could not be taken. Hold still and try again.',

  'liveness.selfie.holdCard': 'Hold your ID card next to your face',
  'liveness.selfie.sub.default': 'Card photo towards the camera, in the box on the right.',
  'liveness.selfie.sub.back': 'Using the back camera — hold your ID in front of it.',
  'liveness.selfie.frame.faceOnly': 'Now hold your card up beside your face, photo towards the camera',
  'liveness.selfie.frame.extraFace': 'Only you and your card should be in the picture',
  'liveness.selfie.pill.taking': 'Taking the photo',
  'liveness.selfie.pill.inFrame': 'Face and card in the frame',
  'liveness.selfie.pill.ready': 'Face and card in view · hold still',
  'liveness.selfie.pill.faceOnly': 'Face found · now your card',
  'liveness.selfie.pill.tooFar': 'Come a little closer',
  'liveness.selfie.pill.extraFace': 'Only you and your card',
  'liveness.selfie.chips.a11y': 'What this phone sees',
  'liveness.selfie.chip.face': 'Your face',
  'liveness.selfie.chip.card': 'Card photo',
  'liveness.selfie.chip.still': 'Held still',
  'liveness.selfie.chip.id': 'Your ID',

  'liveness.selfie.take': 'Take the photo',
  'liveness.selfie.auto': 'Takes the photo by itself',
  'liveness.selfie.fallback.slow':
    'Taking a while? Face and card photo in the frame, then take it. Quillmere still checks it.',
  'liveness.selfie.fallback.manual':
    'Card beside your face, both in the frame, then take it. Quillmere checks it.',

  'liveness.selfie.captured': 'Selfie with ID captured',
  'liveness.selfie.after.auto':
    'This phone only checked that both faces were in view. Quillmere compares them after the upload.',
  'liveness.selfie.after.manual':
    'Taken by hand. Quillmere compares your face with the card photo after the upload.',
  'liveness.selfie.retake': 'Retake',
  'liveness.selfie.next': 'Next: liveness check',
  'liveness.selfie.movingOn': 'Moving on to liveness…',
  'liveness.selfie.continue': 'Continue to liveness',

  'liveness.selfie.help.oval.strong': 'Face in the oval,',
  'liveness.selfie.help.oval.text': 'your ID card in the box beside it, its photo towards the camera.',
  'liveness.selfie.help.auto.strong': 'No button.',
  'liveness.selfie.help.auto.text': 'It takes the photo by itself once both are in view and you hold still.',
  'liveness.selfie.help.looks.strong': 'The phone only looks.',
  'liveness.selfie.help.looks.text':
    'It checks that both faces are in view. Quillmere compares them after the upload.',
} as const;

const sw: TranslationOf<typeof en> = {
  'liveness.perm.title': 'Ruhusu kamera',
  'liveness.perm.action': 'Ruhusu kamera',
  'liveness.face.looking': 'Inatafuta uso wako',
  'liveness.status.tooFar': 'Sogeza simu karibu kidogo',

  'liveness.selfie.title': 'Selfi na kitambulisho',
  'liveness.selfie.perm.body': 'Quillmere inahitaji kamera kwa selfi yako na kitambulisho.',
  'liveness.selfie.noCam.title': 'Hakuna kamera',
  'liveness.selfie.noCam.body': 'Simu hii inahitaji kamera kwa selfi yako na kitambulisho.',
  'liveness.selfie.err.photo': 'Picha haikupigwa. Tulia kisha jaribu tena.',

  'liveness.selfie.holdCard': 'Shika kadi yako kando ya uso wako',
  'liveness.selfie.sub.default': 'Picha ya kadi ielekee kamera, ndani ya kisanduku cha kulia.',
  'liveness.selfie.sub.back': 'Inatumia kamera ya nyuma — shika kitambulisho mbele yake.',
  'liveness.selfie.frame.faceOnly': 'Sasa inua kadi yako kando ya uso wako, picha ikielekea kamera',
  'liveness.selfie.frame.extraFace': 'Uwe wewe na kadi yako tu kwenye picha',
  'liveness.selfie.pill.taking': 'Inapiga picha',
  'liveness.selfie.pill.inFrame': 'Uso na kadi ndani ya fremu',
  'liveness.selfie.pill.ready': 'Uso na kadi vinaonekana · tulia',
  'liveness.selfie.pill.faceOnly': 'Uso umeonekana · sasa kadi yako',
  'liveness.selfie.pill.tooFar': 'Sogea karibu kidogo',
  'liveness.selfie.pill.extraFace': 'Wewe na kadi yako tu',
  'liveness.selfie.chips.a11y': 'Simu hii inaona nini',
  'liveness.selfie.chip.face': 'Uso wako',
  'liveness.selfie.chip.card': 'Picha ya kadi',
  'liveness.selfie.chip.still': 'Umetulia',
  'liveness.selfie.chip.id': 'Kadi yako',

  'liveness.selfie.take': 'Piga picha',
  'liveness.selfie.auto': 'Inapiga picha yenyewe',
  'liveness.selfie.fallback.slow':
    'Inachukua muda? Weka uso na picha ya kadi kwenye fremu, kisha upige. Quillmere bado inaikagua.',
  'liveness.selfie.fallback.manual':
    'Weka kadi kando ya uso wako, vyote ndani ya fremu, kisha upige. Quillmere inaikagua.',

  'liveness.selfie.captured': 'Selfi na kitambulisho imepigwa',
  'liveness.selfie.after.auto':
    'Simu hii imekagua tu kwamba nyuso zote mbili zinaonekana. Quillmere inazilinganisha baada ya kutumwa.',
  'liveness.selfie.after.manual':
    'Umepiga mwenyewe. Quillmere inalinganisha uso wako na picha ya kadi baada ya kutumwa.',
  'liveness.selfie.retake': 'Piga tena',
  'liveness.selfie.next': 'Kinachofuata: ukaguzi wa uso',
  'liveness.selfie.movingOn': 'Inaendelea na ukaguzi wa uso…',
  'liveness.selfie.continue': 'Endelea na ukaguzi wa uso',

  'liveness.selfie.help.oval.strong': 'Uso ndani ya duara,',
  'liveness.selfie.help.oval.text': 'kadi yako ndani ya kisanduku kando yake, picha yake ikielekea kamera.',
  'liveness.selfie.help.auto.strong': 'Hakuna kitufe.',
  'liveness.selfie.help.auto.text': 'Inapiga picha yenyewe vyote vikionekana na ukitulia.',
  'liveness.selfie.help.looks.strong': 'Simu inaangalia tu.',
  'liveness.selfie.help.looks.text':
    'Inakagua kwamba nyuso zote mbili zinaonekana. Quillmere inazilinganisha baada ya kutumwa.',
};

addTexts(en, sw);
type SelfieTexts = typeof en;
declare global {
  interface AllTexts extends SelfieTexts {}
}
