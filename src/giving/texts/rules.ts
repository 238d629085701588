import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'give.monthlyGift': 'Monthly gift',
  'give.shillings': '{amount} shillings',
  'give.err.whole': 'Enter an amount in whole shillings.',
  'give.err.min': 'The smallest M-Pesa gift is {amount}.',
  'give.err.max': 'M-Pesa takes up to {amount} in one payment.',
  'give.err.phone': 'Enter a Kenyan mobile number, like 0712 345 678.',
  'give.chip.held': 'Held for review',
  'give.chip.returned': 'Returned',
  'give.chip.beingReturned': 'Being returned',
  'give.chip.cancelled': 'Cancelled',
  'give.chip.notPaid': 'Not paid',
  'give.chip.waiting': 'Waiting',
  'give.failedDefault': 'M-Pesa did not take the payment. No money moved.',
} as const;

const sw: TranslationOf<typeof en> = {
  'give.monthlyGift': 'Mchango wa kila mwezi',
  'give.shillings': 'shilingi {amount}',
  'give.err.whole': 'Weka kiasi cha shilingi kamili, bila senti.',
  'give.err.min': 'Mchango mdogo zaidi kwa M-Pesa ni {amount}.',
  'give.err.max': 'M-Pesa inapokea hadi {amount} kwa malipo moja.',
  'give.err.phone': 'Weka nambari ya simu ya Kenya, kama 0712 345 678.',
  'give.chip.held': 'Unakaguliwa',
  'give.chip.returned': 'Umerudishwa',
  'give.chip.beingReturned': 'Unarudishwa',
  'give.chip.cancelled': 'Umeghairiwa',
  'give.chip.notPaid': 'Haujalipwa',
  'give.chip.waiting': 'Unasubiri',
  'give.failedDefault': 'M-Pesa haikupokea malipo. Hakuna pesa iliyotoka.',
};

addTexts(en, sw);
type GiftRuleTexts = typeof en;
declare global {
  interface AllTexts extends GiftRuleTexts {}
}
