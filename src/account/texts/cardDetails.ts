import {addTexts, type TranslationOf} from '../../i18n';

/** The details read from the ID card, on two pages of the registration: to be completed, and to be reviewed. */
const en = {
  'auth.reg.s3Title': 'Check your details',
  'auth.reg.s3BodyPhone':
    'This phone read these from the code lines on the back of your card. They are locked so your account matches your card exactly.',
  'auth.reg.s3BodyServer':
    'Quillmere read these from your photos. They are locked so your account matches your card exactly.',
  'auth.reg.registeringWith': 'Registering with',
  'auth.reg.chosenStep1': '{type} · chosen in step 1',

  'auth.reg.readFromCard': 'Read from your card',
  'auth.reg.readOnPhone': 'Read on this phone',
  'auth.reg.readByQuillmere': 'Read by Quillmere',
  'auth.reg.digitsVerified': 'Check digits verified',
  'auth.reg.digitsPass': 'Check digits pass',
  'auth.reg.digitsNotConfirmed': 'Check digits not confirmed',
  'auth.reg.notALookup':
    'A read of the card itself — not a lookup in any government register. An officer from your organisation still reviews it.',
  // These three form one paragraph.
  'auth.reg.lockedLead': 'These fields are locked to your card. ',
  'auth.reg.lockedBody':
    "If one is wrong, rescan the card — don't type over it. A wrong read is a bad photo, not a wrong card.",
  'auth.reg.lockedDigits': ' Fields marked CHECK DIGIT are confirmed by a check digit printed on the card.',

  'auth.reg.noBirthDate': "Your date of birth wasn't read from your card. You can't join without it.",
  'auth.reg.personalInfo': 'Personal information',
  'auth.reg.fullName': 'Full name',
  'auth.reg.nameFromFront': 'Name taken from the front of your card.',
  'auth.reg.nameHint': 'As read from your card. If a letter is wrong, correct it here.',
  'auth.reg.hintTyped': 'Typed by you.',
  'auth.reg.idNumber': 'ID number',
  'auth.reg.serialNumber': 'Serial number',
  'auth.reg.dateOfBirth': 'Date of birth',
  'auth.reg.gender': 'Gender',
  'auth.reg.cardExpires': 'Card expires',
  'auth.reg.checkDigit': 'Check digit',
  'auth.reg.lockedA11y': '{label}: {value}, locked',
  'auth.reg.notRead': 'not read',
  'auth.reg.confirmedByDigit': ', confirmed by a check digit',

  'auth.reg.whereYouVote': 'Where you vote',
  'auth.reg.locationOnCard': 'Location on your card',
  'auth.reg.readingPlaceholder': 'Reading…',
  'auth.reg.asOnCard': 'As on your card',
  'auth.reg.hintFront': 'Read from the front of your card by Quillmere. Change it if it is wrong.',
  'auth.reg.hintReading': 'Quillmere is reading the front of your card — this fills in if it can.',
  'auth.reg.hintOptional': 'Optional. As printed on your card.',
  'auth.reg.capturedStep2': 'What we captured in step 2',

  // Below this title, each step's name is in bold, followed by its line.
  'auth.reg.stillToCome': 'Still to come',
  'auth.reg.soonConsent': 'Consent',
  'auth.reg.soonConsentLine': ' — what your organisation may do with these details. You tick each one.',
  'auth.reg.soonAccount': 'Account',
  'pin.reg.soonAccountLine':
    ' — your phone (we text you a six-digit code), a PIN of 4 to 6 numbers, and an email if you want.',
  'auth.reg.soonReview': 'Review',
  'auth.reg.soonReviewLine': ' — everything on one page before the account is created.',

  'auth.reg.s6Title': 'Everything on one page',
  'auth.reg.s6Body': 'Check it before you create the account. Go back to change anything you typed.',
  'auth.reg.typed': ' (typed)',
  'auth.reg.organisation': 'Organisation',
  'auth.reg.type': 'Type',
  'auth.reg.fromIdCard': 'From your ID card',
  'auth.reg.serialNo': 'Serial no.',
  'auth.reg.read': 'Read',
  'auth.reg.onThisPhone': 'On this phone',
  'auth.reg.byQuillmere': 'By Quillmere',
  'auth.reg.checkDigits': 'Check digits',
  'auth.reg.verified': 'Verified',
  'auth.reg.pass': 'Pass',
  'auth.reg.notConfirmed': 'Not confirmed',
  'auth.reg.location': 'Location',
  'auth.reg.youAgreeTo': 'You agree to',
  'auth.reg.account': 'Account',
  'auth.reg.phone': 'Phone',
  'auth.reg.phoneConfirmedLabel': 'Phone confirmed',
  'auth.reg.notNeeded': 'Not needed',

  'auth.check.running': 'Quillmere is reading your photos too',
  'auth.check.runningBody':
    "Quillmere is still reading your photos to compare them with this phone's read. It gets a few more seconds when you create the account.",
  'auth.check.agreed': 'Quillmere read the same details',
  'auth.check.agreedBody': 'Quillmere read your photos and found the same details as this phone.',
  'auth.check.mismatch': 'Quillmere read something differently · see Review',
  'auth.check.readFieldsDifferently': 'Quillmere read {fields} differently',
  'auth.check.readCardDifferently': 'Quillmere read your card differently',
  'auth.check.thisPhone': 'This phone: ',
  'auth.check.pairA11y': '{field}: this phone read {device}, Quillmere read {server}',
  'auth.check.mismatchBody':
    'Your form keeps what this phone read from the code lines. The difference goes with your registration, an officer checks it, and you may be asked to photograph your card again when you verify your identity. If a detail is wrong, rescan your card now.',
  'auth.check.noCodeLines': "Quillmere couldn't read the code lines on the photo · see Review",
  'auth.check.noCodeLinesTitle': "Quillmere couldn't read the code lines on your photo",
  'auth.check.noCodeLinesBody':
    'This phone read them and every check digit passed, but the photo of the back did not read on Quillmere. Your registration still goes through; you may be asked to photograph your card again when you verify your identity. A sharper photo now may avoid that.',
  'auth.check.nothingToCompare': 'Quillmere had nothing to compare · an officer checks the photos',
  'auth.check.failed': "Quillmere's read didn't finish · an officer checks the photos",
  'auth.check.failedBody':
    "Quillmere's own read of your photos didn't finish. Your registration goes through with the details read on this phone, and an officer checks the photos.",
  'auth.check.serverNotConfirmedTitle': 'The check digits on your card were not confirmed',
  'auth.check.serverNotConfirmedBody':
    'Your registration still goes through, but you may be asked to photograph your card again when you verify your identity. A sharper photo of the back now may avoid that.',
} as const;

const sw: TranslationOf<typeof en> = {
  'auth.reg.s3Title': 'Angalia maelezo yako',
  'auth.reg.s3BodyPhone':
    'Simu hii imesoma maelezo haya kwenye mistari ya msimbo nyuma ya kadi yako. Yamefungwa ili akaunti yako ilingane kabisa na kadi yako.',
  'auth.reg.s3BodyServer':
    'Quillmere imesoma maelezo haya kwenye picha zako. Yamefungwa ili akaunti yako ilingane kabisa na kadi yako.',
  'auth.reg.registeringWith': 'Unajisajili kwenye',
  'auth.reg.chosenStep1': '{type} · ulichagua katika hatua ya 1',

  'auth.reg.readFromCard': 'Imesomwa kwenye kadi yako',
  'auth.reg.readOnPhone': 'Imesomwa kwenye simu hii',
  'auth.reg.readByQuillmere': 'Imesomwa na Quillmere',
  'auth.reg.digitsVerified': 'Tarakimu za ukaguzi zimethibitishwa',
  'auth.reg.digitsPass': 'Tarakimu za ukaguzi zimepita',
  'auth.reg.digitsNotConfirmed': 'Tarakimu za ukaguzi hazijathibitishwa',
  'auth.reg.notALookup':
    'Huu ni usomaji wa kadi yenyewe — si utafutaji katika sajili yoyote ya serikali. Afisa wa shirika lako bado ataikagua.',
  'auth.reg.lockedLead': 'Sehemu hizi zimefungwa kwa kadi yako. ',
  'auth.reg.lockedBody':
    'Ikiwa moja si sahihi, piga picha ya kadi tena — usiandike juu yake. Usomaji mbaya ni picha mbaya, si kadi mbaya.',
  'auth.reg.lockedDigits':
    ' Sehemu zilizowekwa alama ya TARAKIMU YA UKAGUZI zimethibitishwa na tarakimu ya ukaguzi iliyochapishwa kwenye kadi.',

  'auth.reg.noBirthDate':
    'Tarehe yako ya kuzaliwa haikusomwa kwenye kadi yako. Huwezi kujiunga bila tarehe hiyo.',
  'auth.reg.personalInfo': 'Taarifa binafsi',
  'auth.reg.fullName': 'Jina kamili',
  'auth.reg.nameFromFront': 'Jina limesomwa upande wa mbele wa kadi yako.',
  'auth.reg.nameHint': 'Kama lilivyosomwa kwenye kadi yako. Ikiwa herufi si sahihi, irekebishe hapa.',
  'auth.reg.hintTyped': 'Umeandika wewe.',
  'auth.reg.idNumber': 'Nambari ya kitambulisho',
  'auth.reg.serialNumber': 'Nambari ya mfululizo',
  'auth.reg.dateOfBirth': 'Tarehe ya kuzaliwa',
  'auth.reg.gender': 'Jinsia',
  'auth.reg.cardExpires': 'Kadi inaisha muda',
  'auth.reg.checkDigit': 'Tarakimu ya ukaguzi',
  'auth.reg.lockedA11y': '{label}: {value}, imefungwa',
  'auth.reg.notRead': 'haikusomwa',
  'auth.reg.confirmedByDigit': ', imethibitishwa na tarakimu ya ukaguzi',

  'auth.reg.whereYouVote': 'Mahali unapopigia kura',
  'auth.reg.locationOnCard': 'Mahali kwenye kadi yako',
  'auth.reg.readingPlaceholder': 'Inasoma…',
  'auth.reg.asOnCard': 'Kama kwenye kadi yako',
  'auth.reg.hintFront':
    'Quillmere imesoma hapa kwenye upande wa mbele wa kadi yako. Badilisha ikiwa si sahihi.',
  'auth.reg.hintReading': 'Quillmere inasoma upande wa mbele wa kadi yako — hapa patajazwa ikiwezekana.',
  'auth.reg.hintOptional': 'Si lazima. Kama ilivyochapishwa kwenye kadi yako.',
  'auth.reg.capturedStep2': 'Tulichopiga picha katika hatua ya 2',

  'auth.reg.stillToCome': 'Kinachofuata',
  'auth.reg.soonConsent': 'Idhini',
  'auth.reg.soonConsentLine':
    ' — kile ambacho shirika lako linaweza kufanya na maelezo haya. Unaweka alama kwenye kila kimoja.',
  'auth.reg.soonAccount': 'Akaunti',
  'pin.reg.soonAccountLine':
    ' — simu yako (tunakutumia nambari ya tarakimu sita kwa SMS), PIN ya nambari 4 hadi 6, na barua pepe ukipenda.',
  'auth.reg.soonReview': 'Hakiki',
  'auth.reg.soonReviewLine': ' — kila kitu kwenye ukurasa mmoja kabla akaunti haijafunguliwa.',

  'auth.reg.s6Title': 'Kila kitu kwenye ukurasa mmoja',
  'auth.reg.s6Body': 'Angalia kabla ya kufungua akaunti. Rudi nyuma ili ubadilishe ulichoandika.',
  'auth.reg.typed': ' (imeandikwa)',
  'auth.reg.organisation': 'Shirika',
  'auth.reg.type': 'Aina',
  'auth.reg.fromIdCard': 'Kutoka kwenye kitambulisho chako',
  'auth.reg.serialNo': 'Nambari ya mfululizo',
  'auth.reg.read': 'Usomaji',
  'auth.reg.onThisPhone': 'Kwenye simu hii',
  'auth.reg.byQuillmere': 'Umefanywa na Quillmere',
  'auth.reg.checkDigits': 'Tarakimu za ukaguzi',
  'auth.reg.verified': 'Zimethibitishwa',
  'auth.reg.pass': 'Zimepita',
  'auth.reg.notConfirmed': 'Bila uthibitisho',
  'auth.reg.location': 'Mahali',
  'auth.reg.youAgreeTo': 'Unakubali',
  'auth.reg.account': 'Akaunti',
  'auth.reg.phone': 'Simu',
  'auth.reg.phoneConfirmedLabel': 'Simu imethibitishwa',
  'auth.reg.notNeeded': 'Haihitajiki',

  'auth.check.running': 'Quillmere inasoma picha zako pia',
  'auth.check.runningBody':
    'Quillmere bado inasoma picha zako ili kuzilinganisha na usomaji wa simu hii. Inapata sekunde chache zaidi unapofungua akaunti.',
  'auth.check.agreed': 'Quillmere imesoma maelezo yaleyale',
  'auth.check.agreedBody': 'Quillmere imesoma picha zako na kupata maelezo yaleyale kama simu hii.',
  'auth.check.mismatch': 'Quillmere imesoma kitu tofauti · tazama Hakiki',
  'auth.check.readFieldsDifferently': 'Quillmere imesoma tofauti: {fields}',
  'auth.check.readCardDifferently': 'Quillmere imesoma kadi yako tofauti',
  'auth.check.thisPhone': 'Simu hii: ',
  'auth.check.pairA11y': '{field}: simu hii imesoma {device}, Quillmere imesoma {server}',
  'auth.check.mismatchBody':
    'Fomu yako inabaki na kile simu hii ilisoma kutoka kwenye mistari ya msimbo. Tofauti hiyo inaenda pamoja na usajili wako, afisa anaikagua, na huenda ukaombwa kupiga picha ya kadi yako tena unapothibitisha utambulisho. Ikiwa maelezo fulani si sahihi, piga picha ya kadi yako tena sasa.',
  'auth.check.noCodeLines': 'Quillmere haikuweza kusoma mistari ya msimbo kwenye picha · tazama Hakiki',
  'auth.check.noCodeLinesTitle': 'Quillmere haikuweza kusoma mistari ya msimbo kwenye picha yako',
  'auth.check.noCodeLinesBody':
    'Simu hii iliisoma na kila tarakimu ya ukaguzi ilipita, lakini picha ya upande wa nyuma haikusomeka kwenye Quillmere. Usajili wako bado unaendelea; huenda ukaombwa kupiga picha ya kadi yako tena unapothibitisha utambulisho. Picha iliyo wazi zaidi sasa inaweza kuzuia hilo.',
  'auth.check.nothingToCompare': 'Quillmere haikuwa na cha kulinganisha · afisa anakagua picha',
  'auth.check.failed': 'Usomaji wa Quillmere haukukamilika · afisa anakagua picha',
  'auth.check.failedBody':
    'Usomaji wa Quillmere wa picha zako haukukamilika. Usajili wako unaendelea kwa maelezo yaliyosomwa kwenye simu hii, na afisa anakagua picha.',
  'auth.check.serverNotConfirmedTitle': 'Tarakimu za ukaguzi kwenye kadi yako hazikuthibitishwa',
  'auth.check.serverNotConfirmedBody':
    'Usajili wako bado unaendelea, lakini huenda ukaombwa kupiga picha ya kadi yako tena unapothibitisha utambulisho. Picha iliyo wazi zaidi ya upande wa nyuma sasa inaweza kuzuia hilo.',
};

addTexts(en, sw);
type CardDetailsTexts = typeof en;
declare global {
  interface AllTexts extends CardDetailsTexts {}
}
