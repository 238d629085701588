import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'give.demoPill': 'DEMO · no money moves',
  'give.demoMoved': 'Demo · no money moved',
  'give.wait.title': 'Check your phone',
  'give.timeout.title': 'M-Pesa has not answered yet',
  'give.timeout.line':
    'If you entered your PIN, the gift shows under Your giving this year once M-Pesa confirms it. Check again before a new gift, so you do not pay twice.',
  'give.failed.title': 'The payment did not go through',
  'give.seconds': '{count} seconds',
  'give.waitingFor': 'Waiting for M-Pesa',
  'give.noMoneyMoved': 'No money moved.',
  'give.startAgain': 'Wrong number? Start again',
  'give.checkAgain': 'Check again',
  'give.newGift': 'Start a new gift',
  'give.changeAmountOrNumber': 'Change the amount or number',
  'give.phone': 'Phone',
  'give.amountLabel': 'Amount',
  'give.to': 'To',
  'give.thanksName': 'Thank you, {name}',
  'give.thanks': 'Thank you',
  'give.done.confirmed': 'to {title} is confirmed',
  'give.done.held': 'to {title} is held for review',
  'give.done.returned': 'to {title} is being returned',
  'give.heldBody': '{org} checks some gifts before they count. Nothing more is needed from you.',
  'give.returnedBody': '{org} is returning this gift to you.',
  'give.receipt': 'Receipt',
  'give.beingIssued': 'Being issued',
  'give.notIssued': 'Not issued',
  'give.mpesa': 'M-Pesa',
  'give.notGiven': 'Not given',
  'give.date': 'Date',
  'give.monthlySet':
    'Monthly gift set: a payment prompt on the {day} of each month. You approve each one with your PIN.',
  'give.giveAgain': 'Give again',
  'give.seeReceipt': 'See your receipt',
} as const;

const sw: TranslationOf<typeof en> = {
  'give.demoPill': 'MAJARIBIO · hakuna pesa inayotoka',
  'give.demoMoved': 'Majaribio · hakuna pesa iliyotoka',
  'give.wait.title': 'Angalia simu yako',
  'give.timeout.title': 'M-Pesa bado haijajibu',
  'give.timeout.line':
    'Kama uliweka PIN yako, mchango utaonekana kwenye Michango yako mwaka huu M-Pesa ikithibitisha. Angalia tena kabla ya mchango mpya, usije ukalipa mara mbili.',
  'give.failed.title': 'Malipo hayakufanikiwa',
  'give.seconds': 'sekunde {count}',
  'give.waitingFor': 'Tunasubiri M-Pesa',
  'give.noMoneyMoved': 'Hakuna pesa iliyotoka.',
  'give.startAgain': 'Nambari si sahihi? Anza upya',
  'give.checkAgain': 'Angalia tena',
  'give.newGift': 'Anza mchango mpya',
  'give.changeAmountOrNumber': 'Badilisha kiasi au nambari',
  'give.phone': 'Simu',
  'give.amountLabel': 'Kiasi',
  'give.to': 'Kwa',
  'give.thanksName': 'Asante, {name}',
  'give.thanks': 'Asante',
  'give.done.confirmed': 'Mchango wako kwa {title} umethibitishwa',
  'give.done.held': 'Mchango wako kwa {title} unakaguliwa',
  'give.done.returned': 'Mchango wako kwa {title} unarudishwa',
  'give.heldBody': '{org} hukagua baadhi ya michango kabla ya kuihesabu. Huhitaji kufanya lolote zaidi.',
  'give.returnedBody': '{org} inakurudishia mchango huu.',
  'give.receipt': 'Risiti',
  'give.beingIssued': 'Inatolewa',
  'give.notIssued': 'Haijatolewa',
  'give.mpesa': 'M-Pesa',
  'give.notGiven': 'Haijatolewa',
  'give.date': 'Tarehe',
  'give.monthlySet':
    'Mchango wa kila mwezi umewekwa: ombi la malipo tarehe {day} kila mwezi. Unaidhinisha kila moja kwa PIN yako.',
  'give.giveAgain': 'Changia tena',
  'give.seeReceipt': 'Ona risiti yako',
};

addTexts(en, sw);
type GivePageTexts = typeof en;
declare global {
  interface AllTexts extends GivePageTexts {}
}
