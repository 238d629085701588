import {addTexts, type TranslationOf} from '../../i18n';

/** The receipt after a cast, the slip that carries its codes, and the list of all receipts. */
const en = {
  'elections.ballot.receipt': 'Receipt',
  'elections.ballot.backToElection': 'Back to election',
  'elections.ballot.viewAllReceipts': 'View all receipts',
  'elections.ballot.isRecordedLead': 'Your ballot is ',
  'elections.ballot.isRecordedWord': 'recorded',
  'elections.ballot.allInOne': 'All {count} positions went in one ballot.',
  'elections.ballot.noCodeBack':
    'The ballot was accepted but no receipt code came back. Open Receipts to see the code saved on your account.',
  'elections.ballot.organisation': 'Organisation',
  'elections.ballot.countedWhen': 'when the board closes, {when}',
  'elections.ballot.countedWhenClose': 'when the board closes the ballot',
  'elections.ballot.pickTitle': 'Enter this code and pick {title}.',
  'elections.ballot.savedUnder': 'Saved under Receipts on this account. Nobody can make you show it.',
  'elections.ballot.earlierOne':
    'You had already voted in this election. This receipt is of that ballot. The one that you have just marked was not cast.',
  'elections.ballot.oneOfThem':
    'You sent ballots with different choices, and one of them was recorded. Nobody knows which, since nobody sees how you voted.',

  'elections.share.title': 'Quillmere ballot receipt',
  'elections.share.election': 'Election: {title}',
  'elections.share.recorded': 'Recorded: {when}',
  'elections.share.note':
    'This code shows a ballot was recorded. It does not show how anyone voted. Check it at {address} after signing in.',

  'elections.slip.title': 'Quillmere · ballot receipt',
  'elections.slip.code': 'Receipt code',
  'elections.slip.codeFor': 'Receipt code · {position}',
  'elections.slip.codeA11y': 'Receipt code {code}',
  'elections.slip.yourChoices': 'Your choices',
  'elections.slip.notShown': 'Not shown',
  'elections.slip.keepLead': 'Keep this receipt;',
  'elections.slip.keepTail': 'it shows your ballot was recorded, not how you voted.',
  'elections.slip.checkLater': 'Check it later',
  'elections.slip.signInAt': 'Sign in at ',
  'elections.slip.step3a': 'Before the close it says ',
  'elections.slip.step3b': '; after the board closes the ballot, ',
  'elections.slip.step3c': '.',

  'elections.receipts.title': 'Receipts',
  'elections.receipts.subtitle': 'Ballots cast on this account',
  'elections.receipts.heading': 'Your receipts',
  'elections.receipts.introLead': 'Each shows a ballot was ',
  'elections.receipts.introWord': 'recorded',
  'elections.receipts.introTail': ', never your choice.',
  'elections.receipts.loadFailed': "Couldn't load your receipts",
  'elections.receipts.counted': 'Counted',
  'elections.receipts.awaitClose': 'Await close',
  'elections.receipts.unchecked.one':
    '{count} election could not be checked just now, so a receipt may be missing. Pull down to try again.',
  'elections.receipts.unchecked.other':
    '{count} elections could not be checked just now, so a receipt may be missing. Pull down to try again.',
  'elections.receipts.empty': 'No receipts yet',
  'elections.receipts.emptyBody': 'When you cast a ballot you get a receipt code. It shows here.',
  'elections.receipts.newest': 'Newest',
  'elections.receipts.earlier': 'Earlier',
  'elections.receipts.rowShow': '{title}, {state}. Show receipt codes',
  'elections.receipts.rowHide': '{title}, {state}. Hide receipt codes',
  'elections.receipts.codeNotReturned': 'Code not returned',
  'elections.receipts.pickElection': 'Enter the code and pick its election.',
  'elections.receipts.answers':
    'It answers Recorded or Counted — never your choice. Nobody can make you show it.',
  'elections.receipts.noServerCode': 'The server did not return a code for this ballot.',
  'elections.receipts.status': 'Status',
  'elections.receipts.openElection': 'Open election',
} as const;

const sw: TranslationOf<typeof en> = {
  'elections.ballot.receipt': 'Risiti',
  'elections.ballot.backToElection': 'Rudi kwenye uchaguzi',
  'elections.ballot.viewAllReceipts': 'Ona risiti zote',
  'elections.ballot.isRecordedLead': 'Kura yako ',
  'elections.ballot.isRecordedWord': 'imerekodiwa',
  'elections.ballot.allInOne': 'Viti vyote {count} viko kwenye kura moja.',
  'elections.ballot.noCodeBack':
    'Kura imepokelewa lakini msimbo wa risiti haukurudi. Fungua Risiti ili uone msimbo uliohifadhiwa kwenye akaunti yako.',
  'elections.ballot.organisation': 'Shirika',
  'elections.ballot.countedWhen': 'Bado. Itahesabiwa bodi ikifunga kura, {when}',
  'elections.ballot.countedWhenClose': 'Bado. Itahesabiwa bodi ikifunga kura',
  'elections.ballot.pickTitle': 'Weka msimbo huu na uchague {title}.',
  'elections.ballot.savedUnder':
    'Imehifadhiwa kwenye Risiti za akaunti hii. Hakuna anayeweza kukulazimisha uionyeshe.',
  'elections.ballot.earlierOne':
    'Ulikuwa umeshapiga kura kwenye uchaguzi huu. Risiti hii ni ya kura hiyo. Ile uliyojaza sasa hivi haikupigwa.',
  'elections.ballot.oneOfThem':
    'Ulituma kura zenye machaguo tofauti, na moja kati yake imerekodiwa. Hakuna anayejua ni ipi, kwa sababu hakuna anayeona ulivyopiga kura.',

  'elections.share.title': 'Risiti ya kura ya Quillmere',
  'elections.share.election': 'Uchaguzi: {title}',
  'elections.share.recorded': 'Ilirekodiwa: {when}',
  'elections.share.note':
    'Msimbo huu unaonyesha kura ilirekodiwa. Hauonyeshi jinsi mtu yeyote alivyopiga kura. Uangalie kwenye {address} baada ya kuingia.',

  'elections.slip.title': 'Quillmere · risiti ya kura',
  'elections.slip.code': 'Msimbo wa risiti',
  'elections.slip.codeFor': 'Msimbo wa risiti · {position}',
  'elections.slip.codeA11y': 'Msimbo wa risiti {code}',
  'elections.slip.yourChoices': 'Machaguo yako',
  'elections.slip.notShown': 'Hayaonyeshwi',
  'elections.slip.keepLead': 'Hifadhi risiti hii;',
  'elections.slip.keepTail': 'inaonyesha kura yako ilirekodiwa, si ulivyopiga.',
  'elections.slip.checkLater': 'Iangalie baadaye',
  'elections.slip.signInAt': 'Ingia kwenye ',
  'elections.slip.step3a': 'Kabla ya kura kufungwa inasema ',
  'elections.slip.step3b': '; bodi ikishafunga kura, ',
  'elections.slip.step3c': '.',

  'elections.receipts.title': 'Risiti',
  'elections.receipts.subtitle': 'Kura zilizopigwa kwenye akaunti hii',
  'elections.receipts.heading': 'Risiti zako',
  'elections.receipts.introLead': 'Kila moja inaonyesha kura ',
  'elections.receipts.introWord': 'ilirekodiwa',
  'elections.receipts.introTail': ', kamwe si chaguo lako.',
  'elections.receipts.loadFailed': 'Risiti zako hazikupakia',
  'elections.receipts.counted': 'Zimehesabiwa',
  'elections.receipts.awaitClose': 'Zinasubiri',
  'elections.receipts.unchecked.one':
    'Uchaguzi {count} haukuweza kuangaliwa sasa hivi, kwa hiyo risiti inaweza kukosekana. Vuta chini ujaribu tena.',
  'elections.receipts.unchecked.other':
    'Chaguzi {count} hazikuweza kuangaliwa sasa hivi, kwa hiyo risiti inaweza kukosekana. Vuta chini ujaribu tena.',
  'elections.receipts.empty': 'Bado hakuna risiti',
  'elections.receipts.emptyBody': 'Ukipiga kura unapata msimbo wa risiti. Unaonekana hapa.',
  'elections.receipts.newest': 'Mpya zaidi',
  'elections.receipts.earlier': 'Za awali',
  'elections.receipts.rowShow': '{title}, {state}. Onyesha misimbo ya risiti',
  'elections.receipts.rowHide': '{title}, {state}. Ficha misimbo ya risiti',
  'elections.receipts.codeNotReturned': 'Msimbo haukurudi',
  'elections.receipts.pickElection': 'Weka msimbo na uchague uchaguzi wake.',
  'elections.receipts.answers':
    'Inajibu Imerekodiwa au Imehesabiwa — kamwe si chaguo lako. Hakuna anayeweza kukulazimisha uionyeshe.',
  'elections.receipts.noServerCode': 'Seva haikurudisha msimbo wa kura hii.',
  'elections.receipts.status': 'Hali',
  'elections.receipts.openElection': 'Fungua uchaguzi',
};

addTexts(en, sw);
type ReceiptTexts = typeof en;
declare global {
  interface AllTexts extends ReceiptTexts {}
}
