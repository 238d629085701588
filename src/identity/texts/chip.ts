import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'kyc.nfc.row.found': 'Card found',
  'kyc.nfc.row.opened': 'Chip opened with the details printed on your card',
  'kyc.nfc.row.data': 'Name, number, nationality and date of birth read',
  'kyc.nfc.row.photo': 'Photo stored on the chip read',
  'kyc.nfc.row.noPhoto': 'The chip gave no photo',
  'kyc.nfc.fail.bac':
    "The chip didn't open with the details we have for your card. Usually the card moved during the read, or the card on file is a different one. Try again, or skip it.",
  'kyc.nfc.fail.notMaisha':
    "This card's chip didn't answer the way a Maisha Namba chip does. You can skip it: your document and selfie still go to review.",
  'kyc.nfc.fail.lost':
    'The phone lost contact with the card. Hold it flat and still against the middle of the phone and try again.',
  'kyc.nfc.fail.noData':
    'The chip opened but gave no details. Hold the card still and try again, or skip it.',
  'kyc.nfc.openSettingsYourself': 'Open your phone settings and turn on NFC, then come back.',
  'kyc.nfc.title.starting': 'Getting the chip reader ready',
  'kyc.nfc.title.unavailable': "The chip can't be read here",
  'kyc.nfc.title.disabled': 'NFC is turned off',
  'kyc.nfc.title.noDetails': 'Your card details are needed first',
  'kyc.nfc.title.waiting': 'Hold your card flat against the back of your phone',
  'kyc.nfc.title.reading': 'Reading the chip — keep the card still',
  'kyc.nfc.title.failed': "The chip read didn't finish",
  'kyc.nfc.body.unavailable':
    "This app can't reach a card's chip on this phone. That's fine: the chip read is optional and your document and selfie still go to review.",
  'kyc.nfc.body.disabled':
    'Turn on NFC in the phone settings and come back — this screen checks again by itself.',
  'kyc.nfc.body.noDetails':
    "The chip opens only with the number, birth date and expiry printed on your card, and we don't have them yet. Skipping is fine.",
  'kyc.nfc.body.waiting':
    'Near the middle of the phone, where the NFC antenna usually is. Keep it still for about five seconds.',
  'kyc.nfc.body.reading': "Don't move the card until all four lines are ticked.",
  'kyc.nfc.body.done':
    'The chip opened with the details printed on your card, so the card agrees with itself.',
  'kyc.nfc.live.starting': 'STARTING THE CHIP READER',
  'kyc.nfc.live.disabled': 'NFC IS OFF',
  'kyc.nfc.live.waiting': 'WAITING FOR YOUR CARD',
  'kyc.nfc.live.opening': "CARD FOUND · OPENING THE CHIP · DON'T MOVE IT",
  'kyc.nfc.live.photo': "READING THE PHOTO · DON'T MOVE IT",
  'kyc.nfc.live.data': "READING IDENTITY DATA · DON'T MOVE IT",
  'kyc.nfc.live.done': 'READ COMPLETE · STAYS ON THIS PHONE',
  'kyc.nfc.live.stopped': 'READ STOPPED',
  'kyc.nfc.skip': 'Skip the chip',
  'kyc.nfc.skipHint': 'The chip read is optional; your identity steps are not affected',
  'kyc.nfc.openSettings': 'Open NFC settings',
  'kyc.nfc.continueWithout': 'Continue without the chip',
  'kyc.nfc.screenTitle': 'Your card’s chip',
  'kyc.nfc.optionalChip': 'Optional · stays on this phone',
  'kyc.nfc.progressA11y': 'Chip read {pct} percent',
  'kyc.nfc.inProgress': 'in progress',
  'kyc.nfc.waiting': 'waiting',
  'kyc.nfc.looking': 'Looking for your card',
  'kyc.nfc.readFrom': 'READ FROM THE CHIP',
  'kyc.nfc.name': 'Name',
  'kyc.nfc.docNo': 'Document no.',
  'kyc.nfc.readTime': 'Read time',
  'kyc.nfc.photoA11y': 'Photo stored on the chip',
  'kyc.nfc.staysNote': 'This read stays on this phone. It is not sent with your identity submission.',
  'kyc.nfc.detail': 'Detail for support: {detail}',
  'kyc.nfc.help.title': 'What the chip read is for',
  'kyc.nfc.help.1s': 'The card checks itself.',
  'kyc.nfc.help.1t':
    'The chip opens only with details printed on the card. If it opens, the card agrees with itself.',
  'kyc.nfc.help.2s': 'It stays on this phone.',
  'kyc.nfc.help.2t': 'The read happens here. It is not a lookup in any register, and it is not sent.',
  'kyc.nfc.help.3s': "It's optional.",
  'kyc.nfc.help.3t': 'No NFC, or no chip? Skip it: your document and selfie still go to review.',
  'kyc.nfc.illustration':
    'The back of a phone with an ID card held flat against its middle; signal arcs show the chip being read',
} as const;

const sw: TranslationOf<typeof en> = {
  'kyc.nfc.row.found': 'Kadi imeonekana',
  'kyc.nfc.row.opened': 'Chipu imefunguka kwa maelezo yaliyochapishwa kwenye kadi yako',
  'kyc.nfc.row.data': 'Jina, nambari, uraia na tarehe ya kuzaliwa zimesomwa',
  'kyc.nfc.row.photo': 'Picha iliyo kwenye chipu imesomwa',
  'kyc.nfc.row.noPhoto': 'Chipu haikutoa picha',
  'kyc.nfc.fail.bac':
    'Chipu haikufunguka kwa maelezo tuliyonayo ya kadi yako. Kwa kawaida kadi ilisogea wakati wa usomaji, au kadi tuliyonayo ni nyingine. Jaribu tena, au uiruke.',
  'kyc.nfc.fail.notMaisha':
    'Chipu ya kadi hii haikujibu kama chipu ya Maisha Namba. Unaweza kuiruka: kitambulisho na selfi yako bado vinaenda kwa ukaguzi.',
  'kyc.nfc.fail.lost':
    'Simu ilipoteza mawasiliano na kadi. Ishike bapa bila kuisogeza katikati ya simu kisha ujaribu tena.',
  'kyc.nfc.fail.noData':
    'Chipu ilifunguka lakini haikutoa maelezo. Shika kadi bila kuisogeza ujaribu tena, au uiruke.',
  'kyc.nfc.openSettingsYourself': 'Fungua mipangilio ya simu yako uwashe NFC, kisha urudi.',
  'kyc.nfc.title.starting': 'Kisoma chipu kinaandaliwa',
  'kyc.nfc.title.unavailable': 'Chipu haiwezi kusomwa hapa',
  'kyc.nfc.title.disabled': 'NFC imezimwa',
  'kyc.nfc.title.noDetails': 'Maelezo ya kadi yako yanahitajika kwanza',
  'kyc.nfc.title.waiting': 'Shika kadi yako bapa nyuma ya simu yako',
  'kyc.nfc.title.reading': 'Inasoma chipu — usisogeze kadi',
  'kyc.nfc.title.failed': 'Usomaji wa chipu haukukamilika',
  'kyc.nfc.body.unavailable':
    'Programu hii haiwezi kufikia chipu ya kadi kwenye simu hii. Hakuna shida: kusoma chipu si lazima, na kitambulisho na selfi yako bado vinaenda kwa ukaguzi.',
  'kyc.nfc.body.disabled':
    'Washa NFC kwenye mipangilio ya simu kisha urudi — ukurasa huu unaangalia tena wenyewe.',
  'kyc.nfc.body.noDetails':
    'Chipu hufunguka tu kwa nambari, tarehe ya kuzaliwa na ya kuisha muda zilizochapishwa kwenye kadi yako, na bado hatuna. Unaweza kuruka.',
  'kyc.nfc.body.waiting':
    'Karibu na katikati ya simu, ambapo antena ya NFC huwa. Usiisogeze kwa takriban sekunde tano.',
  'kyc.nfc.body.reading': 'Usisogeze kadi hadi mistari yote minne iwe na tiki.',
  'kyc.nfc.body.done':
    'Chipu ilifunguka kwa maelezo yaliyochapishwa kwenye kadi yako, kwa hiyo kadi inajithibitisha yenyewe.',
  'kyc.nfc.live.starting': 'KISOMA CHIPU KINAANZA',
  'kyc.nfc.live.disabled': 'NFC IMEZIMWA',
  'kyc.nfc.live.waiting': 'INASUBIRI KADI YAKO',
  'kyc.nfc.live.opening': 'KADI IMEONEKANA · CHIPU INAFUNGULIWA · USIISOGEZE',
  'kyc.nfc.live.photo': 'INASOMA PICHA · USIISOGEZE',
  'kyc.nfc.live.data': 'INASOMA MAELEZO · USIISOGEZE',
  'kyc.nfc.live.done': 'IMESOMWA · INABAKI KWENYE SIMU HII',
  'kyc.nfc.live.stopped': 'USOMAJI UMESIMAMA',
  'kyc.nfc.skip': 'Ruka chipu',
  'kyc.nfc.skipHint': 'Kusoma chipu si lazima; hatua zako za utambulisho haziathiriwi',
  'kyc.nfc.openSettings': 'Fungua mipangilio ya NFC',
  'kyc.nfc.continueWithout': 'Endelea bila chipu',
  'kyc.nfc.screenTitle': 'Chipu ya kadi yako',
  'kyc.nfc.optionalChip': 'Si lazima · inabaki kwenye simu hii',
  'kyc.nfc.progressA11y': 'Chipu imesomwa asilimia {pct}',
  'kyc.nfc.inProgress': 'inaendelea',
  'kyc.nfc.waiting': 'inasubiri',
  'kyc.nfc.looking': 'Inatafuta kadi yako',
  'kyc.nfc.readFrom': 'IMESOMWA KWENYE CHIPU',
  'kyc.nfc.name': 'Jina',
  'kyc.nfc.docNo': 'Nambari ya hati',
  'kyc.nfc.readTime': 'Muda wa kusoma',
  'kyc.nfc.photoA11y': 'Picha iliyo kwenye chipu',
  'kyc.nfc.staysNote': 'Usomaji huu unabaki kwenye simu hii. Hautumwi pamoja na ombi lako la utambulisho.',
  'kyc.nfc.detail': 'Maelezo kwa msaada: {detail}',
  'kyc.nfc.help.title': 'Usomaji wa chipu ni wa nini',
  'kyc.nfc.help.1s': 'Kadi inajikagua yenyewe.',
  'kyc.nfc.help.1t':
    'Chipu hufunguka tu kwa maelezo yaliyochapishwa kwenye kadi. Ikifunguka, kadi inajithibitisha yenyewe.',
  'kyc.nfc.help.2s': 'Inabaki kwenye simu hii.',
  'kyc.nfc.help.2t': 'Usomaji unafanyika hapa. Hakuna kinachotafutwa kwenye sajili yoyote, na hautumwi.',
  'kyc.nfc.help.3s': 'Si lazima.',
  'kyc.nfc.help.3t':
    'Hakuna NFC, au hakuna chipu? Iruke: kitambulisho na selfi yako bado vinaenda kwa ukaguzi.',
  'kyc.nfc.illustration':
    'Nyuma ya simu na kitambulisho kikishikwa bapa katikati yake; mawimbi yanaonyesha chipu ikisomwa',
};

addTexts(en, sw);
type ChipTexts = typeof en;
declare global {
  interface AllTexts extends ChipTexts {}
}
