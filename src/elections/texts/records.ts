import {addTexts, type TranslationOf} from '../../i18n';

/** The words that all election screens have for statuses, times and receipts. */
const en = {
  'elections.position': 'Position',

  'elections.status.DRAFT': 'Draft',
  'elections.status.PUBLISHED': 'Published',
  'elections.status.REGISTRATION_OPEN': 'Nominations open',
  'elections.status.REGISTRATION_CLOSED': 'Nominations closed',
  'elections.status.VOTING_OPEN': 'Voting open',
  'elections.status.VOTING_CLOSED': 'Voting closed',
  'elections.status.TALLYING': 'Counting',
  'elections.status.RESULTS_ANNOUNCED': 'Provisional results',
  'elections.status.DISPUTE_PERIOD': 'Appeals window',
  'elections.status.CERTIFIED': 'Certified',
  'elections.status.ARCHIVED': 'Archived',
  'elections.status.unknown': 'unknown',

  'elections.left.dh': '{d}d {h}h',
  'elections.left.hm': '{h}h {m}m',
  'elections.left.m': '{m}m',
  'elections.window.oneDay': 'Voting {from}–{to}',
  'elections.window.opens': 'Voting opens {when}',
  'elections.window.closes': 'Voting closes {when}',
  'elections.window.notSet': 'Voting date not set yet',

  'elections.receipt.recorded': 'Recorded',
  'elections.receipt.recordedLine': 'Counted when the board closes the ballot.',
  'elections.receipt.counting': 'Counting',
  'elections.receipt.countingLine': 'Voting has closed. The board is counting.',
  'elections.receipt.counted': 'Counted',
  'elections.receipt.countedLine': 'Included in the count. Your choice is not shown and cannot be.',
} as const;

const sw: TranslationOf<typeof en> = {
  'elections.position': 'Kiti',

  'elections.status.DRAFT': 'Rasimu',
  'elections.status.PUBLISHED': 'Imetangazwa',
  'elections.status.REGISTRATION_OPEN': 'Uteuzi uko wazi',
  'elections.status.REGISTRATION_CLOSED': 'Uteuzi umefungwa',
  'elections.status.VOTING_OPEN': 'Kura iko wazi',
  'elections.status.VOTING_CLOSED': 'Kura imefungwa',
  'elections.status.TALLYING': 'Inahesabiwa',
  'elections.status.RESULTS_ANNOUNCED': 'Matokeo ya muda',
  'elections.status.DISPUTE_PERIOD': 'Muda wa rufaa',
  'elections.status.CERTIFIED': 'Imeidhinishwa',
  'elections.status.ARCHIVED': 'Imehifadhiwa',
  'elections.status.unknown': 'haijulikani',

  'elections.left.dh': 'siku\u00a0{d} saa\u00a0{h}',
  'elections.left.hm': 'saa\u00a0{h} dk\u00a0{m}',
  'elections.left.m': 'dk\u00a0{m}',
  'elections.window.oneDay': 'Kura {from}–{to}',
  'elections.window.opens': 'Kura inafunguliwa {when}',
  'elections.window.closes': 'Kura inafungwa {when}',
  'elections.window.notSet': 'Tarehe ya kura bado haijawekwa',

  'elections.receipt.recorded': 'Imerekodiwa',
  'elections.receipt.recordedLine': 'Itahesabiwa bodi ikifunga kura.',
  'elections.receipt.counting': 'Inahesabiwa',
  'elections.receipt.countingLine': 'Kura imefungwa. Bodi inahesabu.',
  'elections.receipt.counted': 'Imehesabiwa',
  'elections.receipt.countedLine': 'Imo kwenye hesabu. Chaguo lako halionyeshwi na haliwezi kuonyeshwa.',
};

addTexts(en, sw);
type ElectionRecordTexts = typeof en;
declare global {
  interface AllTexts extends ElectionRecordTexts {}
}
