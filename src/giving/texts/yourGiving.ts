import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'give.yourGiving': 'Your giving this year',
  'give.yearA11y.one': '{amount}, {count} gift this year',
  'give.yearA11y.other': '{amount}, {count} gifts this year',
  'give.giftsFailed': "Couldn't load your gifts",
  'give.receiptA11y': 'receipt {number}',
  'give.opensReceipt': 'Opens the receipt',
  'give.noGifts': 'No gifts yet this year',
  'give.noGiftsBody': 'Each gift shows here with its receipt number.',
  'give.monthlyGifts': 'Monthly gifts',
  'give.onThe': 'on the {day}',
  'give.next': 'next {date}',
  'give.aGift': 'A gift',
  'give.everyMonthWhat': '{what} every month',
  'give.paused': 'Paused',
  'give.stop': 'Stop',
  'give.stopA11y': 'Stop the monthly gift of {amount} to {title}',
  'give.thisAmount': 'this amount',
  'give.everyMonthTo': '{amount} every month to {title}',
  'give.thisGift': 'This gift',
  'give.stop.title': 'Stop this monthly gift?',
  'give.stop.body': '{what}. No more payment prompts will come. Gifts already made stay as they are.',
  'give.stop.keep': 'Keep it',
  'give.stop.confirm': 'Stop monthly gift',
  'give.stop.done': 'Monthly gift stopped.',
  'give.stop.failed': "Couldn't stop the monthly gift",
  'give.receipt.openFailed': "Couldn't open the receipt",
  'give.receipt.openFailedBody': 'Try again in a moment.',
} as const;

const sw: TranslationOf<typeof en> = {
  'give.yourGiving': 'Michango yako mwaka huu',
  'give.yearA11y.one': '{amount}, mchango {count} mwaka huu',
  'give.yearA11y.other': '{amount}, michango {count} mwaka huu',
  'give.giftsFailed': 'Michango yako haikupakia',
  'give.receiptA11y': 'risiti {number}',
  'give.opensReceipt': 'Hufungua risiti',
  'give.noGifts': 'Bado hujachangia mwaka huu',
  'give.noGiftsBody': 'Kila mchango huonekana hapa na nambari ya risiti yake.',
  'give.monthlyGifts': 'Michango ya kila mwezi',
  'give.onThe': 'tarehe {day}',
  'give.next': 'ijayo {date}',
  'give.aGift': 'Mchango',
  'give.everyMonthWhat': '{what} kila mwezi',
  'give.paused': 'Umesitishwa',
  'give.stop': 'Simamisha',
  'give.stopA11y': 'Simamisha mchango wa kila mwezi wa {amount} kwa {title}',
  'give.thisAmount': 'kiasi hiki',
  'give.everyMonthTo': '{amount} kila mwezi kwa {title}',
  'give.thisGift': 'Mchango huu',
  'give.stop.title': 'Unataka kusimamisha mchango huu wa kila mwezi?',
  'give.stop.body': '{what}. Maombi ya malipo hayatakuja tena. Michango uliyokwisha kutoa inabaki ilivyo.',
  'give.stop.keep': 'Usisimamishe',
  'give.stop.confirm': 'Simamisha mchango',
  'give.stop.done': 'Mchango wa kila mwezi umesimamishwa.',
  'give.stop.failed': 'Mchango wa kila mwezi haukusimamishwa',
  'give.receipt.openFailed': 'Risiti haikufunguka',
  'give.receipt.openFailedBody': 'Jaribu tena baada ya muda mfupi.',
};

addTexts(en, sw);
type YourGivingTexts = typeof en;
declare global {
  interface AllTexts extends YourGivingTexts {}
}
