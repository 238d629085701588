import {addTexts, type TranslationOf} from '../../i18n';

/** The ballot, its review and its cast. */
const en = {
  'elections.ballot.updateRequired':
    'This version of Quillmere is out of date and can no longer cast ballots. Open Profile → Check for updates, install the new version, then come back to vote.',
  'elections.ballot.submitFailed': 'Failed to submit vote. Please try again.',
  'elections.ballot.notCast': 'Ballot not cast',
  'elections.ballot.notArrived': 'Your ballot has not arrived yet',
  'elections.ballot.notArrivedBody':
    'Quillmere is slow to answer, so it may still come. Cast it again to be sure: only one ballot counts.',
  'elections.ballot.vote': 'Vote',
  'elections.ballot.title': 'Your ballot',
  'elections.ballot.loadFailed': "Couldn't load the ballot",
  'elections.ballot.loadFailedBody': 'Nothing was cast. Check your connection and try again.',
  'elections.ballot.cannotVote': "Can't vote in the app",
  'elections.ballot.closed': 'Voting is closed',

  'elections.ballot.faceRechecked': 'Face re-checked',
  'elections.ballot.positionOf': 'Position {n} of {total}',
  'elections.ballot.raceOf': 'Race {n} of {total}',
  'elections.ballot.segmentA11y': '{title}, position {n}, {state}',
  'elections.ballot.segChosen': 'chosen',
  'elections.ballot.segCurrent': 'current',
  'elections.ballot.segNotChosen': 'not chosen yet',

  'elections.ballot.positionKicker': 'Position {n} · {instruction}',
  'elections.ballot.candidateCount.one': '{count}\u00a0candidate',
  'elections.ballot.candidateCount.other': '{count}\u00a0candidates',
  'elections.ballot.instr.chooseOne': 'choose one',
  'elections.ballot.instr.rank': 'rank in order',
  'elections.ballot.instr.tickOne': 'tick one',
  'elections.ballot.instr.tickUpTo': 'tick up to {max}',
  'elections.ballot.instr.tickAny': 'tick any',
  'elections.ballot.selectOne': 'Select one candidate',
  'elections.ballot.rankHelp': 'Tap your 1st choice, then your 2nd. Tap again to take one off.',
  'elections.ballot.tickedOf': '{count} of {max} ticked.',
  'elections.ballot.ticked': '{count} ticked.',
  'elections.ballot.tickAtLeast': 'Tick at least {min}.',
  'elections.ballot.untickHelp': 'Tap again to untick.',
  'elections.ballot.tickFull': 'You can tick {max}. Untick one first.',
  'elections.ballot.noCandidates': 'No candidates for this position.',
  'elections.ballot.yourNthChoice': 'Your {nth} choice',
  'elections.ballot.tickedMark': 'Ticked',
  'elections.ballot.yourChoice': 'Your choice',
  'elections.ballot.nthChoice': '{nth} choice',
  'elections.ballot.notRanked': 'not ranked',
  'elections.ballot.profileOf': 'Profile of {name}',
  'elections.ballot.undoLast': 'Undo last',
  'elections.ballot.undoLastA11y': 'Undo last: take {name} off',
  'elections.ballot.startAgain': 'Start again',
  'elections.ballot.startAgainA11y': 'Start again: clear {title}',
  'elections.ballot.thisRace': 'this race',

  'elections.ballot.backTo': 'Back: {title}',
  'elections.ballot.prevPosition': 'Previous position',
  'elections.ballot.nextRace': 'Next race',
  'elections.ballot.nextTo': 'Next: {title}',
  'elections.ballot.nextPosition': 'Next position',
  'elections.ballot.updateToCast': 'Update the app to cast',
  'elections.ballot.reviewChooseFirst': 'Review and cast. Choose a {title} first',
  'elections.ballot.reviewFinishFirst': 'Review and cast. Finish {title} first',
  'elections.ballot.candidate': 'candidate',

  'elections.ballot.review': 'Review and cast',
  'elections.ballot.backToBallot': 'Back to the ballot',
  'elections.ballot.cast': 'Cast ballot',
  'elections.ballot.goBackChange': 'Go back and change',
  'elections.ballot.allChoices.one': 'All {count} choice · one ballot',
  'elections.ballot.allChoices.other': 'All {count} choices · one ballot',
  'elections.ballot.checkEvery': 'Check every choice. A cast ballot cannot be changed.',
  'elections.ballot.onlyYou': 'only you see this',
  'elections.ballot.inOrder': '{title} · in order',
  'elections.ballot.changeTitle': 'Change {title}',
  'elections.ballot.change': 'Change',
  'elections.ballot.secrecyLead': 'Your choice is never shown to officers.',
  'elections.ballot.secrecyReview':
    ' They see that you voted, never how. You get a receipt code that shows your ballot was recorded — not how you voted.',
  'elections.ballot.secrecyBallot':
    ' They see that you voted, never how. Nothing is sent until you cast the whole ballot.',

  'elections.ballot.notKnown': 'Not known yet',
  'elections.ballot.notKnownBody':
    'No answer came back, so your ballot may have been recorded. We keep asking; your choices stay here as you sent them.',
  'elections.ballot.lookAgain': 'Check again',
  'elections.ballot.recheck': 'Re-check face',
  'elections.ballot.checksEnd':
    'Your face check is good for {min} more min. Cast by then or do it again; your choices stay.',
  'elections.ballot.checksEndNow': 'Your face check is about to run out. Do it again; your choices stay.',
  'elections.ballot.checksEnded': 'Your face check has run out. Do it again to cast; your choices stay.',
  'elections.ballot.leaveQ': 'Leave your ballot?',
  'elections.ballot.leaveBody': 'Nothing is cast, and your choices are not kept.',
  'elections.ballot.leaveUnknownBody':
    'Your ballot may have been recorded. If it was, its code shows under Receipts.',
  'elections.ballot.parting.notCast':
    'Your session ended before your ballot was cast. Sign in again to vote.',
  'elections.ballot.parting.unknown':
    'Your session ended while your ballot was being sent. It is not known yet whether it was recorded: sign in again and look under Receipts.',
  'elections.ballot.parting.recorded':
    'Your session has ended, but your ballot was recorded. Its code shows under Receipts when you sign in again.',
  'elections.ballot.leave': 'Leave',
  'elections.ballot.stay': 'Keep voting',
} as const;

const sw: TranslationOf<typeof en> = {
  'elections.ballot.updateRequired':
    'Toleo hili la Quillmere limepitwa na wakati na haliwezi tena kupiga kura. Fungua Wasifu → Angalia masasisho, weka toleo jipya, kisha urudi upige kura.',
  'elections.ballot.submitFailed': 'Kura haikutumwa. Tafadhali jaribu tena.',
  'elections.ballot.notCast': 'Kura haikupigwa',
  'elections.ballot.notArrived': 'Kura yako bado haijafika',
  'elections.ballot.notArrivedBody':
    'Quillmere inachelewa kujibu, kwa hiyo huenda bado itafika. Ipige tena ili uwe na uhakika: kura moja tu ndiyo itakayohesabiwa.',
  'elections.ballot.vote': 'Kura',
  'elections.ballot.title': 'Kura yako',
  'elections.ballot.loadFailed': 'Karatasi ya kura haikupakia',
  'elections.ballot.loadFailedBody': 'Hakuna kura iliyopigwa. Angalia mtandao wako kisha ujaribu tena.',
  'elections.ballot.cannotVote': 'Huwezi kupiga kura kwenye programu',
  'elections.ballot.closed': 'Kura imefungwa',

  'elections.ballot.faceRechecked': 'Uso umekaguliwa',
  'elections.ballot.positionOf': 'Kiti {n} kati ya {total}',
  'elections.ballot.raceOf': 'Kiti {n} kati ya {total}',
  'elections.ballot.segmentA11y': '{title}, kiti {n}, {state}',
  'elections.ballot.segChosen': 'umechagua',
  'elections.ballot.segCurrent': 'uko hapa',
  'elections.ballot.segNotChosen': 'bado hujachagua',

  'elections.ballot.positionKicker': 'Kiti {n} · {instruction}',
  'elections.ballot.candidateCount.one': 'mgombea\u00a0{count}',
  'elections.ballot.candidateCount.other': 'wagombea\u00a0{count}',
  'elections.ballot.instr.chooseOne': 'chagua mmoja',
  'elections.ballot.instr.rank': 'panga kwa mfuatano',
  'elections.ballot.instr.tickOne': 'weka tiki moja',
  'elections.ballot.instr.tickUpTo': 'weka tiki hadi {max}',
  'elections.ballot.instr.tickAny': 'weka tiki kwa wote unaowataka',
  'elections.ballot.selectOne': 'Chagua mgombea mmoja',
  'elections.ballot.rankHelp': 'Gusa chaguo lako la 1, kisha la 2. Gusa tena ili kumtoa mgombea.',
  'elections.ballot.tickedOf': 'Umeweka tiki {count} kati ya {max}.',
  'elections.ballot.ticked': 'Umeweka tiki {count}.',
  'elections.ballot.tickAtLeast': 'Weka tiki angalau {min}.',
  'elections.ballot.untickHelp': 'Gusa tena ili kuondoa tiki.',
  'elections.ballot.tickFull': 'Unaweza kuweka tiki {max}. Ondoa moja kwanza.',
  'elections.ballot.noCandidates': 'Hakuna wagombea wa kiti hiki.',
  'elections.ballot.yourNthChoice': 'Chaguo lako la {nth}',
  'elections.ballot.tickedMark': 'Umeweka tiki',
  'elections.ballot.yourChoice': 'Chaguo lako',
  'elections.ballot.nthChoice': 'chaguo la {nth}',
  'elections.ballot.notRanked': 'hajapangwa',
  'elections.ballot.profileOf': 'Wasifu wa {name}',
  'elections.ballot.undoLast': 'Tengua la mwisho',
  'elections.ballot.undoLastA11y': 'Tengua la mwisho: mtoe {name}',
  'elections.ballot.startAgain': 'Anza upya',
  'elections.ballot.startAgainA11y': 'Anza upya: futa {title}',
  'elections.ballot.thisRace': 'kiti hiki',

  'elections.ballot.backTo': 'Rudi: {title}',
  'elections.ballot.prevPosition': 'Kiti kilichotangulia',
  'elections.ballot.nextRace': 'Kiti kinachofuata',
  'elections.ballot.nextTo': 'Endelea: {title}',
  'elections.ballot.nextPosition': 'Kiti kinachofuata',
  'elections.ballot.updateToCast': 'Sasisha programu ili upige kura',
  'elections.ballot.reviewChooseFirst': 'Kagua na upige kura. Chagua {title} kwanza',
  'elections.ballot.reviewFinishFirst': 'Kagua na upige kura. Maliza {title} kwanza',
  'elections.ballot.candidate': 'mgombea',

  'elections.ballot.review': 'Kagua na upige kura',
  'elections.ballot.backToBallot': 'Rudi kwenye karatasi ya kura',
  'elections.ballot.cast': 'Piga kura',
  'elections.ballot.goBackChange': 'Rudi ubadilishe',
  'elections.ballot.allChoices.one': 'Chaguo {count} · kura moja',
  'elections.ballot.allChoices.other': 'Machaguo yote {count} · kura moja',
  'elections.ballot.checkEvery': 'Kagua kila chaguo. Kura iliyopigwa haiwezi kubadilishwa.',
  'elections.ballot.onlyYou': 'unayeona ni wewe tu',
  'elections.ballot.inOrder': '{title} · kwa mfuatano',
  'elections.ballot.changeTitle': 'Badilisha {title}',
  'elections.ballot.change': 'Badilisha',
  'elections.ballot.secrecyLead': 'Chaguo lako halionyeshwi maafisa kamwe.',
  'elections.ballot.secrecyReview':
    ' Wanaona kwamba ulipiga kura, si ulivyopiga. Unapata msimbo wa risiti unaoonyesha kura yako imerekodiwa — si ulivyopiga.',
  'elections.ballot.secrecyBallot':
    ' Wanaona kwamba ulipiga kura, si ulivyopiga. Hakuna kinachotumwa hadi ubonyeze Piga kura.',

  'elections.ballot.notKnown': 'Bado haijulikani',
  'elections.ballot.notKnownBody':
    'Hakuna jibu lililorudi, kwa hiyo huenda kura yako imerekodiwa. Tunaendelea kuuliza; machaguo yako yanabaki hapa kama ulivyoyatuma.',
  'elections.ballot.lookAgain': 'Angalia tena',
  'elections.ballot.recheck': 'Kagua uso tena',
  'elections.ballot.checksEnd':
    'Ukaguzi wa uso wako ni halali kwa dakika {min} zaidi. Piga kura kabla ya hapo au kagua tena; machaguo yako yatabaki.',
  'elections.ballot.checksEndNow':
    'Muda wa ukaguzi wa uso wako unakaribia kuisha. Kagua tena; machaguo yako yatabaki.',
  'elections.ballot.checksEnded':
    'Muda wa ukaguzi wa uso wako umeisha. Kagua tena ili upige kura; machaguo yako yatabaki.',
  'elections.ballot.leaveQ': 'Unataka kuondoka kwenye kura yako?',
  'elections.ballot.leaveBody': 'Hakuna kura iliyopigwa, na machaguo yako hayahifadhiwi.',
  'elections.ballot.leaveUnknownBody':
    'Huenda kura yako imerekodiwa. Ikiwa ndivyo, msimbo wake unaonekana kwenye Risiti.',
  'elections.ballot.parting.notCast':
    'Muda wako wa kuingia uliisha kabla ya kura yako kupigwa. Ingia tena ili upige kura.',
  'elections.ballot.parting.unknown':
    'Muda wako wa kuingia uliisha kura yako ikitumwa. Bado haijulikani kama imerekodiwa: ingia tena uangalie kwenye Risiti.',
  'elections.ballot.parting.recorded':
    'Muda wako wa kuingia umeisha, lakini kura yako imerekodiwa. Utaona msimbo wake kwenye Risiti ukiingia tena.',
  'elections.ballot.leave': 'Ondoka',
  'elections.ballot.stay': 'Endelea kupiga kura',
};

addTexts(en, sw);
type BallotTexts = typeof en;
declare global {
  interface AllTexts extends BallotTexts {}
}
