import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'liveness.screenTitle': 'Liveness check',
  'liveness.face.found': 'Face found',
  'liveness.face.many': 'More than one face',
  'liveness.perm.body': 'The liveness check uses the front camera and the microphone.',
  'liveness.noCam.title': 'No front camera',
  'liveness.noCam.body': 'This phone needs a front camera for the liveness check.',

  'liveness.err.mic':
    'The check records you saying three words. Allow the microphone for Quillmere, then start again.',
  'liveness.err.micMissing':
    "The check records you saying three words, and this phone's microphone can't be found. Connect one, or do the check on another phone.",
  'liveness.err.micBusy':
    'Something else is using the microphone, a call perhaps. Close it, then start again.',
  'liveness.err.recordingStopped': 'The recording stopped. Start again.',
  'liveness.err.cameraStopped': 'The camera stopped. Start again.',
  'liveness.err.background': 'The check stopped because Quillmere went into the background. Start again.',
  'liveness.err.recordingStart': 'We could not start the recording. Start again.',
  'liveness.err.expired': 'That took longer than the check allows. Start again: it only takes a few seconds.',
  'liveness.err.notSaved': 'Your recording did not save. Start again.',
  'liveness.err.full': 'This phone is full. Delete something on it, then start again.',

  'liveness.intro.title': 'A few head moves, then three words',
  'liveness.intro.body':
    'Follow the arcs, then say three words aloud. The camera and microphone are on during the check.',
  'liveness.intro.start': 'Start the liveness check',
  'liveness.baseline.body': 'Keep your face in the circle.',
  'liveness.fromServer': 'The moves come from Quillmere and change every time.',
  'liveness.count': '{n} OF {total}',
  'liveness.count.a11y': 'Move {count}',
  'liveness.rec': 'Rec',
  'liveness.rec.a11y': 'Recording',
  'liveness.listening': 'Listening',

  'liveness.words.loading': 'Getting your words…',
  'liveness.words.title': 'Say these three words',
  'liveness.words.bodyManual': 'Clearly, in any order. Then tap “I’ve said them”.',
  'liveness.words.bodyListen': 'Clearly, in any order. Each ticks when the phone hears it.',
  'liveness.words.listening': 'Recording · listening · {heard} of {total} heard',
  'liveness.words.sayAll': 'Recording · say all three words',
  'liveness.words.saidThem': 'I’ve said them',
  'liveness.words.heardA11y': '{word}, heard',

  'liveness.saving': 'Saving your recording…',
  'liveness.done.announce': 'Liveness check done.',
  'liveness.done.title': 'Liveness check done',
  'liveness.done.body': 'Your recording goes up in the background.',
  'liveness.done.wordsChecked': 'Your words are checked with it.',
  'liveness.startAgain': 'Start again',
  'liveness.byServer': 'Let Quillmere check the moves',
  'liveness.byServer.hint':
    'If a move is hard for you, follow a dot instead. Quillmere checks it over your connection.',

  'liveness.without': 'Go on without it',
  'liveness.without.hint': 'If you can’t do this, leave it out. An officer then looks at your recording.',
  'liveness.unseen.hint': 'This phone doesn’t find your face. Quillmere may, over your connection.',
  'liveness.stuck.hint':
    'You don’t have to wait. Follow a dot, and Quillmere checks it over your connection.',

  'liveness.help.arcs.strong': 'Follow the arcs.',
  'liveness.help.arcs.text': 'Only the moves Quillmere asks for are drawn; the eye means blink.',
  'liveness.help.rec.strong': 'One recording.',
  'liveness.help.rec.text': 'The camera and microphone record the moves and the three words, in one go.',
  'liveness.help.decide.strong': "The phone doesn't decide.",
  'liveness.help.decide.text': 'Quillmere checks the recording after it is sent, and an officer decides.',
} as const;

const sw: TranslationOf<typeof en> = {
  'liveness.screenTitle': 'Ukaguzi wa uso',
  'liveness.face.found': 'Uso umeonekana',
  'liveness.face.many': 'Zaidi ya uso mmoja',
  'liveness.perm.body': 'Ukaguzi wa uso hutumia kamera ya mbele na maikrofoni.',
  'liveness.noCam.title': 'Hakuna kamera ya mbele',
  'liveness.noCam.body': 'Simu hii inahitaji kamera ya mbele kwa ukaguzi wa uso.',

  'liveness.err.mic':
    'Ukaguzi unakurekodi ukisema maneno matatu. Ruhusu maikrofoni kwa Quillmere, kisha anza tena.',
  'liveness.err.micMissing':
    'Ukaguzi unakurekodi ukisema maneno matatu, lakini maikrofoni ya simu hii haipatikani. Unganisha moja, au fanya ukaguzi kwenye simu nyingine.',
  'liveness.err.micBusy':
    'Kitu kingine kinatumia maikrofoni, labda simu inayoendelea. Kifunge, kisha anza tena.',
  'liveness.err.recordingStopped': 'Kurekodi kumesimama. Anza tena.',
  'liveness.err.cameraStopped': 'Kamera imesimama. Anza tena.',
  'liveness.err.background': 'Ukaguzi umesimama kwa sababu Quillmere ilifungwa kwa muda. Anza tena.',
  'liveness.err.recordingStart': 'Hatukuweza kuanza kurekodi. Anza tena.',
  'liveness.err.expired': 'Umechukua muda mrefu kuliko unaoruhusiwa. Anza tena: inachukua sekunde chache tu.',
  'liveness.err.notSaved': 'Rekodi yako haikuhifadhiwa. Anza tena.',
  'liveness.err.full': 'Simu hii imejaa. Futa baadhi ya vitu, kisha uanze tena.',

  'liveness.intro.title': 'Miondoko michache ya kichwa, kisha maneno matatu',
  'liveness.intro.body':
    'Fuata mistari, kisha sema maneno matatu kwa sauti. Kamera na maikrofoni huwa zimewashwa wakati wa ukaguzi.',
  'liveness.intro.start': 'Anza ukaguzi wa uso',
  'liveness.baseline.body': 'Weka uso wako ndani ya duara.',
  'liveness.fromServer': 'Miondoko hutoka Quillmere na hubadilika kila mara.',
  'liveness.count': '{n} KATI YA {total}',
  'liveness.count.a11y': 'Mwondoko {count}',
  'liveness.rec': 'Rekodi',
  'liveness.rec.a11y': 'Inarekodi',
  'liveness.listening': 'Inasikiliza',

  'liveness.words.loading': 'Inapata maneno yako…',
  'liveness.words.title': 'Sema maneno haya matatu',
  'liveness.words.bodyManual': 'Kwa sauti ya wazi, kwa mpangilio wowote. Kisha gusa “Nimeyasema”.',
  'liveness.words.bodyListen':
    'Kwa sauti ya wazi, kwa mpangilio wowote. Kila neno hupata alama simu ikilisikia.',
  'liveness.words.listening': 'Inarekodi · inasikiliza · {heard} kati ya {total} yamesikika',
  'liveness.words.sayAll': 'Inarekodi · sema maneno yote matatu',
  'liveness.words.saidThem': 'Nimeyasema',
  'liveness.words.heardA11y': '{word}, limesikika',

  'liveness.saving': 'Inahifadhi rekodi yako…',
  'liveness.done.announce': 'Ukaguzi wa uso umekamilika.',
  'liveness.done.title': 'Ukaguzi wa uso umekamilika',
  'liveness.done.body': 'Rekodi yako inatumwa chinichini.',
  'liveness.done.wordsChecked': 'Maneno yako yanakaguliwa pamoja nayo.',
  'liveness.startAgain': 'Anza tena',
  'liveness.byServer': 'Quillmere ikague miondoko',
  'liveness.byServer.hint':
    'Ikiwa mwondoko fulani ni mgumu kwako, fuata nukta badala yake. Quillmere huikagua kupitia mtandao wako.',

  'liveness.without': 'Endelea bila hili',
  'liveness.without.hint': 'Ikiwa huwezi kufanya hili, liache. Afisa ataangalia rekodi yako.',
  'liveness.unseen.hint': 'Simu hii haioni uso wako. Quillmere inaweza kuuona kupitia mtandao wako.',
  'liveness.stuck.hint': 'Si lazima usubiri. Fuata nukta, na Quillmere itaikagua kupitia mtandao wako.',

  'liveness.help.arcs.strong': 'Fuata mistari.',
  'liveness.help.arcs.text':
    'Huonyeshwa miondoko inayoombwa na Quillmere pekee; jicho linamaanisha kupepesa.',
  'liveness.help.rec.strong': 'Rekodi moja.',
  'liveness.help.rec.text': 'Kamera na maikrofoni hurekodi miondoko na maneno matatu kwa pamoja.',
  'liveness.help.decide.strong': 'Simu haiamui.',
  'liveness.help.decide.text': 'Quillmere hukagua rekodi ikishatumwa, na afisa ndiye huamua.',
};

addTexts(en, sw);

type Keys = typeof en;
declare global {
  interface AllTexts extends Keys {}
}
