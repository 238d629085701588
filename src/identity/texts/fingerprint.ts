import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'liveness.fp.screenTitle': 'Touch the sensor',
  'liveness.fp.stage.sensor': 'Sensor checked',
  'liveness.fp.stage.key': 'Key made',
  'liveness.fp.stage.touch': 'Your touch',
  'liveness.fp.stage.confirmed': 'Confirmed',
  'liveness.fp.stageLc.sensor': 'sensor checked',
  'liveness.fp.stageLc.key': 'key made',
  'liveness.fp.stageLc.touch': 'your touch',
  'liveness.fp.stageLc.confirmed': 'confirmed',
  'liveness.fp.dots.a11y': 'Set-up {done} of {total} done',
  'liveness.fp.dots.now': ', now: {stage}',
  'liveness.fp.na.module.title': "This app version can't use the sensor",
  'liveness.fp.na.module.body': 'Continue, and an officer confirms your identity instead.',
  'liveness.fp.na.module.label': 'NOT AVAILABLE IN THIS APP',
  'liveness.fp.na.sensor.title': 'No fingerprint sensor here',
  'liveness.fp.na.sensor.body': "That's fine. Continue, and an officer confirms your identity instead.",
  'liveness.fp.na.sensor.label': 'NO SENSOR',
  'liveness.fp.na.fingers.title': 'No fingerprint set up on this phone',
  'liveness.fp.na.fingers.body':
    'Add one in the phone settings, or continue and an officer confirms your identity instead.',
  'liveness.fp.na.fingers.label': 'NO FINGER SET UP',
  'liveness.fp.na.update.title': 'This phone needs a security update',
  'liveness.fp.na.update.body':
    'Update it and come back, or continue and an officer confirms your identity instead.',
  'liveness.fp.na.update.label': 'UPDATE NEEDED',
  'liveness.fp.prompt': 'Confirm it’s you for Quillmere',
  'liveness.fp.err.noKey': "This phone couldn't make a key in its secure storage. Try again.",
  'liveness.fp.err.network': 'Could not reach Quillmere. Check your connection and try again.',
  'liveness.fp.err.networkConfirm': 'Could not reach Quillmere to confirm it. Try again.',
  'liveness.fp.err.signature':
    "Quillmere couldn't confirm the signature{detail}. This can happen if the touch took over a minute. Try again.",
  'liveness.fp.err.keyChanged':
    "This phone's fingerprints changed since the key was made. Try again: a new key is made first.",
  'liveness.fp.err.notRecognised':
    "The phone didn't recognise that touch. Use a finger you unlock this phone with and press it flat on the sensor.",
  'liveness.fp.err.busy': 'The sensor is busy right now. Wait a moment and try again.',
  'liveness.fp.err.timeout': 'The sensor timed out. Try again.',
  'liveness.fp.err.background':
    'The prompt closed before a touch (the app went to the background). Try again.',
  'liveness.fp.err.lockout':
    'Too many tries: the phone has paused its sensor for about 30 seconds. Wait, then try again.',
  'liveness.fp.err.lockedPermanent':
    'The phone has locked its sensor. Unlock the phone once with its PIN or pattern, then try again.',
  'liveness.fp.err.closed': "Closed before a touch. Try again when you're ready.",
  'liveness.fp.err.stopped': 'The sensor stopped: {error}. Try again.',
  'liveness.fp.err.notFinished': "The sensor didn't finish. Try again.",
  'liveness.fp.fallback.title': 'Continue without the fingerprint?',
  'liveness.fp.fallback.body':
    "An officer from {org} confirms your identity instead. That's allowed and isn't held against you.",
  'liveness.fp.fallback.hint':
    'Records that this phone could not do it; an officer confirms your identity instead',
  'liveness.fp.fallback.button': 'Continue without fingerprint',
  'liveness.fp.cantUse': 'Can’t use the sensor?',
  'liveness.fp.yourOrg': 'your organisation',
  'liveness.fp.resetLink': 'Reset and set up again',
  'liveness.fp.reset.title': 'Reset fingerprint set-up?',
  'liveness.fp.reset.body':
    'This deletes the key from this phone and asks Quillmere to forget it. You will need to set it up again.',
  'liveness.fp.reset.action': 'Reset',
  'liveness.fp.reset.failed': 'Reset did not finish',
  'liveness.fp.reset.offline':
    'The key is deleted from this phone, but Quillmere could not be reached to forget it. Set up again when you are online.',
  'liveness.fp.tryAgain': 'Try again.',
  'liveness.fp.lock': 'Your fingerprint never leaves this phone.',
  'liveness.fp.title.checking': 'Checking the sensor',
  'liveness.fp.title.ready': 'Confirm it’s you',
  'liveness.fp.title.preparing': 'Getting ready',
  'liveness.fp.title.touch': 'Touch the sensor now',
  'liveness.fp.title.confirming': 'Almost done',
  'liveness.fp.title.done': 'Fingerprint set up',
  'liveness.fp.title.failed': "That didn't finish",
  'liveness.fp.body.touch': 'Touch the sensor you unlock this phone with.',
  'liveness.fp.status.done': 'SET UP ON THIS PHONE',
  'liveness.fp.status.doneAt': 'SET UP · {when}',
  'liveness.fp.status.failed': 'NOT FINISHED',
  'liveness.fp.record.done': 'Recorded with your submission.',
  'liveness.fp.record.failed': 'Not recorded yet. It is retried when you send for review.',
  'liveness.fp.record.busy': 'Recording with your submission…',
  'liveness.fp.confirmTouch': 'Confirm with a touch',
  'liveness.fp.setUp': 'Set up fingerprint',
  'liveness.fp.addFinger': 'Add a fingerprint to this phone',
  'liveness.fp.settings.title': 'Open your phone settings',
  'liveness.fp.settings.body': 'Add a fingerprint under Security, then come back to Quillmere.',
  'liveness.fp.continueHint': 'Opens send for review',
  'liveness.fp.how.title': 'How this works',
  'liveness.fp.how.key.text':
    'The phone keeps a key that only unlocks with your touch. Quillmere receives a signature from it, never the print.',
  'liveness.fp.how.record.strong': 'Nothing is matched against a record.',
  'liveness.fp.how.record.text':
    "It shows this phone's owner is here — not which finger, and not who you are. Your selfie and liveness checks do that.",
  'liveness.fp.how.officer.strong': "Can't use the sensor?",
  'liveness.fp.how.officer.text':
    'An officer can confirm your identity instead. That is allowed and is not held against you.',
  'kyc.ui.finger': 'A fingerprint',
  'kyc.ui.fingerDone': 'A fingerprint with a tick: set up',
} as const;

const sw: TranslationOf<typeof en> = {
  'liveness.fp.screenTitle': 'Weka kidole',
  'liveness.fp.stage.sensor': 'Kihisi tayari',
  'liveness.fp.stage.key': 'Ufunguo tayari',
  'liveness.fp.stage.touch': 'Mguso wako',
  'liveness.fp.stage.confirmed': 'Uthibitisho',
  'liveness.fp.stageLc.sensor': 'kihisi tayari',
  'liveness.fp.stageLc.key': 'ufunguo tayari',
  'liveness.fp.stageLc.touch': 'mguso wako',
  'liveness.fp.stageLc.confirmed': 'uthibitisho',
  'liveness.fp.dots.a11y': 'Hatua {done} kati ya {total} zimekamilika',
  'liveness.fp.dots.now': ', sasa: {stage}',
  'liveness.fp.na.module.title': 'Toleo hili la programu haliwezi kutumia kihisi',
  'liveness.fp.na.module.body': 'Endelea, na afisa atathibitisha utambulisho wako badala yake.',
  'liveness.fp.na.module.label': 'HAIPATIKANI KWENYE PROGRAMU HII',
  'liveness.fp.na.sensor.title': 'Hakuna kihisi cha alama ya kidole hapa',
  'liveness.fp.na.sensor.body': 'Hakuna shida. Endelea, na afisa atathibitisha utambulisho wako badala yake.',
  'liveness.fp.na.sensor.label': 'HAKUNA KIHISI',
  'liveness.fp.na.fingers.title': 'Hakuna alama ya kidole iliyowekwa kwenye simu hii',
  'liveness.fp.na.fingers.body':
    'Ongeza moja kwenye mipangilio ya simu, au uendelee na afisa atathibitisha utambulisho wako badala yake.',
  'liveness.fp.na.fingers.label': 'HAKUNA KIDOLE KILICHOWEKWA',
  'liveness.fp.na.update.title': 'Simu hii inahitaji sasisho la usalama',
  'liveness.fp.na.update.body':
    'Isasishe kisha urudi, au uendelee na afisa atathibitisha utambulisho wako badala yake.',
  'liveness.fp.na.update.label': 'SASISHO LINAHITAJIKA',
  'liveness.fp.prompt': 'Thibitisha ni wewe kwa Quillmere',
  'liveness.fp.err.noKey': 'Simu hii haikuweza kuunda ufunguo katika hifadhi yake salama. Jaribu tena.',
  'liveness.fp.err.network': 'Hatukuweza kufikia Quillmere. Angalia mtandao kisha jaribu tena.',
  'liveness.fp.err.networkConfirm': 'Hatukuweza kufikia Quillmere kuthibitisha. Jaribu tena.',
  'liveness.fp.err.signature':
    'Quillmere haikuweza kuthibitisha sahihi{detail}. Hii hutokea mguso ukichukua zaidi ya dakika moja. Jaribu tena.',
  'liveness.fp.err.keyChanged':
    'Alama za vidole kwenye simu hii zimebadilika tangu ufunguo ulipoundwa. Jaribu tena: ufunguo mpya utaundwa kwanza.',
  'liveness.fp.err.notRecognised':
    'Simu haikutambua mguso huo. Tumia kidole unachofungulia simu hii na ukibonyeze bapa kwenye kihisi.',
  'liveness.fp.err.busy': 'Kihisi kina shughuli sasa. Subiri kidogo kisha jaribu tena.',
  'liveness.fp.err.timeout': 'Muda wa kihisi umekwisha. Jaribu tena.',
  'liveness.fp.err.background':
    'Dirisha lilifungwa kabla ya kugusa (programu ilifungwa kwa muda). Jaribu tena.',
  'liveness.fp.err.lockout':
    'Majaribio mengi mno: simu imesimamisha kihisi kwa takriban sekunde 30. Subiri, kisha jaribu tena.',
  'liveness.fp.err.lockedPermanent':
    'Simu imefunga kihisi chake. Fungua simu mara moja kwa PIN au mchoro wake, kisha jaribu tena.',
  'liveness.fp.err.closed': 'Lilifungwa kabla ya kugusa. Jaribu tena ukiwa tayari.',
  'liveness.fp.err.stopped': 'Kihisi kimesimama: {error}. Jaribu tena.',
  'liveness.fp.err.notFinished': 'Kihisi hakikumaliza. Jaribu tena.',
  'liveness.fp.fallback.title': 'Unataka kuendelea bila alama ya kidole?',
  'liveness.fp.fallback.body':
    'Afisa wa {org} atathibitisha utambulisho wako badala yake. Hilo linaruhusiwa na halitatumika dhidi yako.',
  'liveness.fp.fallback.hint':
    'Inarekodi kwamba simu hii haikuweza; afisa anathibitisha utambulisho wako badala yake',
  'liveness.fp.fallback.button': 'Endelea bila alama ya kidole',
  'liveness.fp.cantUse': 'Huwezi kutumia kihisi?',
  'liveness.fp.yourOrg': 'shirika lako',
  'liveness.fp.resetLink': 'Weka upya kutoka mwanzo',
  'liveness.fp.reset.title': 'Unataka kuweka upya alama ya kidole?',
  'liveness.fp.reset.body':
    'Hii inafuta ufunguo kwenye simu hii na kuiomba Quillmere iusahau. Utahitaji kuuweka tena.',
  'liveness.fp.reset.action': 'Weka upya',
  'liveness.fp.reset.failed': 'Kuweka upya hakukukamilika',
  'liveness.fp.reset.offline':
    'Ufunguo umefutwa kwenye simu hii, lakini Quillmere haikufikiwa ili iusahau. Iweke tena ukiwa mtandaoni.',
  'liveness.fp.tryAgain': 'Jaribu tena.',
  'liveness.fp.lock': 'Alama yako ya kidole haiondoki kwenye simu hii.',
  'liveness.fp.title.checking': 'Inaangalia kihisi',
  'liveness.fp.title.ready': 'Thibitisha ni wewe',
  'liveness.fp.title.preparing': 'Inajiandaa',
  'liveness.fp.title.touch': 'Gusa kihisi sasa',
  'liveness.fp.title.confirming': 'Karibu kukamilika',
  'liveness.fp.title.done': 'Alama ya kidole imewekwa',
  'liveness.fp.title.failed': 'Haikukamilika',
  'liveness.fp.body.touch': 'Gusa kihisi unachofungulia simu hii.',
  'liveness.fp.status.done': 'IMEWEKWA KWENYE SIMU HII',
  'liveness.fp.status.doneAt': 'IMEWEKWA · {when}',
  'liveness.fp.status.failed': 'HAIKUKAMILIKA',
  'liveness.fp.record.done': 'Imerekodiwa na ombi lako.',
  'liveness.fp.record.failed': 'Bado haijarekodiwa. Itajaribiwa tena utakapotuma kwa ukaguzi.',
  'liveness.fp.record.busy': 'Inarekodiwa na ombi lako…',
  'liveness.fp.confirmTouch': 'Thibitisha kwa mguso',
  'liveness.fp.setUp': 'Weka alama ya kidole',
  'liveness.fp.addFinger': 'Ongeza alama ya kidole kwenye simu hii',
  'liveness.fp.settings.title': 'Fungua mipangilio ya simu yako',
  'liveness.fp.settings.body': 'Ongeza alama ya kidole chini ya Usalama, kisha urudi Quillmere.',
  'liveness.fp.continueHint': 'Inafungua kutuma kwa ukaguzi',
  'liveness.fp.how.title': 'Jinsi hii inavyofanya kazi',
  'liveness.fp.how.key.text':
    'Simu inahifadhi ufunguo unaofunguka kwa mguso wako tu. Quillmere inapokea sahihi yake, kamwe si alama yenyewe.',
  'liveness.fp.how.record.strong': 'Hakuna kinacholinganishwa na rekodi.',
  'liveness.fp.how.record.text':
    'Inaonyesha mwenye simu hii yupo — si kidole gani, wala wewe ni nani. Selfi na ukaguzi wako wa uso ndio hufanya hivyo.',
  'liveness.fp.how.officer.strong': 'Huwezi kutumia kihisi?',
  'liveness.fp.how.officer.text':
    'Afisa anaweza kuthibitisha utambulisho wako badala yake. Hilo linaruhusiwa na halitatumika dhidi yako.',
  'kyc.ui.finger': 'Alama ya kidole',
  'kyc.ui.fingerDone': 'Alama ya kidole yenye tiki: imewekwa',
};

addTexts(en, sw);
type FingerprintTexts = typeof en;
declare global {
  interface AllTexts extends FingerprintTexts {}
}
