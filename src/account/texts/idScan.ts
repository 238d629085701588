import {addTexts, type TranslationOf} from '../../i18n';

/** Photographing the ID card for the registration, and reading it. Texts over the camera's picture are in capitals. */
const en = {
  'auth.reg.allowTitle': 'Allow the camera',
  'auth.reg.allowBody':
    'Quillmere needs the camera to photograph the front and back of your national ID card.',
  'auth.reg.allowCamera': 'Allow camera',
  'auth.reg.frontTitle': 'Front of your card',
  'auth.reg.frontBody':
    "Fit the card inside the frame. It captures by itself once the edges and text are sharp — there's no button to press.",
  'auth.reg.backTitle': 'Back of your card',
  'auth.reg.backBody':
    'Fit the back inside the frame. It captures by itself as soon as the code lines at the foot can be read.',

  'auth.reg.sideFront': 'Front',
  'auth.reg.sideBack': 'Back · code lines',
  'auth.reg.sideBackA11y': 'Back, machine-readable zone',
  'auth.reg.sideCaptured': ', captured',
  'auth.reg.thumbFront': 'FRONT',
  'auth.reg.thumbBack': 'BACK · CODE LINES',
  'auth.reg.thumbA11y': '{label} of the ID card, captured',
  'auth.reg.frontCaptured': 'FRONT CAPTURED',
  'auth.reg.backCaptured': 'BACK CAPTURED',
  'auth.reg.retake': 'Retake',
  'auth.reg.turnOver': 'Turn your card over',
  'auth.reg.scanningBackIn': 'SCANNING THE BACK IN {n} S',
  'auth.reg.scanNow': 'Ready — scan now',

  'auth.reg.liveChecks': 'Live checks',
  'auth.reg.chk.card': 'CARD FOUND',
  'auth.reg.chk.edges': 'FOUR EDGES',
  'auth.reg.chk.text': 'TEXT SHARP',
  'auth.reg.chk.glare': 'NO GLARE',
  'auth.reg.chk.screen': 'NOT A SCREEN',
  'auth.reg.chk.codeLines': 'CODE LINES READ',
  'auth.reg.holdCapturing': 'HOLD STILL · CAPTURING',
  'auth.reg.codeLinesFound': 'CODE LINES FOUND · HOLD STILL',
  'auth.reg.positionFront': 'Position your ID card within the frame',
  'auth.reg.alignBack': 'Align the code lines within the frame',
  'auth.reg.photoQuality': 'Photo quality {n} percent',
  'auth.reg.liveCheckWhat': 'Fit the card inside the frame, with no glare,',
  'auth.reg.captureFailed': 'Capture failed. Please try again.',
  'auth.reg.tipsTitle': 'For a clean read',
  'auth.reg.tip1': 'Place the card on a flat, dark surface',
  'auth.reg.tip2': 'Make sure all the text is legible',
  'auth.reg.tip3': 'Avoid shadows and glare',
  'auth.reg.tip4': 'The code lines on the back must be visible',

  'auth.reg.readAgain': 'Read again',
  'auth.reg.retakeBack': 'Retake the back',
  'auth.reg.readDonePhone':
    'Read from your card · check digits verified. Continue with this read, or retake a side to read it again.',
  'auth.reg.readDoneServer':
    'Quillmere has read your card. Continue with this read, or retake a side to read it again.',
  'auth.reg.ctaContinueRead': 'Continue with this read',

  'auth.reading.title': 'Reading your card',
  'auth.reading.phoneBody':
    'Reading the code lines on the back of your card on this phone. This takes about a second.',
  'auth.reading.preparingStatus': 'Getting the photos ready',
  'auth.reading.phoneStatus': 'Reading the code lines on this phone',
  'auth.reading.phoneNote':
    'The lines at the foot of the back carry check digits, so a misread shows up at once.',
  'auth.reading.serverTitle': 'Quillmere is reading your card',
  'auth.reading.serverBody':
    "This phone couldn't read the code lines, so your photos have gone to Quillmere to read. It usually takes a few seconds.",
  'auth.reading.serverStatus': 'Quillmere is reading your photos',
  'auth.reading.serverNote':
    'Quillmere reads the code lines at the foot of the back and checks their check digits.',
  'auth.reading.fullTitle': 'Taking a closer look',
  'auth.reading.fullBody':
    'Quillmere is reading the rest of your card from the photos. This can take up to a minute. Keep the app open.',
  'auth.reading.fullStatus': 'Reading name, numbers and dates',
  'auth.reading.slow':
    'Still reading. On a slow connection this can take up to a minute — keep the app open.',
  'auth.reading.sent': 'Your photos are sent to Quillmere',
  'auth.reading.unreadable':
    "Your card couldn't be read. Retake the back with the code lines at its foot sharp and free of glare.",
  'auth.reading.unfinished': 'Reading your card did not finish. Check your connection and try again.',
  'auth.reading.photosMissing': 'Your card photos are missing. Rescan your ID card in step 2.',
  'auth.reading.photosNotSent':
    'Your card photos did not reach Quillmere. Check your connection, then tap Create account again.',
  'auth.reg.live': 'LIVE',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.reg.allowTitle': 'Ruhusu kamera',
  'auth.reg.allowBody':
    'Quillmere inahitaji kamera ili kupiga picha ya mbele na nyuma ya kitambulisho chako cha taifa.',
  'auth.reg.allowCamera': 'Ruhusu kamera',
  'auth.reg.frontTitle': 'Mbele ya kadi yako',
  'auth.reg.frontBody':
    'Weka kadi ndani ya fremu. Picha inapigwa yenyewe pembe na maandishi yakiwa wazi — hakuna kitufe cha kubonyeza.',
  'auth.reg.backTitle': 'Nyuma ya kadi yako',
  'auth.reg.backBody':
    'Weka upande wa nyuma ndani ya fremu. Picha inapigwa yenyewe mara tu mistari ya msimbo iliyo chini inaposomeka.',

  'auth.reg.sideFront': 'Mbele',
  'auth.reg.sideBack': 'Nyuma · mistari ya msimbo',
  'auth.reg.sideBackA11y': 'Nyuma, sehemu inayosomwa na mashine',
  'auth.reg.sideCaptured': ', imepigwa picha',
  'auth.reg.thumbFront': 'MBELE',
  'auth.reg.thumbBack': 'NYUMA · MISTARI YA MSIMBO',
  'auth.reg.thumbA11y': '{label} ya kitambulisho, imepigwa picha',
  'auth.reg.frontCaptured': 'MBELE IMEPIGWA PICHA',
  'auth.reg.backCaptured': 'NYUMA IMEPIGWA PICHA',
  'auth.reg.retake': 'Piga tena',
  'auth.reg.turnOver': 'Geuza kadi yako',
  'auth.reg.scanningBackIn': 'INAPIGA PICHA YA NYUMA BAADA YA SEKUNDE {n}',
  'auth.reg.scanNow': 'Tayari — piga picha sasa',

  'auth.reg.liveChecks': 'Ukaguzi wa moja kwa moja',
  'auth.reg.chk.card': 'KADI IMEONEKANA',
  'auth.reg.chk.edges': 'PEMBE NNE',
  'auth.reg.chk.text': 'MAANDISHI WAZI',
  'auth.reg.chk.glare': 'HAKUNA MNG’AO',
  'auth.reg.chk.screen': 'SI SKRINI',
  'auth.reg.chk.codeLines': 'MISTARI YA MSIMBO IMESOMWA',
  'auth.reg.holdCapturing': 'TULIA · INAPIGA PICHA',
  'auth.reg.codeLinesFound': 'MISTARI YA MSIMBO IMEONEKANA · TULIA',
  'auth.reg.positionFront': 'Weka kitambulisho chako ndani ya fremu',
  'auth.reg.alignBack': 'Weka mistari ya msimbo ndani ya fremu',
  'auth.reg.photoQuality': 'Ubora wa picha asilimia {n}',
  'auth.reg.liveCheckWhat': 'Weka kadi ndani ya fremu, bila mng’ao,',
  'auth.reg.captureFailed': 'Picha haikupigwa. Tafadhali jaribu tena.',
  'auth.reg.tipsTitle': 'Ili isomeke vizuri',
  'auth.reg.tip1': 'Weka kadi mahali tambarare penye rangi nyeusi',
  'auth.reg.tip2': 'Hakikisha maandishi yote yanasomeka',
  'auth.reg.tip3': 'Epuka vivuli na mng’ao',
  'auth.reg.tip4': 'Mistari ya msimbo iliyo nyuma lazima ionekane',

  'auth.reg.readAgain': 'Soma tena',
  'auth.reg.retakeBack': 'Piga picha ya nyuma tena',
  'auth.reg.readDonePhone':
    'Imesomwa kwenye kadi yako · tarakimu za ukaguzi zimethibitishwa. Endelea na usomaji huu, au piga upande mmoja tena ili usomwe upya.',
  'auth.reg.readDoneServer':
    'Quillmere imesoma kadi yako. Endelea na usomaji huu, au piga upande mmoja tena ili usomwe upya.',
  'auth.reg.ctaContinueRead': 'Endelea na usomaji huu',

  'auth.reading.title': 'Inasoma kadi yako',
  'auth.reading.phoneBody':
    'Inasoma mistari ya msimbo nyuma ya kadi yako kwenye simu hii. Inachukua kama sekunde moja.',
  'auth.reading.preparingStatus': 'Inatayarisha picha',
  'auth.reading.phoneStatus': 'Inasoma mistari ya msimbo kwenye simu hii',
  'auth.reading.phoneNote':
    'Mistari iliyo chini ya upande wa nyuma ina tarakimu za ukaguzi, kwa hiyo kosa la usomaji huonekana mara moja.',
  'auth.reading.serverTitle': 'Quillmere inasoma kadi yako',
  'auth.reading.serverBody':
    'Simu hii haikuweza kusoma mistari ya msimbo, kwa hiyo picha zako zimetumwa Quillmere zisomwe. Kwa kawaida inachukua sekunde chache.',
  'auth.reading.serverStatus': 'Quillmere inasoma picha zako',
  'auth.reading.serverNote':
    'Quillmere inasoma mistari ya msimbo iliyo chini ya upande wa nyuma na kukagua tarakimu zake za ukaguzi.',
  'auth.reading.fullTitle': 'Inaangalia kwa makini zaidi',
  'auth.reading.fullBody':
    'Quillmere inasoma sehemu iliyobaki ya kadi yako kutoka kwenye picha. Inaweza kuchukua hadi dakika moja. Usifunge programu.',
  'auth.reading.fullStatus': 'Inasoma jina, nambari na tarehe',
  'auth.reading.slow':
    'Bado inasoma. Kwenye mtandao wa polepole inaweza kuchukua hadi dakika moja — usifunge programu.',
  'auth.reading.sent': 'Picha zako zimetumwa Quillmere',
  'auth.reading.unreadable':
    'Kadi yako haikusomeka. Piga picha ya upande wa nyuma tena, mistari ya msimbo iliyo chini ikiwa wazi na bila mng’ao.',
  'auth.reading.unfinished': 'Usomaji wa kadi yako haukukamilika. Angalia mtandao wako kisha ujaribu tena.',
  'auth.reading.photosMissing':
    'Picha za kadi yako hazipo. Piga picha ya kitambulisho tena katika hatua ya 2.',
  'auth.reading.photosNotSent':
    'Picha za kadi yako hazikufika Quillmere. Angalia mtandao wako, kisha bonyeza Fungua akaunti tena.',
  'auth.reg.live': 'MUBASHARA',
};

addTexts(en, sw);
type IdScanTexts = typeof en;
declare global {
  interface AllTexts extends IdScanTexts {}
}
