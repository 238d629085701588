import {turnNumber} from './createUntil';
import {sessionNumber} from './session';
import {signedInMember} from './signedInMember';

/**
 * Whose work it is, asked when the work begins and before anything is waited for. A report is hers who began it,
 * whoever holds the phone by the time it is saved; an answer counts only while it's still her turn.
 */
export interface WorkOwner {
  memberId: string | null;
  /**
   * Another one after each sign-in and sign-out, and for each member whom an officer's tablet serves. The officer's own
   * is the same again afterwards. `sessionNumber()` stays the same then, since the officer's tokens are renewed by it.
   */
  turn: string;
}

export const whoseWork = (): WorkOwner => ({
  memberId: signedInMember(),
  turn: `${sessionNumber()}.${turnNumber()}`,
});

export const isStillTheirs = (owner: WorkOwner) => owner.turn === whoseWork().turn;
