import {expect, test} from 'vitest';
import {nextRefreshTime} from './nextRefreshTime';
import type {Election} from './records';

const at = (time: string) => Date.parse(`2026-03-05T${time}Z`);
const election = (status: string, opens?: string, closes?: string): Election => ({
  id: status,
  status,
  timeline: {votingOpens: opens && `2026-03-05T${opens}Z`, votingCloses: closes && `2026-03-05T${closes}Z`},
});
const open = election('VOTING_OPEN', '08:00:00', '17:00:00');
const coming = election('PUBLISHED', '12:00:00', '17:00:00');

test.each<[string, Election[], string, string | null]>([
  ['in the minute after an election closes', [open], '16:00:00', '17:00:15'],
  ['in the minute after one opens, when that is sooner', [open, coming], '09:00:00', '12:00:15'],
  ['a minute later if its status hasn’t changed yet', [coming], '12:00:15', '12:01:15'],
  ['up to nine minutes after the first request', [coming], '12:08:40', '12:09:15'],
  ['no more after ten requests', [coming], '12:09:15', null],
  ['when the next one closes, even if another was never opened', [coming, open], '13:00:00', '17:00:15'],
  ['never if voting is over', [election('TALLYING', '08:00:00', '17:00:00')], '16:00:00', null],
  ['never without voting times', [election('VOTING_OPEN'), election('PUBLISHED')], '16:00:00', null],
  ['never without elections', [], '16:00:00', null],
])('an open page asks for the elections again %s', (_, elections, now, then) =>
  expect(nextRefreshTime(elections, at(now), 0.25)).toBe(then && at(then)),
);

test('the requests of a million phones spread over a whole minute', () => {
  const times = [0, 0.5, 0.999].map(
    jitter => nextRefreshTime([open], at('16:59:59'), jitter)! - at('17:00:00'),
  );
  expect(times).toEqual([0, 30_000, 59_940]);
});
