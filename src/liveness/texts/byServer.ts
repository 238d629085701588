import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'liveness.legacy.introTitle': 'Follow a dot with your head, then say three words',
  'liveness.legacy.introBody':
    'Move slowly round the circle until every tick fills. Camera and microphone are on for this check.',
  'liveness.legacy.rotTitle': 'Follow the green dot with your head',
  'liveness.legacy.rotBody': 'Turn slowly round the circle until every tick fills.',
  'liveness.legacy.rotStatus': '{state} · {filled} OF {total} TICKS · {pct}%',
  'liveness.legacy.followDot': 'FOLLOW THE DOT',
  'liveness.legacy.cantSee': 'WE CAN’T SEE YOUR FACE',
  'liveness.legacy.cutOff': 'NO ANSWER FROM QUILLMERE · CHECK YOUR CONNECTION',
  'liveness.legacy.noFace': 'No face found',
  'liveness.legacy.noAnswer': 'No answer',
  'liveness.legacy.thenWords': 'THEN · SAY THREE WORDS ALOUD',
  'liveness.legacy.checking': 'Checking what you said…',
  'liveness.legacy.sayNow': 'Say the three words now',
  'liveness.legacy.getReady': 'Get ready to say these words',
  'liveness.legacy.sayBody': 'Say all three, clearly, in any order.',
  'liveness.legacy.recSayAll': 'RECORDING · SAY ALL THREE WORDS',
  'liveness.legacy.camMicOn': 'CAMERA AND MICROPHONE ARE ON FOR THIS CHECK',
  'liveness.legacy.ringA11y': 'Your face in a circle guide. {filled} of {total} ticks filled.',
  'liveness.legacy.headTurnA11y': 'Head turn {pct} percent complete',
  'liveness.legacy.ninetyA11y': 'Liveness check 90 percent complete',

  'liveness.legacy.recFailed': 'Recording failed. Please try again.',
  'liveness.legacy.matched': '{matched}/{total} words matched. Try again.',
  'liveness.legacy.verifyFailed': 'Verification failed. Please try again.',
  'liveness.legacy.tooLong': 'Checking your words took too long. Please try again.',
  'liveness.legacy.unheard': 'Send it as it is',
  'liveness.legacy.unheard.hint':
    'If your words aren’t understood, send the recording as it is. An officer then looks at it.',
  'liveness.legacy.noCheck': 'Could not check your words. Check your connection and try again.',
  'liveness.legacy.notReached':
    'Your liveness recording did not reach Quillmere. Check your connection and do the check again.',
} as const;

const sw: TranslationOf<typeof en> = {
  'liveness.legacy.introTitle': 'Fuata nukta kwa kichwa chako, kisha sema maneno matatu',
  'liveness.legacy.introBody':
    'Zungusha kichwa polepole kufuata duara hadi kila alama ijae. Kamera na maikrofoni zimewashwa kwa ukaguzi huu.',
  'liveness.legacy.rotTitle': 'Fuata nukta ya kijani kwa kichwa chako',
  'liveness.legacy.rotBody': 'Zungusha kichwa polepole kufuata duara hadi kila alama ijae.',
  'liveness.legacy.rotStatus': '{state} · ALAMA {filled} KATI YA {total} · {pct}%',
  'liveness.legacy.followDot': 'FUATA NUKTA',
  'liveness.legacy.cantSee': 'HATUONI USO WAKO',
  'liveness.legacy.cutOff': 'QUILLMERE HAIJIBU · ANGALIA MTANDAO WAKO',
  'liveness.legacy.noFace': 'Uso haujaonekana',
  'liveness.legacy.noAnswer': 'Hakuna jibu',
  'liveness.legacy.thenWords': 'KISHA · SEMA MANENO MATATU KWA SAUTI',
  'liveness.legacy.checking': 'Inakagua ulichosema…',
  'liveness.legacy.sayNow': 'Sema maneno hayo matatu sasa',
  'liveness.legacy.getReady': 'Jiandae kusema maneno haya',
  'liveness.legacy.sayBody': 'Yaseme yote matatu kwa sauti ya wazi, kwa mpangilio wowote.',
  'liveness.legacy.recSayAll': 'INAREKODI · SEMA MANENO YOTE MATATU',
  'liveness.legacy.camMicOn': 'KAMERA NA MAIKROFONI ZIMEWASHWA KWA UKAGUZI HUU',
  'liveness.legacy.ringA11y': 'Mwongozo wa duara la uso. Alama {filled} kati ya {total} zimejaa.',
  'liveness.legacy.headTurnA11y': 'Kugeuza kichwa: asilimia {pct} imekamilika',
  'liveness.legacy.ninetyA11y': 'Ukaguzi wa uso: asilimia 90 imekamilika',

  'liveness.legacy.recFailed': 'Kurekodi kumeshindwa. Tafadhali jaribu tena.',
  'liveness.legacy.matched': 'Maneno {matched}/{total} yamelingana. Jaribu tena.',
  'liveness.legacy.verifyFailed': 'Uthibitisho umeshindwa. Tafadhali jaribu tena.',
  'liveness.legacy.tooLong': 'Kukagua maneno yako kumechukua muda mrefu. Tafadhali jaribu tena.',
  'liveness.legacy.unheard': 'Itume ilivyo',
  'liveness.legacy.unheard.hint': 'Ikiwa maneno yako hayaeleweki, tuma rekodi ilivyo. Afisa ataiangalia.',
  'liveness.legacy.noCheck': 'Hatukuweza kukagua maneno yako. Angalia mtandao kisha jaribu tena.',
  'liveness.legacy.notReached':
    'Rekodi ya ukaguzi wa uso haikufika Quillmere. Angalia mtandao kisha fanya ukaguzi tena.',
};

addTexts(en, sw);

type Keys = typeof en;
declare global {
  interface AllTexts extends Keys {}
}
