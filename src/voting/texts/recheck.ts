import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'liveness.rv.title': 'Face re-check',
  'liveness.rv.beforeBallot': 'Before your ballot',
  'liveness.rv.threeChecks': 'Three quick checks',
  'liveness.rv.line':
    'Your face, your screen lock, then your ID. Nothing is cast until you confirm on the ballot.',
  'liveness.rv.validFor': 'Valid for {min} min',
  'liveness.rv.face': 'Your face',
  'liveness.rv.id': 'Your ID',
  'liveness.rv.step.face.short': 'Face',
  'liveness.rv.step.face.desc': 'matched to your verification selfie',
  'liveness.rv.step.lock': 'Screen lock',
  'liveness.rv.step.lock.desc': "this phone's fingerprint or PIN",
  'liveness.rv.idMasked': 'ID {id}',
  'liveness.rv.skipped': 'This phone has no screen lock, so this one is skipped.',
  'liveness.rv.checking': 'Checking…',
  'liveness.rv.start': 'Start the face re-check',
  'liveness.rv.startHint': 'Opens the front camera. It captures by itself.',
  'liveness.rv.confirmLock': 'Confirm with your screen lock',
  'liveness.rv.continueId': 'Continue to your ID',
  'liveness.rv.expired': 'These checks have run out. Start them again; nothing has been cast.',
  'liveness.rv.again': 'Do these checks once more. Your choices are kept, and nothing has been cast.',

  'liveness.rv.tag.passed': 'Passed',
  'liveness.rv.tag.notHere': 'Not on this phone',
  'liveness.rv.tag.checking': 'Checking',
  'liveness.rv.tag.now': 'Now',
  'liveness.rv.tag.next': 'Next',
  'liveness.rv.tag.later': 'Later',
  'liveness.rv.say.passed': 'passed',
  'liveness.rv.say.notHere': 'not on this phone',
  'liveness.rv.say.retry': 'try again',
  'liveness.rv.say.checking': 'checking',
  'liveness.rv.say.now': 'now',
  'liveness.rv.say.next': 'next',
  'liveness.rv.say.then': 'then',

  'liveness.rv.hint.none': 'LOOKING FOR YOUR FACE',
  'liveness.rv.hint.many': 'ONLY YOUR FACE IN THE OVAL',
  'liveness.rv.hint.far': 'MOVE A LITTLE CLOSER',
  'liveness.rv.hint.turn': 'LOOK STRAIGHT AT THE SCREEN',
  'liveness.rv.hint.eyes': 'KEEP YOUR EYES OPEN',
  'liveness.rv.hint.ok': 'FACE FOUND · HOLD STILL',
  'liveness.rv.capturing': 'HOLD STILL · CAPTURING',
  'liveness.rv.capturingIn': 'HOLD STILL · CAPTURING IN {n}',
  'liveness.rv.auto': 'AUTO',
  'liveness.rv.stepChip': 'STEP 1 OF 3 · BEFORE YOUR BALLOT',
  'liveness.rv.keepInOval': 'Keep your face inside the oval',
  'liveness.rv.pills.a11y': 'Checks before your ballot',
  'liveness.rv.cancelLabel': 'Cancel the re-check',
  'liveness.rv.help':
    "Hold the phone at eye level and face a window or a lamp. Take off dark glasses. It captures by itself once your face is steady. If it doesn't match, nothing is cast.",

  'liveness.rv.err.lockCancelled': 'The screen-lock check was cancelled. Try again when you are ready.',
  'liveness.rv.err.lockFailed': 'The screen-lock check did not finish. Try again.',
  'liveness.rv.err.cameraClosed': 'The camera closed before the photo was taken. Try again.',
  'liveness.rv.err.noMatch': "Your face didn't match this time. Face a window or a lamp and try again.",
  'liveness.rv.err.network': 'The face re-check could not reach Quillmere. Try again.',
  'liveness.rv.err.allowCamera': 'Allow the camera in your phone settings to do the face re-check.',
  'liveness.rv.err.noCamera': 'No camera available on this device',

  'liveness.rv.why.title': 'Why we ask.',
  'liveness.rv.why.body':
    'A ballot opens only for the verified member. This photo is compared with the selfie from your verification; officers see that you passed, never how you vote.',
  'liveness.rv.noMatch.title': "If it doesn't match.",
  'liveness.rv.noMatch.body':
    'Nothing is cast. Face a window or a lamp, take off dark glasses and try again. Still stuck? Write to your electoral board from the election page.',
} as const;

const sw: TranslationOf<typeof en> = {
  'liveness.rv.title': 'Ukaguzi upya wa uso',
  'liveness.rv.beforeBallot': 'Kabla ya kura yako',
  'liveness.rv.threeChecks': 'Hatua tatu za haraka',
  'liveness.rv.line':
    'Uso wako, kifunga skrini, kisha kitambulisho. Hakuna kura inayopigwa hadi uthibitishe kwenye kura.',
  'liveness.rv.validFor': 'Halali kwa dakika {min}',
  'liveness.rv.face': 'Uso wako',
  'liveness.rv.id': 'Kitambulisho',
  'liveness.rv.step.face.short': 'Uso',
  'liveness.rv.step.face.desc': 'unalinganishwa na selfi ya uthibitisho wako',
  'liveness.rv.step.lock': 'Kifunga skrini',
  'liveness.rv.step.lock.desc': 'alama ya kidole au PIN ya simu hii',
  'liveness.rv.idMasked': 'Kitambulisho {id}',
  'liveness.rv.skipped': 'Simu hii haina kifunga skrini, kwa hiyo hatua hii imerukwa.',
  'liveness.rv.checking': 'Inakagua…',
  'liveness.rv.start': 'Anza ukaguzi upya wa uso',
  'liveness.rv.startHint': 'Hufungua kamera ya mbele. Inapiga picha yenyewe.',
  'liveness.rv.confirmLock': 'Thibitisha kwa kifunga skrini',
  'liveness.rv.continueId': 'Endelea kwa kitambulisho',
  'liveness.rv.again':
    'Fanya ukaguzi huu mara nyingine. Machaguo yako yamehifadhiwa, na hakuna kura iliyopigwa.',
  'liveness.rv.expired': 'Muda wa ukaguzi huu umeisha. Anza tena; hakuna kura iliyopigwa.',

  'liveness.rv.tag.passed': 'Umepita',
  'liveness.rv.tag.notHere': 'Haipo kwenye simu hii',
  'liveness.rv.tag.checking': 'Inakagua',
  'liveness.rv.tag.now': 'Sasa',
  'liveness.rv.tag.next': 'Inayofuata',
  'liveness.rv.tag.later': 'Baadaye',
  'liveness.rv.say.passed': 'umepita',
  'liveness.rv.say.notHere': 'haipo kwenye simu hii',
  'liveness.rv.say.retry': 'jaribu tena',
  'liveness.rv.say.checking': 'inakagua',
  'liveness.rv.say.now': 'sasa',
  'liveness.rv.say.next': 'inayofuata',
  'liveness.rv.say.then': 'kisha',

  'liveness.rv.hint.none': 'TUNATAFUTA USO WAKO',
  'liveness.rv.hint.many': 'USO WAKO PEKEE KWENYE DUARA',
  'liveness.rv.hint.far': 'SOGEA KARIBU KIDOGO',
  'liveness.rv.hint.turn': 'TAZAMA SKRINI MOJA KWA MOJA',
  'liveness.rv.hint.eyes': 'FUMBUA MACHO',
  'liveness.rv.hint.ok': 'USO UMEONEKANA · TULIA',
  'liveness.rv.capturing': 'TULIA · INAPIGA PICHA',
  'liveness.rv.capturingIn': 'TULIA · INAPIGA PICHA BAADA YA {n}',
  'liveness.rv.auto': 'AUTO',
  'liveness.rv.stepChip': 'HATUA 1 KATI YA 3 · KABLA YA KURA YAKO',
  'liveness.rv.keepInOval': 'Weka uso wako ndani ya duara',
  'liveness.rv.pills.a11y': 'Ukaguzi kabla ya kura yako',
  'liveness.rv.cancelLabel': 'Ghairi ukaguzi',
  'liveness.rv.help':
    'Shika simu usawa wa macho na uelekee dirisha au taa. Vua miwani meusi. Inapiga picha yenyewe uso wako ukitulia. Usipolingana, hakuna kura inayopigwa.',

  'liveness.rv.err.lockCancelled': 'Ukaguzi wa kifunga skrini umeghairiwa. Jaribu tena ukiwa tayari.',
  'liveness.rv.err.lockFailed': 'Ukaguzi wa kifunga skrini haukukamilika. Jaribu tena.',
  'liveness.rv.err.cameraClosed': 'Kamera ilifungwa kabla picha kupigwa. Jaribu tena.',
  'liveness.rv.err.noMatch': 'Uso wako haukulingana safari hii. Elekea dirisha au taa kisha jaribu tena.',
  'liveness.rv.err.network': 'Ukaguzi upya wa uso haukufika Quillmere. Jaribu tena.',
  'liveness.rv.err.allowCamera': 'Ruhusu kamera kwenye mipangilio ya simu ili ufanye ukaguzi upya wa uso.',
  'liveness.rv.err.noCamera': 'Hakuna kamera kwenye kifaa hiki',

  'liveness.rv.why.title': 'Kwa nini tunauliza.',
  'liveness.rv.why.body':
    'Kura hufunguka kwa mwanachama aliyethibitishwa pekee. Picha hii inalinganishwa na selfi ya uthibitisho wako; maafisa wanaona kuwa umepita, kamwe si jinsi unavyopiga kura.',
  'liveness.rv.noMatch.title': 'Usipolingana.',
  'liveness.rv.noMatch.body':
    'Hakuna kura inayopigwa. Elekea dirisha au taa, vua miwani meusi kisha jaribu tena. Bado umekwama? Andikia bodi yako ya uchaguzi kutoka ukurasa wa uchaguzi.',
};

addTexts(en, sw);
type RecheckTexts = typeof en;
declare global {
  interface AllTexts extends RecheckTexts {}
}
