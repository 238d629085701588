import {addTexts, type TextsLike} from '../../i18n';

const en = {
  'elections.detail.loadFailed': "Couldn't load this election",
  'elections.detail.notFound': 'Election not found',
  'elections.detail.window': 'Voting {when}',
  'elections.detail.until': 'Until {when}',
  'elections.detail.from': 'From {when}',
  'elections.detail.dateNotSet': 'Date not set yet',

  'elections.detail.phase.nominations': 'Nominations',
  'elections.detail.phase.gazetted': 'Candidates gazetted',
  'elections.detail.phase.campaign': 'Campaign',
  'elections.detail.phase.voting': 'Voting',
  'elections.detail.phase.count': 'Count and certification',
  'elections.detail.phase.countWhen': 'After voting closes · by the electoral board',
  'elections.detail.phase.done': 'Done',
  'elections.detail.phase.now': 'Now',
  'elections.detail.phase.next': 'Next',

  'elections.detail.resultsCertified': 'Results certified by the board.',
  'elections.detail.resultsProvisional': 'Provisional results. Final when the board certifies them.',
  'elections.detail.recheckAndVote': 'Re-check face and vote',
  'elections.detail.verifyIdentity': 'Verify your identity',
  'elections.detail.viewYourReceipt': 'View your receipt',
  'elections.detail.chipCloses': 'Open now · closes {when}',
  'elections.detail.ballotIsIn': 'Your ballot is in',
  'elections.detail.youCanVote': 'You can vote',
  'elections.detail.verifyToVote': 'Verify your identity to vote',

  'elections.detail.about': 'About this election',
  'elections.detail.onRoll': 'On the roll',
  'elections.detail.voted': 'Voted',
  'elections.detail.membersVoted': '{voted} of {eligible} members voted · {pct}%',
  'elections.detail.turnoutFailed': "Couldn't load the turnout",
  'elections.detail.turnoutFailedBody': "Turnout didn't come back. That is not zero — try again.",

  'elections.detail.phases': 'Phases',
  'elections.detail.phasesBy': 'set by the electoral board',
  'elections.detail.onBallot': 'On the ballot',
  'elections.detail.inBallotOrder': 'in ballot order',
  'elections.detail.posA11y.one': '{n}, {title}, {count} candidate, pick {seats}',
  'elections.detail.posA11y.other': '{n}, {title}, {count} candidates, pick {seats}',
  'elections.detail.foldNames': 'Folds the names',
  'elections.detail.showNames': 'Shows the names',
  'elections.detail.pickPill': '{count} · pick {seats}',
  'elections.detail.openProfileA11y': '. Open profile',
  'elections.detail.candidatesFailed': "Couldn't load the candidates",
  'elections.detail.noCandidates': 'No candidates on the ballot yet',
  'elections.detail.noCandidatesBody': 'Names appear here once the board clears them.',

  'elections.detail.officialResults': 'Official results',
  'elections.detail.certified': 'Certified',
  'elections.detail.provisional': 'Provisional',
  'elections.detail.resultA11y': '{name}: {votes} votes, {pct} percent',
  'elections.detail.electedA11y': ', elected',
  'elections.detail.resultBarA11y': '{name} {pct} percent',
  'elections.detail.elected': 'Elected',

  'elections.detail.check.identity': 'Identity verified',
  'elections.detail.check.identityDone': 'Your ID card and live selfie were accepted.',
  'elections.detail.check.identityTodo': 'Your ID card and a live selfie, checked by the officers.',
  'elections.detail.check.face': 'Quick face re-check',
  'elections.detail.check.faceBody':
    'Just before the ballot opens, so we know it is still you holding this phone.',
  'elections.detail.check.ballot': 'One ballot',
  'elections.detail.check.ballotDone': 'Cast. A cast ballot cannot be changed.',
  'elections.detail.check.ballotTodo': 'Not cast yet. Once cast it cannot be changed.',
  'elections.detail.check.doneA11y': '{title}, done. {body}',
  'elections.detail.check.todoA11y': '{title}, not done yet. {body}',
  'elections.detail.figuresNote':
    'Eligible, voted and turnout figures show here once you have cast your ballot.',
  'elections.detail.statusFailed': "Couldn't check whether you have voted. Pull down to try again.",
  'elections.detail.notOnRoll':
    'You don’t seem to be on the roll of this election, so your ballot may be refused. Ask the electoral board first.',

  'elections.detail.votingClosed': 'Voting closed',
  'elections.detail.votingNotOpen': 'Voting not yet open',
  'elections.detail.commandCentreSub': 'Read-only · turnout and map',
  'elections.detail.commandCentreA11y': 'Command centre. Read-only turnout, ballots by position and map',
  'elections.detail.tally': 'Tally votes',
  'elections.detail.release': 'Release provisional results',
  'elections.detail.certify': 'Certify official results',
  'elections.detail.writeBoard': 'Write to the electoral board',
} as const;

const sw: TextsLike<typeof en> = {
  'elections.detail.loadFailed': 'Uchaguzi huu haukupakia',
  'elections.detail.notFound': 'Uchaguzi haukupatikana',
  'elections.detail.window': 'Kura {when}',
  'elections.detail.until': 'Hadi {when}',
  'elections.detail.from': 'Kuanzia {when}',
  'elections.detail.dateNotSet': 'Tarehe bado haijawekwa',

  'elections.detail.phase.nominations': 'Uteuzi',
  'elections.detail.phase.gazetted': 'Wagombea kutangazwa rasmi',
  'elections.detail.phase.campaign': 'Kampeni',
  'elections.detail.phase.voting': 'Kupiga kura',
  'elections.detail.phase.count': 'Kuhesabu na kuidhinisha',
  'elections.detail.phase.countWhen': 'Baada ya kura kufungwa · kazi ya bodi ya uchaguzi',
  'elections.detail.phase.done': 'Imekamilika',
  'elections.detail.phase.now': 'Sasa',
  'elections.detail.phase.next': 'Inayofuata',

  'elections.detail.resultsCertified': 'Matokeo yameidhinishwa na bodi.',
  'elections.detail.resultsProvisional': 'Matokeo ya muda. Yatakuwa ya mwisho bodi ikiyaidhinisha.',
  'elections.detail.recheckAndVote': 'Kagua uso upige kura',
  'elections.detail.verifyIdentity': 'Thibitisha utambulisho wako',
  'elections.detail.viewYourReceipt': 'Ona risiti yako',
  'elections.detail.chipCloses': 'Wazi sasa · inafungwa {when}',
  'elections.detail.ballotIsIn': 'Kura yako imeingia',
  'elections.detail.youCanVote': 'Unaweza kupiga kura',
  'elections.detail.verifyToVote': 'Thibitisha utambulisho wako ili upige kura',

  'elections.detail.about': 'Kuhusu uchaguzi huu',
  'elections.detail.onRoll': 'Orodhani',
  'elections.detail.voted': 'Waliopiga',
  'elections.detail.membersVoted': 'Wanachama {voted} kati ya {eligible} walipiga kura · {pct}%',
  'elections.detail.turnoutFailed': 'Idadi ya waliojitokeza haikupakia',
  'elections.detail.turnoutFailedBody': 'Hatukupata idadi. Haimaanishi ni sifuri — jaribu tena.',

  'elections.detail.phases': 'Hatua',
  'elections.detail.phasesBy': 'zimewekwa na bodi ya uchaguzi',
  'elections.detail.onBallot': 'Kwenye kura',
  'elections.detail.inBallotOrder': 'kwa mpangilio wa kura',
  'elections.detail.posA11y.one': '{n}, {title}, mgombea {count}, chagua {seats}',
  'elections.detail.posA11y.other': '{n}, {title}, wagombea {count}, chagua {seats}',
  'elections.detail.foldNames': 'Inakunja majina',
  'elections.detail.showNames': 'Inaonyesha majina',
  'elections.detail.pickPill': '{count} · chagua {seats}',
  'elections.detail.openProfileA11y': '. Fungua wasifu',
  'elections.detail.candidatesFailed': 'Wagombea hawakupakia',
  'elections.detail.noCandidates': 'Bado hakuna wagombea kwenye kura',
  'elections.detail.noCandidatesBody': 'Majina yataonekana hapa bodi ikiyaidhinisha.',

  'elections.detail.officialResults': 'Matokeo rasmi',
  'elections.detail.certified': 'Yameidhinishwa',
  'elections.detail.provisional': 'Ya muda',
  'elections.detail.resultA11y': '{name}: kura {votes}, asilimia {pct}',
  'elections.detail.electedA11y': ', amechaguliwa',
  'elections.detail.resultBarA11y': '{name} asilimia {pct}',
  'elections.detail.elected': 'Amechaguliwa',

  'elections.detail.check.identity': 'Utambulisho umethibitishwa',
  'elections.detail.check.identityDone': 'Kitambulisho chako na selfi ya moja kwa moja vimekubaliwa.',
  'elections.detail.check.identityTodo':
    'Kitambulisho chako na selfi ya moja kwa moja, vinakaguliwa na maafisa.',
  'elections.detail.check.face': 'Ukaguzi wa haraka wa uso',
  'elections.detail.check.faceBody':
    'Kabla tu ya kura kufunguka, ili tujue bado ni wewe unayeshika simu hii.',
  'elections.detail.check.ballot': 'Kura moja',
  'elections.detail.check.ballotDone': 'Imepigwa. Kura iliyopigwa haiwezi kubadilishwa.',
  'elections.detail.check.ballotTodo': 'Bado haijapigwa. Ikipigwa haiwezi kubadilishwa.',
  'elections.detail.check.doneA11y': '{title}, imekamilika. {body}',
  'elections.detail.check.todoA11y': '{title}, bado. {body}',
  'elections.detail.figuresNote':
    'Idadi ya walio kwenye orodha, waliopiga kura na waliojitokeza itaonekana hapa ukishapiga kura yako.',
  'elections.detail.statusFailed': 'Haikuwezekana kuangalia kama umepiga kura. Vuta chini ujaribu tena.',
  'elections.detail.notOnRoll':
    'Huonekani kwenye orodha ya wapiga kura wa uchaguzi huu, kwa hiyo huenda kura yako ikakataliwa. Uliza bodi ya uchaguzi kwanza.',

  'elections.detail.votingClosed': 'Kura imefungwa',
  'elections.detail.votingNotOpen': 'Kura bado haijafunguliwa',
  'elections.detail.commandCentreSub': 'Kusoma tu · waliojitokeza na ramani',
  'elections.detail.commandCentreA11y':
    'Kituo cha uongozi. Kusoma tu: waliojitokeza, kura kwa kila kiti na ramani',
  'elections.detail.tally': 'Hesabu kura',
  'elections.detail.release': 'Toa matokeo ya muda',
  'elections.detail.certify': 'Idhinisha matokeo rasmi',
  'elections.detail.writeBoard': 'Andikia bodi ya uchaguzi',
};

addTexts(en, sw);
type ElectionDetailTexts = typeof en;
declare global {
  interface AllTexts extends ElectionDetailTexts {}
}
