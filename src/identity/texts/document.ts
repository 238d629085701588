import {addTexts, type TranslationOf} from '../../i18n';

/** Texts for photographing the ID card. What is shown in capitals over the camera is written in capitals. */
const en = {
  'kyc.doc.allowTitle': 'Allow the camera',
  'kyc.doc.allowBody': 'Quillmere needs the camera to photograph the front and back of your ID card.',
  'kyc.doc.allowAction': 'Allow camera',
  'kyc.doc.noCameraTitle': 'No camera found',
  'kyc.doc.noCameraBody': 'This phone needs a back camera to photograph your ID card.',

  'kyc.doc.front': 'Front',
  'kyc.doc.back': 'Back',
  'kyc.doc.backCode': 'Back · code lines',
  'kyc.doc.frontFound': 'Front · card found',
  'kyc.doc.fitFront': 'Fit the front of your card inside the frame.',
  'kyc.doc.fitBack': 'Turn your card over. Fit the back inside the frame.',
  'kyc.doc.live.capturing': 'HOLD STILL · CAPTURING',
  'kyc.doc.live.codeFound': 'CODE LINES FOUND · HOLD STILL',
  'kyc.doc.liveChecks': 'Live checks',
  'kyc.doc.chk.edges': 'Four edges',
  'kyc.doc.chk.codeLines': 'Code lines read',
  'kyc.doc.chk.sharp': 'Text sharp',
  'kyc.doc.chk.glare': 'No glare',
  'kyc.doc.chk.screen': 'Not a screen',
  'kyc.doc.ringCaption': 'Captures once the code lines can be read',
  'kyc.doc.liveDown':
    'The live check is not answering right now. Fit the card inside the frame, with no glare, and take the photo yourself.',
  'kyc.doc.liveRefused':
    'The live check does not accept your card. Fit it inside the frame, with no glare, and take the photo yourself.',
  'kyc.doc.skip': 'Skip',
  'kyc.doc.skipA11y': 'Skip the back and continue to the selfie',
  'kyc.doc.skipRescanA11y': 'Skip the back and use the photo of the front',
  'kyc.doc.turnOver': 'Turn your card over',
  'kyc.doc.scanningIn': 'Scanning the back in {s} s',
  'kyc.doc.scanNow': 'Ready — scan now',

  'kyc.doc.captureFailed': 'Capture failed',
  'kyc.doc.needFront': 'Please capture the front of your document',
  'kyc.doc.notGenuine':
    "That photo didn't pass the card check: it does not look like a genuine ID card. Trying again…",
  'kyc.doc.keptAnyway':
    'The card check did not recognise this photo. You can go on with it: Quillmere checks it again, and an officer decides.',

  'kyc.doc.frontCaptured': 'Front captured',
  'kyc.doc.backCaptured': 'Back captured',
  'kyc.doc.frontOfCard': 'Front of your ID card',
  'kyc.doc.backOfCard': 'Back of your ID card',
  'kyc.doc.checkingPhoto': 'Checking the photo…',
  'kyc.doc.photoPassed': 'Photo check passed',
  'kyc.doc.retake': 'Retake',
  'kyc.doc.retakeFront': 'Retake the front',
  'kyc.doc.retakeBack': 'Retake the back',
  'kyc.doc.readingCode': 'Reading the code lines on this phone',
  'kyc.doc.panelNote': 'Quillmere reads your photos again and compares.',
  'kyc.doc.unread':
    'This phone could not read the code lines. You can go on: Quillmere reads them from your photo.',
  'kyc.doc.mismatchId': 'The ID number on this card ({card}) is not the one on your account ({account}).',
  'kyc.doc.mismatchDob': 'The date of birth on this card is not the one on your account.',
  'kyc.doc.mismatchHelp':
    'If your details are wrong, correct them in step 1; if this is not your card, retake it with yours. Quillmere compares the two either way.',
  'kyc.doc.whoSees': 'Your organisation’s officers see these photos when they review you.',
  'kyc.doc.opensAfterFront': 'Opens once the front is captured.',
  'kyc.doc.toSelfie': 'Continue to selfie',
  'kyc.doc.useThese': 'Use these photos',

  'kyc.doc.help.title': 'For a clean read',
  'kyc.doc.help.1s': 'Flat and dark.',
  'kyc.doc.help.1t': 'Lay the card on a flat, dark surface, with all of its text in view.',
  'kyc.doc.help.2s': 'No glare.',
  'kyc.doc.help.2t': 'Turn away from lamps and windows until no light shines off the card.',
  'kyc.doc.help.3s': 'No button.',
  'kyc.doc.help.3t': 'The photo is taken by itself once the card is whole and sharp.',
  'kyc.doc.help.4s': 'Who sees them.',
  'kyc.doc.help.4t': 'Your organisation’s officers, when they review your identity.',
} as const;

const sw: TranslationOf<typeof en> = {
  'kyc.doc.allowTitle': 'Ruhusu kamera',
  'kyc.doc.allowBody': 'Quillmere inahitaji kamera ili kupiga picha ya mbele na nyuma ya kitambulisho chako.',
  'kyc.doc.allowAction': 'Ruhusu kamera',
  'kyc.doc.noCameraTitle': 'Hakuna kamera',
  'kyc.doc.noCameraBody': 'Simu hii inahitaji kamera ya nyuma ili kupiga picha ya kitambulisho chako.',

  'kyc.doc.front': 'Mbele',
  'kyc.doc.back': 'Nyuma',
  'kyc.doc.backCode': 'Nyuma · msimbo',
  'kyc.doc.frontFound': 'Mbele · kadi imeonekana',
  'kyc.doc.fitFront': 'Weka upande wa mbele wa kadi ndani ya fremu.',
  'kyc.doc.fitBack': 'Geuza kadi yako. Weka upande wa nyuma ndani ya fremu.',
  'kyc.doc.live.capturing': 'TULIA · INAPIGA PICHA',
  'kyc.doc.live.codeFound': 'MSIMBO UMEONEKANA · TULIA',
  'kyc.doc.liveChecks': 'Ukaguzi wa moja kwa moja',
  // Short, to fit into two rows over the camera's picture: a third row would cover the card.
  'kyc.doc.chk.edges': 'Pembe nne',
  'kyc.doc.chk.codeLines': 'Msimbo umesomwa',
  'kyc.doc.chk.sharp': 'Inasomeka',
  'kyc.doc.chk.glare': 'Bila mng’ao',
  'kyc.doc.chk.screen': 'Si skrini',
  'kyc.doc.ringCaption': 'Inapiga picha mistari ya msimbo ikisomeka',
  'kyc.doc.liveDown':
    'Ukaguzi wa moja kwa moja haujibu kwa sasa. Weka kadi ndani ya fremu, bila mng’ao, kisha upige picha mwenyewe.',
  'kyc.doc.liveRefused':
    'Ukaguzi wa moja kwa moja haukubali kadi yako. Iweke ndani ya fremu, bila mng’ao, kisha upige picha mwenyewe.',
  'kyc.doc.skip': 'Ruka',
  'kyc.doc.skipA11y': 'Ruka upande wa nyuma na uendelee kwenye selfi',
  'kyc.doc.skipRescanA11y': 'Ruka upande wa nyuma na utumie picha ya mbele',
  'kyc.doc.turnOver': 'Geuza kadi yako',
  'kyc.doc.scanningIn': 'Upande wa nyuma baada ya sekunde {s}',
  'kyc.doc.scanNow': 'Tayari — piga picha sasa',

  'kyc.doc.captureFailed': 'Picha haikupigwa',
  'kyc.doc.needFront': 'Tafadhali piga picha ya mbele ya kitambulisho chako',
  'kyc.doc.notGenuine': 'Picha hiyo haikupita ukaguzi: haionekani kuwa kitambulisho halisi. Inajaribu tena…',
  'kyc.doc.keptAnyway':
    'Ukaguzi haukuitambua picha hii. Unaweza kuendelea nayo: Quillmere inaikagua tena, na afisa anaamua.',

  'kyc.doc.frontCaptured': 'Mbele imepigwa picha',
  'kyc.doc.backCaptured': 'Nyuma imepigwa picha',
  'kyc.doc.frontOfCard': 'Mbele ya kitambulisho chako',
  'kyc.doc.backOfCard': 'Nyuma ya kitambulisho chako',
  'kyc.doc.checkingPhoto': 'Inakagua picha…',
  'kyc.doc.photoPassed': 'Picha imepita ukaguzi',
  'kyc.doc.retake': 'Piga tena',
  'kyc.doc.retakeFront': 'Piga picha ya mbele tena',
  'kyc.doc.retakeBack': 'Piga picha ya nyuma tena',
  'kyc.doc.readingCode': 'Inasoma mistari ya msimbo kwenye simu hii',
  'kyc.doc.panelNote': 'Quillmere inasoma picha zako tena na kulinganisha.',
  'kyc.doc.unread':
    'Simu hii haikuweza kusoma mistari ya msimbo. Unaweza kuendelea: Quillmere inaisoma kwenye picha yako.',
  'kyc.doc.mismatchId':
    'Nambari ya kitambulisho kwenye kadi hii ({card}) si ile iliyo kwenye akaunti yako ({account}).',
  'kyc.doc.mismatchDob': 'Tarehe ya kuzaliwa kwenye kadi hii si ile iliyo kwenye akaunti yako.',
  'kyc.doc.mismatchHelp':
    'Ikiwa taarifa zako si sahihi, zirekebishe katika hatua ya 1; ikiwa hii si kadi yako, piga picha ya kadi yako. Quillmere inalinganisha zote mbili kwa vyovyote.',
  'kyc.doc.whoSees': 'Maafisa wa shirika lako wanaona picha hizi wanapokukagua.',
  'kyc.doc.opensAfterFront': 'Inafunguka upande wa mbele ukishapigwa picha.',
  'kyc.doc.toSelfie': 'Endelea kwenye selfi',
  'kyc.doc.useThese': 'Tumia picha hizi',

  'kyc.doc.help.title': 'Ili isomeke vizuri',
  'kyc.doc.help.1s': 'Tambarare, rangi nyeusi.',
  'kyc.doc.help.1t': 'Weka kadi mahali tambarare penye rangi nyeusi, maandishi yote yakionekana.',
  'kyc.doc.help.2s': 'Bila mng’ao.',
  'kyc.doc.help.2t': 'Jiepushe na taa na madirisha hadi mwanga usiakisi kwenye kadi.',
  'kyc.doc.help.3s': 'Hakuna kitufe.',
  'kyc.doc.help.3t': 'Picha inapigwa yenyewe kadi ikionekana yote na ikiwa wazi.',
  'kyc.doc.help.4s': 'Nani anaziona.',
  'kyc.doc.help.4t': 'Maafisa wa shirika lako, wanapokagua utambulisho wako.',
};

addTexts(en, sw);
type DocumentTexts = typeof en;
declare global {
  interface AllTexts extends DocumentTexts {}
}
