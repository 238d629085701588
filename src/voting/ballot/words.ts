import {approvalMaxOf, type BallotKind, type Position} from '../../elections';
import type {Translate} from '../../i18n';
import '../texts/ballot';

/** What a race asks for, such as "tick up to 3". */
export function raceInstructionT(t: Translate, kind: BallotKind, race: Partial<Position> | undefined) {
  if (kind === 'single') return t('elections.ballot.instr.chooseOne');
  if (kind === 'ranked') return t('elections.ballot.instr.rank');
  const max = approvalMaxOf(race);
  if (max === null) return t('elections.ballot.instr.tickAny');
  return max === 1 ? t('elections.ballot.instr.tickOne') : t('elections.ballot.instr.tickUpTo', {max});
}
