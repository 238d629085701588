import {addTexts, type TranslationOf} from '../../i18n';

const en = {
  'give.err.unreadable':
    "Quillmere's answer could not be read. Check Your giving this year before trying again.",
  'give.err.timeout':
    'Quillmere took too long to answer. If a payment prompt comes to your phone you can approve it. Check Your giving this year before trying again.',
  'give.parting':
    'Your session has ended. If a payment prompt comes to your phone you can approve it. Sign in again and check Your giving this year before you give again.',
  'give.err.send': 'Could not send the payment prompt. Try again.',
  'give.another.title': 'Send a new payment prompt?',
  'give.another.open': 'An earlier one is still open. If you pay both, you give twice.',
  'give.another.unknown':
    'Your gifts could not be read, so an earlier one may still be open. If you pay both, you give twice.',
  'give.another.send': 'Send prompt',
  'give.notMade': 'Payment not made. {reason}',
  'give.promptSent': 'Payment prompt sent to {phone}. {pin}',
  'give.pinLine': 'Enter your M-Pesa PIN on the prompt. Quillmere and the party never see your PIN.',
  'give.received': 'Gift received.',
  'give.receivedAmount': 'Gift received, {amount}.',
  'give.receiptNo': 'Receipt {number}.',
  'give.receivedHeld': 'Gift received and held for the party to review.',
  'give.receivedReturning': 'Gift received. The party is returning it.',
  'give.noAnswerYet': 'M-Pesa has not answered yet.',
  'give.checkingAgain': 'Checking with M-Pesa again.',
} as const;

const sw: TranslationOf<typeof en> = {
  'give.err.unreadable':
    'Jibu la Quillmere halikusomeka. Angalia Michango yako mwaka huu kabla ya kujaribu tena.',
  'give.err.timeout':
    'Quillmere imechelewa kujibu. Ombi la malipo likija kwenye simu yako, unaweza kuliidhinisha. Angalia Michango yako mwaka huu kabla ya kujaribu tena.',
  'give.parting':
    'Muda wako wa kuingia umeisha. Ombi la malipo likija kwenye simu yako, unaweza kuliidhinisha. Ingia tena uangalie Michango yako mwaka huu kabla ya kuchangia tena.',
  'give.err.send': 'Ombi la malipo halikutumwa. Jaribu tena.',
  'give.another.title': 'Unataka kutuma ombi jipya la malipo?',
  'give.another.open': 'Ombi la awali bado linasubiri. Ukilipa yote mawili, utachangia mara mbili.',
  'give.another.unknown':
    'Michango yako haikusomeka, kwa hiyo huenda ombi la awali bado linasubiri. Ukilipa yote mawili, utachangia mara mbili.',
  'give.another.send': 'Tuma ombi',
  'give.notMade': 'Malipo hayakufanyika. {reason}',
  'give.promptSent': 'Ombi la malipo limetumwa kwa {phone}. {pin}',
  'give.pinLine': 'Weka PIN yako ya M-Pesa kwenye ombi. Quillmere na chama hawaioni PIN yako kamwe.',
  'give.received': 'Mchango umepokelewa.',
  'give.receivedAmount': 'Mchango umepokelewa, {amount}.',
  'give.receiptNo': 'Risiti {number}.',
  'give.receivedHeld': 'Mchango umepokelewa na chama kinaukagua.',
  'give.receivedReturning': 'Mchango umepokelewa. Chama kinaurudisha.',
  'give.noAnswerYet': 'M-Pesa bado haijajibu.',
  'give.checkingAgain': 'Tunauliza M-Pesa tena.',
};

addTexts(en, sw);
type GiftSendingTexts = typeof en;
declare global {
  interface AllTexts extends GiftSendingTexts {}
}
